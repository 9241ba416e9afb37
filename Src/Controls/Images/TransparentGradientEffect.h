// An effect for Direct2D: scales a picture, shows a part of it and lets it fade out toward the edges of its target.
#pragma once

#include "Windows/ComObject.h"
#include "Windows/Direct2D.h"

struct GradientConstants {
    float renderTargetWidth = 0, renderTargetHeight = 0;     // pixels
    float dpiX = 0, dpiY = 0;                                // no properties: Direct2D tells them
    float left = 0, top = 0, right = 0, bottom = 0;          // how far each fade reaches into the target, at 96 dots per inch
    float uBegin = 0, vBegin = 0, uLength = 1, vLength = 1;  // the part of the picture, in shares of its sides
    float alpha = 1;
    float scale = 1;                              // of the output
    float viewportRight = 1, viewportBottom = 1;  // the shares of the output that are shown
};
static_assert(sizeof(GradientConstants) == 64);

class TransparentGradientEffect final : public IUnknownImpl<ID2D1EffectImpl, ID2D1DrawTransform> {
public:
    static constexpr CLSID ClassId = "{26198427-41C5-4C43-84F9-65991BD715A5}"_guid;

    static HRESULT Register(ID2D1Factory1& factory);
    static std::span<const D2D1_PROPERTY_BINDING> GetBindings();
    // Sets all properties of an effect of this class.
    static void SetValues(ID2D1Effect& effect, const GradientConstants& values);

    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<ID2D1EffectImpl, ID2D1DrawTransform, ID2D1Transform, ID2D1TransformNode>(this, iid, out);
    }

    HRESULT Initialize(ID2D1EffectContext* context, ID2D1TransformGraph* graph) override;
    HRESULT PrepareForRender() override;
    HRESULT SetGraph(ID2D1TransformGraph*) override { return E_NOTIMPL; }

    UINT GetInputCount() override { return 1; }
    HRESULT MapOutputRectToInputRects(const RECT& output, std::span<RECT> inputs) override;
    HRESULT MapInputRectsToOutputRect(std::span<const RECT> inputs, RECT* output, RECT* opaqueOutput) override;
    HRESULT MapInvalidRect(UINT input, RECT invalidInput, RECT* invalidOutput) override;
    HRESULT SetDrawInfo(ID2D1DrawInfo* info) override;

    static GradientConstants& ConstantsOf(IUnknown* effect) {
        return dynamic_cast<TransparentGradientEffect&>(*effect).m_constants;
    }

private:
    CComPtr<ID2D1DrawInfo> m_drawInfo;
    CComPtr<ID2D1EffectContext> m_context;
    RECT m_inputRect;
    GradientConstants m_constants;
};
