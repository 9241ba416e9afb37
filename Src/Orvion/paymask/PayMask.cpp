// When the pay wall comes and goes.
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/Orvion/paymask/LaunchCommand.h"
#include "Src/Orvion/paymask/PaymaskBrowserDlg.h"

namespace {

constexpr LONG kAdBeforeVideo = 1;
constexpr const wchar_t* kSkipsAd = L"skipad";

bool HasPaidAlready() {
    LONG value = 0;
    if (IUserData* user = GetSharedSibling<IUserData>()) user->GetUserInfoValue(&value);
    return IsUserVip() && value != 0;
}

class PayMask final : public PlayerFeature {
public:
    explicit PayMask(IPlayerWindow& player) : PlayerFeature(player), m_mask(player) {}

private:
    bool OnLaunchCommand(const CString& text) override {
        if (!IsLaunchCommand(text, L"openVipPaymask")) return false;
        if (HasPaidAlready()) return true;
        const CString url = GetCommandUrl(text, L"vippaymaskurl="), type = GetCommandValue(text, L"paymasktype=");
        if (IsStoreEdition())
            RefusePayment(type);
        else if (IsWindowEnabled(m_player.GetHwnd()) && !url.IsEmpty())
            m_mask.Open(url, type);
        return true;
    }

    void RefusePayment(const CString& type) {
        const bool pauses = m_player.GetPlayState() == 1;
        if (pauses) m_player.Execute(CommandId::PlayPause);
        OpenStoreHint(m_player.GetHwnd());
        if (pauses && m_player.GetPlayState() == 2) m_player.Execute(CommandId::PlayPause);
        if (IPlayerCtrl* control = m_player.GetPlayCtrl(); control && type == kSkipsAd) control->SkipAdWithoutPayMask();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (before.hidden && !view.hidden) m_mask.Show(true);
    }

    void OnAdBegin(LONG adType) override {
        if (adType == kAdBeforeVideo && m_mask.IsWindowVisible()) m_player.GetMediaCtrl()->NotifyAdUnderPayMask();
    }
    void OnAdEnd(LONG) override {
        if (m_mask.GetPaymaskType() == kSkipsAd) m_mask.DestroyWindow();
    }

    // Without a reason for a preview the whole video may be watched.
    void OnZelvanPlayerGetVInfo() override {
        if (GetCurrentPlayType() != PLAYTYPE_LIVE && zv::detailpage::GetPreviewReason() == 0) m_mask.DestroyWindow();
    }
    void OnVideoLeft() override { m_mask.DestroyWindow(); }
    void OnHostClose() override { m_mask.DestroyWindow(); }
    void OnUserClose() override { m_mask.DestroyWindow(); }

    bool OwnsWindow(HWND focus) const override { return m_player.GetView().highQuality && focus == m_mask.GetHwnd(); }

    CPaymaskBrowserDlg m_mask;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakePayMask(IPlayerWindow& player) {
    return std::make_unique<PayMask>(player);
}
