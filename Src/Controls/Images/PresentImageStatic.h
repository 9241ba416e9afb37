/*
 * Declares the control that paints frames made elsewhere, and the state its two threads share. The
 * producer's thread pushes pixels into the slots, reads the wanted size from an atomic and posts a
 * ready-made repaint. The rest belongs to the user-interface thread: setters fill the look and the
 * size rules, and painting reads them.
 */
#pragma once

#include "Src/Controls/Images/FrameTransfer.h"
#include "Src/Controls/Images/PictureElement.h"
#include "Src/Controls/Images/PresentDrawing.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

class CZVPresentImageStatic final : public PictureElement,
                                    public virtual IZVPresentImageStatic,
                                    public IZVVideoPresent,
                                    public ICustomD2DWidget,
                                    public ICustomGDIWidget {
public:
    using IZVPresentImageStatic::ClassId;

    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        // An interface added to the bases must be named here too, or callers cannot ask for it.
        return FindControlInterface<IZVPresentImageStatic, IZVVideoPresent, ICustomD2DWidget, ICustomGDIWidget>(this, iid, out);
    }
    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT Destroy() override;

    HRESULT SetVideoFrame(std::shared_ptr<IZVPresentImageVideoFrame> frame, bool repaint) override;
    HRESULT ResetPresent() override;

    // clang-format off
    HRESULT SetUseVideoFrame(bool on) override                            { return Store(m_useFrame, on); }
    // Each painting calls through this pointer, so its owner must set null before the object goes.
    HRESULT SetCallback(IZVPresentImageStaticCallback* callback) override { return Store(m_callback, callback); }

    HRESULT SetDrawMode(PresentDrawMode mode) override      { return Store(m_look.drawMode, mode); }
    HRESULT SetFillMode(PresentFillMode mode) override      { return Store(m_look.fillMode, mode); }
    HRESULT SetPresentOpacity(float opacity) override       { return Store(m_look.opacity, opacity); }
    // Multiplies the scale that fits or covers the box: 1 leaves it alone, 2 doubles it.
    HRESULT SetZoom(float zoom) override                    { return Store(m_look.zoom, zoom); }
    // The four radii are converted on the way in, because the look keeps pixels.
    HRESULT SetTopLeftRadius(LONG cx, LONG cy) override     { return Store(m_look.radii.topLeft, FromCaller(SIZE{cx, cy})); }
    HRESULT SetTopRightRadius(LONG cx, LONG cy) override    { return Store(m_look.radii.topRight, FromCaller(SIZE{cx, cy})); }
    HRESULT SetBottomRightRadius(LONG cx, LONG cy) override { return Store(m_look.radii.bottomRight, FromCaller(SIZE{cx, cy})); }
    HRESULT SetBottomLeftRadius(LONG cx, LONG cy) override  { return Store(m_look.radii.bottomLeft, FromCaller(SIZE{cx, cy})); }

    HRESULT SetLimitWidth(BOOL on) override                 { return StoreSizeRule(m_limitWidth, on); }
    // Shows at once in a forced size, but an unforced one is scaled anew only with the next
    // painting.
    HRESULT SetMaxWidth(int width) override                 { return StoreSizeRule(m_maxWidth, width); }
    HRESULT SetForceScale(BOOL on) override                 { return StoreSizeRule(m_forceScale, on); }
    // Counts only in vertical mode and when higher than wide: 720x1280 is then asked for as it is,
    // while a square video follows the other rules.
    HRESULT SetVideoSize(int width, int height) override    { return StoreSizeRule(m_look.videoSize, {width, height}); }
    HRESULT SetVerticalMode(BOOL on) override               { return StoreSizeRule(m_look.verticalMode, on); }
    // clang-format on

    bool PresentBits(const void* pixels, int width, int height) override;
    void GetPresentSize(int* width, int* height) override;

    // Drops what was uploaded to the lost device; the pushed pixels and the frame object stay, so
    // the next painting can upload again.
    void ResourcesLost() override { m_transfer = {}; }
    void DropCaching() override {}

private:
    // Every member that ChoosePresentSize reads must be changed through here, or the producer
    // keeps seeing the old size. The type is deduced from the member alone, which lets callers
    // pass {width, height} or a BOOL for a bool.
    template <class T>
    HRESULT StoreSizeRule(T& member, std::type_identity_t<T> value) {
        member = value;
        m_presentSize = ChoosePresentSize();
        return S_OK;
    }
    SIZE ChoosePresentSize() const;
    void FollowSize(SIZE pixels);

    void Paint(Painter& painter) override;
    bool PaintWithDirect2D(Painter& painter, const PresentImage& front);
    void PaintThroughTexture(Painter& painter, PresentImage& front);
    // Also null when the switch is on but no frame was set; the pushed pixels show then.
    IZVPresentImageVideoFrame* FrameInUse() const { return m_useFrame ? m_frame.get() : nullptr; }

    FrameSlots m_slots;
    std::shared_ptr<IZVPresentImageVideoFrame> m_frame;
    bool m_useFrame = false;
    IZVPresentImageStaticCallback* m_callback = nullptr;
    PresentLook m_look;

    // Forcing wins: with it on, the limit is not looked at.
    bool m_limitWidth = true, m_forceScale = false;
    int m_maxWidth = 1280;
    SIZE m_scaledSize;                // the control's, within the maximum width, at its creation or last painting
    std::atomic<SIZE> m_presentSize;  // for the producer's thread

    FrameTransfer m_transfer;
    OwnTexture m_texture;
    CachedDrawings m_cache{this, this};

    // Made once, so that the producer's thread never touches the token.
    AliveToken m_alive;
    // Has to stay below m_alive, since members are initialised in the order of their declaration
    // and this one uses the token.
    const std::function<void()> m_repaint = m_alive.Guard([this] { Repaint(); });
};
