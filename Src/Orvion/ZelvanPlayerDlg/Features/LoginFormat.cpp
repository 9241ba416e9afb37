// Logging in may unlock the best definition. The tip that says so comes once for each play, when all is known; a user who
// may not see the present definition gets another.
#include "Client/Larder/LoginTip.h"
#include "Client/Mercato/Mercato.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace {

constexpr const wchar_t* kBestFreeAfterLogin = L"fhd";

// Both the client's switch and the kind of video must agree; mode is 1 when the type result says
// free after login, else 0.
bool MayLoginUnlock(ICtrl& media, int mode) {
    LONG kind = 0;
    media.GetKloopInfo(nullptr, &kind, nullptr);
    return business::CheckAllowLoginPlayVideoFormat() && business::IsLoginPlayFormatVideoType(kind, mode);
}

std::pair<CString, CString> GetIds(ICtrl& media) {
    CComBSTR cid, vid;
    media.GetCid(&cid);
    media.GetVid(&vid);
    return {CString(cid), CString(vid)};
}

bool PlaysBest(ICtrl& media) {
    CComBSTR current;
    media.GetDefinition(nullptr, &current);
    return current == CComBSTR(kBestFreeAfterLogin);
}

// The user's favourite definition, or the best that is free.
void FallBack(ICtrl& media) {
    // A favourite other than "auto" is taken without looking through the list of formats.
    if (const CString favourite = business::GetFavouriteFormat(business::kOrvionActivePlayer); favourite != L"auto") {
        media.SetDefinition(favourite, 0, FALSE);
        return;
    }
    // Takes the first entry that neither needs a membership nor is the one that login unlocks, so
    // the order of the list decides. If none fits, the definition stays.
    for (const VideoDefinition& format : VideoInfoHelper::GetFormatInfo()) {
        if (format.vip || format.name == kBestFreeAfterLogin) continue;
        media.SetDefinition(format.name, format.superResolutionStatus, FALSE);
        return;
    }
}

// Without the tip service the answer stays no.
bool CanShowLoginTip() {
    BOOL can = FALSE;
    if (ILoginTip* const tip = GetSharedSibling<ILoginTip>()) tip->CanShowLoginTip(&can);
    return can;
}

// The facts arrive in no fixed order, so each handler notes its own and tries again; the flags
// hold back the tip and the change of definition until enough is known.
class LoginFormat final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    // All facts belong to one play, so a new one starts without them.
    void OnNewPlay(const PlayRequest&) override { m_hasType = m_hasKloop = m_isReady = m_tipShown = false; }

    // An advertisement at the start would cover the tip.
    void OnLoadingAd(bool on) override {
        m_isReady = !on;
        CheckLoginFormatTip(0);
    }

    void OnGetKloopInfo() override {
        m_hasKloop = true;
        CheckLoginFormatTip(0);
        ApplyLoginFormatPolicy(0);
    }

    // A page asks for the types of other videos, too.
    void OnVideoTypeResult(const CString& cid, const CString& vid, LONG type) override {
        ICtrl* const media = m_player.GetMediaCtrl();
        // A result for other ids is dropped, or it would count as the type of the current video.
        if (!media || GetIds(*media) != std::pair(cid, vid)) return;
        m_hasType = true;
        const int mode = type == VIDEOTYPE_FREE_AFTER_LOGIN;
        if (mode) CheckLoginFormatTip(mode);
        ApplyLoginFormatPolicy(mode);
    }

    void CheckLoginFormatTip(int mode) {
        ICtrl* const media = m_player.GetMediaCtrl();
        // The tip needs the type, the info and the end of the advertisement, and is pointless for
        // a user who is logged in or stands before a pay mask.
        if (!media || m_tipShown || !m_hasType || !m_hasKloop || !m_isReady || m_player.GetView().covers.payMask ||
            IsUserLoggedIn())
            return;
        const bool hasBest =
            std::ranges::count(VideoInfoHelper::GetFormatInfo(), CString(kBestFreeAfterLogin), &VideoDefinition::name);
        if (!MayLoginUnlock(*media, mode) || PlaysBest(*media) || !hasBest || !CanShowLoginTip()) return;
        if (IFormatTips* tips = m_player.Find<IFormatTips>()) tips->ShowFormatTips();
        // Set after the tip was due, even when the player has no tips, so later events of this
        // play don't try again.
        m_tipShown = true;
    }

    // Tells the tips whether login may unlock, then moves a user without membership off the best
    // definition if login would not unlock it.
    void ApplyLoginFormatPolicy(int mode) {
        ICtrl* const media = m_player.GetMediaCtrl();
        if (!media) return;
        const bool mayUnlock = MayLoginUnlock(*media, mode);
        if (IFormatTips* tips = m_player.Find<IFormatTips>()) tips->SetFormatLoginFlag(mayUnlock);
        if (mayUnlock || !business::CheckAllowLoginPlayVideoFormat() || VideoInfoHelper::GetCurrentVideoType() != PLAYTYPE_VOD ||
            IsUserVip())
            return;
        if (!m_hasType) {
            const auto [cid, vid] = GetIds(*media);
            // Asks for the type first. The answer comes to OnVideoTypeResult, which sets m_hasType
            // and calls this method again, so the second pass can reach the fallback.
            media->QueryVideoType(cid, vid);
        } else if (m_hasKloop && PlaysBest(*media)) {
            FallBack(*media);
        }
    }

    bool m_hasType = false, m_hasKloop = false, m_isReady = false, m_tipShown = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeLoginFormat(IPlayerWindow& player) {
    return std::make_unique<LoginFormat>(player);
}
