// The turning picture and the download speed while a video loads.
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace {

// The pictures are numbered 0 to 44; at 20 ms each, one turn takes 45 * 20 = 900 ms.
constexpr int kFrames = 45;
constexpr UINT kFrameMs = 20;

class LoadingAnimation final : public PlayerFeature {
public:
    explicit LoadingAnimation(IPlayerWindow& player) : PlayerFeature(player) {
        m_wrapper.Attach(player.GetFrameworkWindow(), L"LoadingWrapper");
        m_image.Attach(m_wrapper.Get(), L"LoadingImage");
        m_speed.Attach(m_wrapper.Get(), L"LoadingText");
    }

private:
    // Both the start and the end set the turn back to picture 0. The wrapper is not shown here:
    // Step does that, once it knows how the play control draws.
    void OnLoading(bool on) override {
        m_frame = 0;
        if (on) return m_timer.Repeat(kFrameMs, [this] { Step(); });
        m_timer.Stop();
        m_wrapper.SetHidden(true);
    }

    void OnDownloadSpeed(const CString& kiloBytesPerSecond) override {
        m_speed.SetText(FormatText(L"%dKB/s", TextToInt(kiloBytesPerSecond)).c_str());
    }

    // A play control with a window of its own covers the layout, so it gets the animation as a picture.
    void Step() {
        // Without a play control the tick is skipped and the frame number stays, so the turn waits
        // for the control.
        if (!m_image.Get() || !m_player.GetPlayCtrl()) return;
        m_image.Get()->SetText(FormatText(L"platformres:player_loading\\playerloading_%d.png", m_frame).c_str());
        // Wraps from 44 back to 0.
        m_frame = (m_frame + 1) % kFrames;
        if (!m_player.GetPlayCtrlHwnd()) return m_wrapper.SetHidden(false);
        // Prints the whole wrapper, so the picture handed over includes the speed text.
        const HGTEXTURE picture = Util::YW::PrintFrame(m_wrapper.Get());
        if (TextureLock pixels; LockTextureBitsEx(picture, &pixels, 0)) {
            // The pixels may be used only between lock and unlock, so the hand-over stands between
            // them.
            m_player.GetPlayCtrl()->SetLoadingFrame(pixels.bmBits, pixels.bmWidth, pixels.bmHeight);
            UnlockTextureBits(picture, 0, 0);
        }
        // Outside the condition, so that the texture is released even if the lock fails.
        ReleaseTexture(picture);
    }

    CQJYWFrame m_wrapper;
    CQJYWImageStatic m_image;
    CQJYWStatic m_speed;
    Helpers::Timer m_timer;
    int m_frame = 0;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeLoadingAnimation(IPlayerWindow& player) {
    return std::make_unique<LoadingAnimation>(player);
}
