// When the pay wall comes and goes.
#include "Client/Userbox/UserData.h"
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/paymask/CoverPageFeature.h"
#include "Src/Orvion/paymask/LaunchCommand.h"
#include "Src/Orvion/paymask/PaymaskBrowserDlg.h"

namespace {

constexpr const wchar_t* kSkipsAd = L"skipad";

bool HasPaidAlready() {
    LONG value = 0;
    if (IUserData* user = GetSharedSibling<IUserData>()) user->GetUserInfoValue(&value);
    return IsUserVip() && value != 0;
}

class PayMask final : public CoverPageFeature<CPaymaskBrowserDlg> {
public:
    using CoverPageFeature::CoverPageFeature;

private:
    bool OnLaunchCommand(const CString& text) override {
        if (!IsLaunchCommand(text, L"openVipPaymask")) return false;
        if (HasPaidAlready()) return true;
        const CString url = GetCommandUrl(text, L"vippaymaskurl="), type = GetCommandValue(text, L"paymasktype=");
        if (IsStoreEdition())
            RefusePayment(type);
        else if (IsWindowEnabled(m_player.GetHwnd()) && !url.IsEmpty())
            m_page.Open(url, type);
        return true;
    }

    void RefusePayment(const CString& type) {
        const bool paused = PauseIfPlaying(m_player);
        OpenStoreHint(m_player.GetHwnd());
        if (paused) ResumeIfPaused(m_player);
        if (IPlayerCtrl* control = m_player.GetPlayCtrl(); control && type == kSkipsAd) control->SkipAdWithoutPayMask();
    }

    void OnAdBegin(LONG adType) override {
        if (adType == ADTYPE_BEFORE_VIDEO && m_page.IsWindowVisible()) m_player.GetMediaCtrl()->NotifyAdUnderPayMask();
    }
    void OnAdEnd(LONG) override {
        if (m_page.GetPaymaskType() == kSkipsAd) m_page.DestroyWindow();
    }
};

}  // namespace

std::unique_ptr<PlayerFeature> MakePayMask(IPlayerWindow& player) {
    return std::make_unique<PayMask>(player);
}
