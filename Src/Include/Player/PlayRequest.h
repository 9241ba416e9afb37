// A wish to play, as the host handed it in.
#pragma once

#include "Src/Include/Services/SSOParam.h"

struct PlayRequest {
    CString text;  // a wish for a file has become the client's launch text for it
    SSOParam param;
};
