// What the picture controls have in common: an interface of their own, and lengths that they keep in pixels.
#pragma once

#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"

class PictureElement : public Element {
protected:
    template <class... Interfaces, class Control>
    HRESULT FindControlInterface(Control* control, REFIID iid, void** out) {
        const bool isOwn = ((iid == Interfaces::Iid) || ...);
        return isOwn ? FindInterface<Interfaces...>(control, iid, out) : Element::FindOwnInterface(iid, out);
    }

    template <class T>
    static HRESULT Store(T& member, std::type_identity_t<T> value) {
        member = std::move(value);
        return S_OK;
    }
    // `refusal` is the answer to a null out-pointer; it differs from operation to operation.
    template <class T>
    static HRESULT Read(const std::type_identity_t<T>& value, T* out, HRESULT refusal = E_POINTER) {
        if (!out) return refusal;
        *out = value;
        return S_OK;
    }
    static HRESULT Read(const std::wstring& text, BSTR* out, HRESULT refusal = E_POINTER) {
        return out ? Read<BSTR>(CComBSTR(text).Detach(), out) : refusal;
    }

    // Callers speak layout units, or pixels while the framework ignores the display's scale.
    static SIZE FromCaller(SIZE size);
    static RECT FromCaller(RECT rect);
    static SIZE ForCaller(SIZE pixels);
    static RECT ForCaller(RECT pixels);

    SIZE GetPixelSize();
    HWND GetHostWindow();
};
