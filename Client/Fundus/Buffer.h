// Byte buffers, such as an encoded picture. They are shared by pointer: every holder sees a change.
#pragma once

#include "Windows/Com.h"

#include <string_view>

struct IQKBuffer : virtual IUnknown {
    static constexpr IID Iid = "{5D7A41C3-2F8E-4B19-A6D0-93C1E7B4F258}"_guid;
    virtual std::string_view GetContent() = 0;  // valid until the next change
    virtual HRESULT SetContent(const void* data, size_t size) = 0;
    virtual void Clear() = 0;
};

namespace Util::Data {
CComPtr<IQKBuffer> MakeQKBuffer(std::string_view content);
}  // namespace Util::Data
