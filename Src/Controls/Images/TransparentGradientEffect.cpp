/*
 * A custom Direct2D effect that shows a picture whose edges fade into transparency. One table ties
 * each property's index and name to a field of the constants; the registered description, the
 * bindings and SetValues are all made from it. Direct2D calls Initialize, which loads the shader,
 * and SetDrawInfo, which selects it. Before rendering, the rectangles are mapped and
 * PrepareForRender hands the constants over; ShadePixel then works out each pixel from them.
 */
#include "Src/Controls/Images/TransparentGradientEffect.h"

#include "Windows/Text.h"

namespace {

// Loading and selecting the shader must use the same id.
constexpr GUID kShaderId = "{1B9DF0EF-C01A-4B87-99D9-780657FDB21F}"_guid;

uint32_t ShadePixel(const void* buffer, const ShaderInput& input, float x, float y) {
    GradientConstants constants;
    std::memcpy(&constants, buffer, sizeof constants);
    // The position as a share of the scaled picture: for one 400 wide at scale 0.5, x = 100 gives
    // u = 0.5.
    const float u = x / (input.picture.width * constants.scale), v = y / (input.picture.height * constants.scale);
    if (u > constants.viewportRight || v > constants.viewportBottom) return 0;

    const auto fade = [](float distance, float reach, float dpi) {
        // The reach is in units of 1/96 inch: 20 at 192 dpi are 40 pixels. A distance of 10 is
        // then a share of 0.25, which the curve turns into about 0.16. A reach of 0 means no fade
        // and also avoids dividing by it.
        const float share = reach > 0 ? std::clamp(distance / (reach * dpi / 96), 0.f, 1.f) : 1;
        return share * share * (3 - 2 * share);  // a straight ramp would show a crease where it ends
    };
    // The four fades are multiplied, so a pixel at half strength from two sides keeps a quarter.
    // Right and bottom are measured from the edges of the render target, not of the picture.
    const float opacity = std::clamp(constants.alpha, 0.f, 1.f) * fade(x, constants.left, constants.dpiX) *
                          fade(y, constants.top, constants.dpiY) *
                          fade(constants.renderTargetWidth - x, constants.right, constants.dpiX) *
                          fade(constants.renderTargetHeight - y, constants.bottom, constants.dpiY);
    // Maps the share into the chosen part of the picture: with uBegin 0.25 and uLength 0.5, u = 1
    // reads at 0.75.
    return input.Sample(constants.uBegin + u * constants.uLength, constants.vBegin + v * constants.vLength, opacity);
}

// Keeps field and binding side by side, so that a row cannot have the name of one and the value of
// another.
struct Property {
    float GradientConstants::* field;
    D2D1_PROPERTY_BINDING binding;
};

// The field is a template argument because the binding takes plain function pointers: the lambdas
// may not capture anything.
template <float GradientConstants::* field>
constexpr Property Bind(const wchar_t* name) {
    const auto set = [](IUnknown* effect, const void* data, UINT size) {
        if (size != sizeof(float)) return E_INVALIDARG;
        std::memcpy(&(TransparentGradientEffect::ConstantsOf(effect).*field), data, size);
        return S_OK;
    };
    const auto get = [](IUnknown* effect, void* data, UINT size, UINT* actualSize) {
        if (actualSize) *actualSize = sizeof(float);
        // A call without a buffer only asks for the size, which has been given above, and counts
        // as success.
        if (!data || size == 0) return S_OK;
        if (size < sizeof(float)) return E_NOT_SUFFICIENT_BUFFER;
        std::memcpy(data, &(TransparentGradientEffect::ConstantsOf(effect).*field), sizeof(float));
        return S_OK;
    };
    return {field, {name, set, get}};
}

// In the order of their indexes.
constexpr Property kProperties[] = {
    Bind<&GradientConstants::renderTargetWidth>(L"RenderTargetWidth"),
    Bind<&GradientConstants::renderTargetHeight>(L"RenderTargetHeight"),
    Bind<&GradientConstants::left>(L"Left"),
    Bind<&GradientConstants::top>(L"Top"),
    Bind<&GradientConstants::right>(L"Right"),
    Bind<&GradientConstants::bottom>(L"Bottom"),
    Bind<&GradientConstants::uBegin>(L"UBegin"),
    Bind<&GradientConstants::vBegin>(L"VBegin"),
    Bind<&GradientConstants::uLength>(L"ULength"),
    Bind<&GradientConstants::vLength>(L"VLength"),
    Bind<&GradientConstants::alpha>(L"Alpha"),
    Bind<&GradientConstants::scale>(L"Scale"),
    Bind<&GradientConstants::viewportRight>(L"ViewportRight"),
    Bind<&GradientConstants::viewportBottom>(L"ViewportBottom"),
};

std::wstring DescribeEffect() {
    std::wstring document =
        LR"(<?xml version="1.0"?>
<Effect>
    <Property name="DisplayName" type="string" value="TransparentGradient"/>
    <Property name="Author" type="string" value="Orvion"/>
    <Property name="Category" type="string" value="Stylize"/>
    <Property name="Description" type="string" value="transparent gradient effect"/>
    <Inputs><Input name="Source"/></Inputs>)";
    // Names come from the bindings and defaults from a fresh GradientConstants, so a new row in
    // the table is described without further work. Defaults are written with one decimal; 0.25
    // would lose its second.
    for (const auto& [field, binding] : kProperties) {
        document += FormatText(
            LR"(
    <Property name="%s" type="float">
        <Property name="DisplayName" type="string" value="%s"/>
        <Property name="Default" type="float" value="%.1f"/>
    </Property>)",
            binding.name, binding.name, GradientConstants().*field);
    }
    return document + L"\n</Effect>";
}

HRESULT CreateEffect(IUnknown** effect) {
    *effect = new (std::nothrow) TransparentGradientEffect;
    // Direct2D calls this and expects an HRESULT, so a failed allocation must come back as a code
    // and not as an exception.
    return *effect ? S_OK : E_OUTOFMEMORY;
}

}  // namespace

HRESULT TransparentGradientEffect::Register(ID2D1Factory1& factory) {
    return factory.RegisterEffectFromString(ClassId, DescribeEffect(), GetBindings(), CreateEffect);
}

std::span<const D2D1_PROPERTY_BINDING> TransparentGradientEffect::GetBindings() {
    // Static, because the returned span only points at the array and must stay valid after the
    // call.
    static constexpr auto kBindings = [] {
        std::array<D2D1_PROPERTY_BINDING, std::size(kProperties)> bindings{};
        std::ranges::transform(kProperties, bindings.begin(), &Property::binding);
        return bindings;
    }();
    return kBindings;
}

void TransparentGradientEffect::SetValues(ID2D1Effect& effect, const GradientConstants& values) {
    // The row number serves as the property index, so the table's order must match the registered
    // one. The dpi fields have no row; PrepareForRender fills them.
    for (UINT index = 0; index < std::size(kProperties); ++index) effect.SetValue(index, values.*kProperties[index].field);
}

HRESULT TransparentGradientEffect::Initialize(ID2D1EffectContext* context, ID2D1TransformGraph* graph) {
    m_context = context;
    // The shader is loaded before the graph gets its node; if that fails, the graph stays
    // untouched.
    const HRESULT loaded = context->LoadPixelShader(kShaderId, ShadePixel);
    return FAILED(loaded) ? loaded : graph->SetSingleTransformNode(this);
}

HRESULT TransparentGradientEffect::PrepareForRender() {
    // Refuses to render until both Initialize and SetDrawInfo have delivered their objects.
    if (!m_context || !m_drawInfo) return E_NOT_VALID_STATE;
    // Asked for at each rendering, since the fades depend on it and it can change between two of
    // them.
    m_context->GetDpi(&m_constants.dpiX, &m_constants.dpiY);
    return m_drawInfo->SetPixelShaderConstantBuffer(&m_constants, sizeof m_constants);
}

HRESULT TransparentGradientEffect::MapOutputRectToInputRects(const RECT&, std::span<RECT> inputs) {
    if (inputs.size() != 1) return E_INVALIDARG;
    // Asks for the whole input whichever part of the output is wanted. The rectangle is the one
    // MapInputRectsToOutputRect stored, so that must have run before.
    inputs[0] = m_inputRect;
    return S_OK;
}

HRESULT TransparentGradientEffect::MapInputRectsToOutputRect(std::span<const RECT> inputs, RECT* output, RECT* opaqueOutput) {
    if (inputs.size() != 1) return E_INVALIDARG;
    m_inputRect = inputs[0];
    // Edges are cut to whole pixels: a right edge of 401 at scale 0.5 becomes 200. The opaque part
    // is reported as empty because fading can make any pixel translucent, and Direct2D must blend
    // them.
    const auto scaled = [&](LONG edge) { return static_cast<LONG>(edge * m_constants.scale); };
    *output = {m_inputRect.left, m_inputRect.top, scaled(m_inputRect.right), scaled(m_inputRect.bottom)};
    *opaqueOutput = {};
    return S_OK;
}

HRESULT TransparentGradientEffect::MapInvalidRect(UINT, RECT, RECT* invalidOutput) {
    *invalidOutput = m_inputRect;
    return S_OK;
}

HRESULT TransparentGradientEffect::SetDrawInfo(ID2D1DrawInfo* info) {
    // Stored even when null, so that PrepareForRender refuses afterwards instead of using an old
    // object.
    m_drawInfo = info;
    return info ? info->SetPixelShader(kShaderId) : E_POINTER;
}
