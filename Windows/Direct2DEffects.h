// What the author of an effect for Direct2D implements and is given. A plain function stands where the pixel shader would.
#pragma once

#include "Windows/Com.h"
#include "Windows/Graphics.h"

#include <span>

constexpr HRESULT E_NOT_SUFFICIENT_BUFFER = Failure(0x8007007A), E_NOT_VALID_STATE = Failure(0x8007139F);

struct ShaderInput {
    // A reference, not a copy, so a shader must not keep it past its call.
    const Picture& picture;

    // Between the four nearest pixels; (0, 0) and (1, 1) are the picture's corners.
    uint32_t Sample(float u, float v, float opacity) const;
};

// Answers the output's pixel with its middle at (x, y).
using PixelShader = uint32_t(const void* constants, const ShaderInput& input, float x, float y);

struct ID2D1EffectContext : virtual IUnknown {
    static constexpr IID Iid = "{3D9F916B-27DC-4AD7-B4F1-64945340F563}"_guid;
    virtual void GetDpi(float* x, float* y) = 0;
    virtual HRESULT LoadPixelShader(const GUID& id, PixelShader* shader) = 0;
};

struct ID2D1DrawInfo : virtual IUnknown {
    static constexpr IID Iid = "{693CE632-7F2F-45DE-93FE-18D88B37AA21}"_guid;
    // Takes an id that was given to LoadPixelShader before; others fail.
    virtual HRESULT SetPixelShader(const GUID& id) = 0;
    // Copies the bytes, so they may come from a local variable. The shader gets a pointer to the
    // copy.
    virtual HRESULT SetPixelShaderConstantBuffer(const void* constants, UINT size) = 0;
};

struct ID2D1TransformNode : virtual IUnknown {
    static constexpr IID Iid = "{B2EFE1E7-729F-4102-949F-505FA21BF666}"_guid;
    // Has to be 1, or the graph refuses the transform.
    virtual UINT GetInputCount() = 0;
};

struct ID2D1Transform : ID2D1TransformNode {
    static constexpr IID Iid = "{EF1A287D-342A-4F76-8FDB-DA0D6EA9F92B}"_guid;
    virtual HRESULT MapOutputRectToInputRects(const RECT& output, std::span<RECT> inputs) = 0;
    // The output rectangle bounds the pixels for which the shader runs. The input rectangle starts
    // at (0, 0).
    virtual HRESULT MapInputRectsToOutputRect(std::span<const RECT> inputs, RECT* output, RECT* opaqueOutput) = 0;
    virtual HRESULT MapInvalidRect(UINT input, RECT invalidInput, RECT* invalidOutput) = 0;
};

struct ID2D1DrawTransform : ID2D1Transform {
    static constexpr IID Iid = "{36BFDCB6-9739-435D-A30D-A653BEFF6A6F}"_guid;
    // Called from within SetSingleTransformNode, which answers with its result.
    virtual HRESULT SetDrawInfo(ID2D1DrawInfo* info) = 0;
};

// Valid during the call that gives it.
struct ID2D1TransformGraph {
    virtual HRESULT SetSingleTransformNode(ID2D1TransformNode* node) = 0;

protected:
    ~ID2D1TransformGraph() = default;
};

struct ID2D1EffectImpl : virtual IUnknown {
    static constexpr IID Iid = "{A248FD3F-3E6C-4E63-9F03-7F68ECC91DB9}"_guid;
    // Has to give the graph its transform before it returns, or the effect is not created. The
    // properties get their defaults only afterwards.
    virtual HRESULT Initialize(ID2D1EffectContext* context, ID2D1TransformGraph* graph) = 0;
    // Runs before each rendering, ahead of MapInputRectsToOutputRect and with the DPI already up
    // to date, so constants can be set here from the properties.
    virtual HRESULT PrepareForRender() = 0;
    virtual HRESULT SetGraph(ID2D1TransformGraph* graph) = 0;
};

struct D2D1_PROPERTY_BINDING {
    const wchar_t* name;
    // Gets a float for the default, but later whatever size the caller of SetValue passes.
    HRESULT (*set)(IUnknown* effect, const void* data, UINT size);
    HRESULT (*get)(IUnknown* effect, void* data, UINT size, UINT* actualSize);
};

using D2D1EffectFactory = HRESULT(IUnknown** effect);
