// The group of users that this one belongs to in experiments.
#pragma once

#include "Windows/Com.h"

struct IBucketInfo : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{CF62B5B6-AE39-4F80-B30A-141D74125163}"_guid;
    static constexpr CLSID ClassId = "{2CF823AD-1235-4004-8714-EF1A700F5F16}"_guid;

    virtual HRESULT GetBucketId(int* id) = 0;
};
