// Windows and list rows that the client itself describes and its modules fill. Each is a file in Descriptions/: its layout
// table and one Description that enters it under its reference.
#pragma once

#include "Client/YW/Layout.h"

struct Description {
    Description(const wchar_t* reference, const ElementLayout& layout);

    // Null, with a line in the log, for an unknown reference.
    static const ElementLayout* Find(const wchar_t* reference);
};
