/*
 * Computes effects pixel by pixel in memory. Register turns an effect's XML and bindings into an
 * entry of a table for the whole process, and Create makes the built-in blur or a custom effect
 * from such an entry. A custom effect is first initialized, when it names its transform, and then
 * given its defaults; each Render prepares it, asks the transform for its bounds and runs the
 * shader. Both kinds go through RenderArea, which limits the work to an area and reports where
 * that lies.
 */
#include "Windows/Effects.h"

#include "Windows/Blur.h"
#include "Windows/Desktop.h"
#include "Windows/Text.h"

#include <tinyxml.h>

#include <cmath>

namespace {

// Asks for the pixels row by row, in the order in which they are stored. Wanted -9 to 109 within
// bounds 0 to 100 gives 0 to 100, and the corner returned says where that begins. Without an
// overlap the output has no pixels, which DrawImage takes as nothing to draw.
template <class PixelAt>
Direct2DEffect::Output RenderArea(const RECT& wanted, const RECT& bounds, PixelAt pixelAt) {
    RECT area;
    if (!IntersectRect(&area, &wanted, &bounds)) return {};
    Picture picture{Width(area), Height(area), {}};
    picture.pixels.reserve(static_cast<size_t>(picture.width) * picture.height);
    for (LONG y = area.top; y < area.bottom; ++y)
        for (LONG x = area.left; x < area.right; ++x) picture.pixels.push_back(pixelAt(x, y));
    return {std::move(picture), {area.left, area.top}};
}

class GaussianBlur final : public Direct2DEffect {
public:
    HRESULT SetValue(UINT index, const void* data, UINT size) override {
        // The size has to match exactly, as that many bytes are copied over the float.
        if (index != 0 || size != sizeof m_sigma) return E_INVALIDARG;
        std::memcpy(&m_sigma, data, size);
        return S_OK;
    }

    Output Render(const Picture& input, const RECT& wanted, float) override {
        // Pixels up to three deviations outside still colour those inside: with a deviation of 3,
        // wanted 10 to 20 takes in 1 to 29. The margin stays in the output. As the area is cut to
        // the input, the blur does not spread beyond the picture's edges.
        const auto reach = static_cast<LONG>(std::ceil(3 * m_sigma));
        Output output =
            RenderArea({wanted.left - reach, wanted.top - reach, wanted.right + reach, wanted.bottom + reach},
                       {0, 0, input.width, input.height}, [&](LONG x, LONG y) { return input.pixels[y * input.width + x]; });
        BlurPixels(output.picture.pixels.data(), {output.picture.width, output.picture.height}, m_sigma, m_sigma);
        return output;
    }

private:
    float m_sigma = 3;
};

// What a custom effect tells Direct2D about its shader.
struct ShaderState final : IUnknownImpl<ID2D1EffectContext, ID2D1DrawInfo> {
    void GetDpi(float* x, float* y) override { *x = *y = dpi; }
    HRESULT LoadPixelShader(const GUID& id, PixelShader* function) override {
        loaded[id] = function;
        return S_OK;
    }
    HRESULT SetPixelShader(const GUID& id) override {
        // An id that was never loaded gets a null entry here, and so is answered as invalid.
        shader = loaded[id];
        return shader ? S_OK : E_INVALIDARG;
    }
    HRESULT SetPixelShaderConstantBuffer(const void* data, UINT size) override {
        constants.assign(static_cast<const BYTE*>(data), static_cast<const BYTE*>(data) + size);
        return S_OK;
    }

    // What an effect sees during Initialize; Render puts the target's value here.
    float dpi = 96;
    std::map<GUID, PixelShader*> loaded;
    PixelShader* shader = nullptr;
    std::vector<BYTE> constants;
};

struct EffectClass {
    D2D1EffectFactory* factory;
    std::vector<std::pair<D2D1_PROPERTY_BINDING, float>> properties;  // with their defaults
};

std::map<CLSID, EffectClass>& EffectClasses() {
    static std::map<CLSID, EffectClass> classes;
    return classes;
}

class CustomEffect final : public Direct2DEffect, private ID2D1TransformGraph {
public:
    explicit CustomEffect(const EffectClass& kind) : m_kind(kind) {}

    bool Initialize() {
        CComPtr<IUnknown> made;
        m_kind.factory(&made);
        m_effect = QueryFor<ID2D1EffectImpl>(made);
        // During this call the effect comes back through SetSingleTransformNode, which sets
        // m_transform. The defaults follow only then, through the same setters as later values, so
        // the setters meet an effect that is initialized.
        if (!m_effect || FAILED(m_effect->Initialize(m_state, this)) || !m_transform) return false;
        for (const auto& [binding, unset] : m_kind.properties) binding.set(m_effect, &unset, sizeof unset);
        return true;
    }

    HRESULT SetValue(UINT index, const void* data, UINT size) override {
        // An index is the property's place among the bindings given to Register.
        return index < m_kind.properties.size() ? m_kind.properties[index].first.set(m_effect, data, size) : E_INVALIDARG;
    }

    Output Render(const Picture& input, const RECT& wanted, float dpi) override {
        // Has to come before PrepareForRender, in which the effect may ask for it through GetDpi.
        m_state->dpi = dpi;
        const RECT inputs[] = {{0, 0, input.width, input.height}};
        RECT bounds, opaque;
        if (FAILED(m_effect->PrepareForRender()) || FAILED(m_transform->MapInputRectsToOutputRect(inputs, &bounds, &opaque)))
            return {};
        return RenderArea(wanted, bounds, [&](LONG x, LONG y) {
            // Shaders reckon from the middles of pixels: pixel (0, 0) is asked for at (0.5, 0.5).
            return m_state->shader(m_state->constants.data(), {input}, x + 0.5f, y + 0.5f);
        });
    }

private:
    HRESULT SetSingleTransformNode(ID2D1TransformNode* node) override {
        m_transform = QueryFor<ID2D1DrawTransform>(node);
        // Render supplies just one input, so a transform with another number is refused before it
        // sees the draw info.
        return m_transform && m_transform->GetInputCount() == 1 ? m_transform->SetDrawInfo(m_state) : E_INVALIDARG;
    }

    // A copy, so an effect already made outlasts Unregister or a new registration under its id.
    const EffectClass m_kind;
    const CComPtr<ShaderState> m_state = MakeCounted<ShaderState>();
    CComPtr<ID2D1EffectImpl> m_effect;
    CComPtr<ID2D1DrawTransform> m_transform;
};

// A null parent gives null, so one search can be nested in another without a check between.
// Properties without a name are passed over.
const TiXmlElement* FindProperty(const TiXmlElement* parent, std::string_view name) {
    const TiXmlElement* property = parent ? parent->FirstChildElement("Property") : nullptr;
    while (property && !(property->Attribute("name") && name == property->Attribute("name")))
        property = property->NextSiblingElement("Property");
    return property;
}

}  // namespace

// The picture needs at least one pixel, and opacity must lie between 0 and 1: a larger one could
// carry a channel past 255 into its neighbour.
uint32_t ShaderInput::Sample(float u, float v, float opacity) const {
    // Counts from the middles of pixels: in a width of 4, u = 0.5 gives x = 1.5, halfway between
    // pixels 1 and 2. Clamping repeats the edge, so u = 0 gives pixel 0 alone.
    const float x = std::clamp(u * picture.width - 0.5f, 0.f, picture.width - 1.f);
    const float y = std::clamp(v * picture.height - 0.5f, 0.f, picture.height - 1.f);
    const int left = static_cast<int>(x), right = std::min(left + 1, picture.width - 1);
    const int top = static_cast<int>(y), bottom = std::min(top + 1, picture.height - 1);
    uint32_t pixel = 0;
    for (const int shift : {0, 8, 16, 24}) {
        const auto at = [&](int column, int row) -> float {
            return picture.pixels[row * picture.width + column] >> shift & 0xFF;
        };
        const auto inRow = [&](int row) { return at(left, row) + (at(right, row) - at(left, row)) * (x - left); };
        // Mixes along both rows and then between them. Halfway from 100 to 200 is 150, and an
        // opacity of 0.5 makes it 75; the added 0.5 rounds to the nearest. Alpha is scaled like
        // the colours, which keeps premultiplied pixels consistent.
        pixel |= static_cast<uint32_t>((inRow(top) + (inRow(bottom) - inRow(top)) * (y - top)) * opacity + 0.5f) << shift;
    }
    return pixel;
}

HRESULT Direct2DEffect::Register(REFCLSID effect, const std::wstring& document, std::span<const D2D1_PROPERTY_BINDING> bindings,
                                 D2D1EffectFactory* factory) {
    TiXmlDocument description;
    description.Parse(ToUtf8(document).c_str());
    EffectClass kind{factory, {}};
    for (const D2D1_PROPERTY_BINDING& binding : bindings) {
        // The default is a Property named Default within the one that bears the binding's name,
        // and its value has to read as a number. XML that breaks off before it fails here too.
        const TiXmlElement* const unset = FindProperty(FindProperty(description.RootElement(), ToUtf8(binding.name)), "Default");
        float value = 0;
        if (!unset || unset->QueryFloatAttribute("value", &value) != TIXML_SUCCESS) return E_INVALIDARG;
        kind.properties.emplace_back(binding, value);
    }
    // Reached only once each binding has its default, so a failure leaves an earlier registration
    // as it was. A success replaces it.
    EffectClasses().insert_or_assign(effect, std::move(kind));
    return S_OK;
}

HRESULT Direct2DEffect::Unregister(REFCLSID effect) {
    return EffectClasses().erase(effect) ? S_OK : E_INVALIDARG;
}

CComPtr<Direct2DEffect> Direct2DEffect::Create(REFCLSID effect) {
    // Comes before the table, so a registration under this id would not be used.
    if (effect == CLSID_D2D1GaussianBlur) return MakeCounted<GaussianBlur>();
    const auto kind = EffectClasses().find(effect);
    if (kind == EffectClasses().end()) return nullptr;
    const auto custom = MakeCounted<CustomEffect>(kind->second);
    // An effect that cannot be initialized is not handed out.
    return custom->Initialize() ? custom : nullptr;
}
