// The player's drop shadow: a window right behind it, a little larger on every side.
#include "Client/YW/Framework.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/InternalInclude/Helpers/Timer.h"

namespace {

// How long the shadow stays away after the feature is made and after a restore, while Update sees
// the matching timer running.
constexpr UINT kAfterCreationMs = 1000, kAfterRestoreMs = 500;
// Left, top, right and bottom, before scaling to the DPI. The bottom is the widest side.
constexpr RECT kMargins{15, 13, 15, 22}, kHighQualityMargins{16, 13, 16, 23};

constexpr ElementLayout kLayout{.kind = Kind::Popup,
                                .name = L"PlayerShadow",
                                .background = {.image = L"platformres:player_wnd\\shadow.gft"},
                                .mouseTransparent = true,
                                .transparent = true};

std::optional<RECT> PlaceShadow(const PlayerView& view, SIZE) {
    // No rectangle means no place for the shadow: a full-screen window leaves no room around it.
    if (view.IsFullScreen()) return std::nullopt;
    RECT margins = view.highQuality ? kHighQualityMargins : kMargins;
    Util::YW::DPI::ScaleRECT(margins);
    // Without scaling and with the plain margins, a window from (100, 100) to (900, 600) gets a
    // shadow from (85, 87) to (915, 622).
    return RECT{view.window.left - margins.left, view.window.top - margins.top, view.window.right + margins.right,
                view.window.bottom + margins.bottom};
}

class CPlayerShadowWnd final : public COverlayWnd {
public:
    explicit CPlayerShadowWnd(IPlayerWindow& player) : COverlayWnd(player, kLayout, PlaceShadow) {}
    // Destroyed here and not left to the base class, because once this destructor has ended a
    // virtual call no longer reaches the OnDestroy below, and the border window would stay
    // registered.
    ~CPlayerShadowWnd() override { DestroyWindow(); }

private:
    void OnCreate() override {
        // Direct2D is on unless the setting asks for GDI.
        m_pWnd->EnableD2D(!IsOnInEitherStore(L"D2DFix", L"forceShadowWndGDIRendering"));
        SetTitle(L"playerShadow");
        StandBehindPlayer();
        if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>())
            mainModule->RegisterBorderWindow(m_hWnd, m_player.GetHwnd(), {30, 30, 30, 30}, {15, 15, 15, 15, 15, 15, 15, 15});
    }

    void OnShown(bool shown) override {
        // The order of the windows may have changed while the shadow was hidden, so it is set
        // again at each showing.
        if (shown) StandBehindPlayer();
    }

    void OnDestroy() override {
        // Undoes the registration made in OnCreate, before the base class does its own work and
        // while m_hWnd still names the window.
        if (IMainModuleService* mainModule = GetSharedSibling<IMainModuleService>()) mainModule->UnregisterBorderWindow(m_hWnd);
        COverlayWnd::OnDestroy();
    }

    void StandBehindPlayer() {
        // Naming the player as the window to insert after puts the shadow directly below it. The
        // flags leave size, place, focus and the owner's position in the order alone.
        SetWindowPos(m_hWnd, m_player.GetHwnd(), 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE | SWP_NOOWNERZORDER);
    }
};

class Shadow final : public PlayerFeature {
public:
    explicit Shadow(IPlayerWindow& player) : PlayerFeature(player) {
        // The window is not made with the player but a second later; until then Update keeps it
        // unwanted.
        m_creation.Start(kAfterCreationMs, [this] {
            m_window.EnsureWindow();
            Update();
        });
    }

private:
    // The system animates a restored window; the shadow would be at the new place before it.
    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        constexpr INT_PTR kSystemCommandMask = 0xFFF0;
        // The system uses the low four bits of the command itself, so they are masked off: a
        // double click on the title bar may send 0xF122, which becomes 0xF120, SC_RESTORE.
        if (message.id != YWM_SYSCOMMAND || (message.arg[0] & kSystemCommandMask) != SC_RESTORE) return;
        // The timer has to start before the Update below, which then finds it running and hides
        // the shadow. The timer's own Update brings it back.
        m_suspension.Start(kAfterRestoreMs, [this] { Update(); });
        Update();
    }

    void Update() { m_window.SetWanted(!m_creation.IsRunning() && !m_suspension.IsRunning()); }

    // Declared before the timers and so destroyed after them, as their callbacks use it.
    CPlayerShadowWnd m_window{m_player};
    Helpers::Timer m_creation, m_suspension;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeShadow(IPlayerWindow& player) {
    return std::make_unique<Shadow>(player);
}
