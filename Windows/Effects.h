// The effects behind Direct2D's device context.
#pragma once

#include "Windows/ComObject.h"
#include "Windows/Direct2D.h"

class Direct2DEffect : public IUnknownImpl<ID2D1Effect> {
public:
    static HRESULT Register(REFCLSID effect, const std::wstring& document, std::span<const D2D1_PROPERTY_BINDING> bindings,
                            D2D1EffectFactory* factory);
    static HRESULT Unregister(REFCLSID effect);
    static CComPtr<Direct2DEffect> Create(REFCLSID effect);

    void SetInput(ID2D1Bitmap* bitmap) override { m_input = bitmap; }
    ID2D1Bitmap* GetInput() const { return m_input; }

    // At least what the output has of the wanted part; `corner` is where those pixels lie in it.
    struct Output {
        Picture picture;
        POINT corner;
    };
    virtual Output Render(const Picture& input, const RECT& wanted, float dpi) = 0;

private:
    CComPtr<ID2D1Bitmap> m_input;
};
