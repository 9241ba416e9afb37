// Orders the names of libraries and registry keys.
#pragma once

#include "Windows/Text.h"

struct LessIgnoreCase {
    bool operator()(const std::wstring& a, const std::wstring& b) const { return CompareIgnoreCase(a.c_str(), b.c_str()) < 0; }
};
