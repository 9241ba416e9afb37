/*
 * Looks up how a tip of a given type behaves and holds the actions behind its buttons. GetTipKind
 * returns a copy, which its caller may change, for instance to set another time. The buttons are
 * plain functions that get the player and the text of the tip; the one for diagnosis collects its
 * data on a worker and posts the opening of the page as a task. SplitTipsLink cuts a text at its
 * bracketed link, and GetTipKind uses it to tell the two sorts of pay tip apart.
 */
#include "Src/YWZelvan/CtrlBar/Tips/TipKinds.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Mercato/Tips.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

namespace {

void PlayAgain(IPlayerWindow& player, CString) {
    const CComPtr<ICtrl> media = player.GetMediaCtrl();
    if (!media) return;
    // Read before the stop, so that what is opened again does not depend on what the control still
    // knows afterwards.
    CComBSTR launchText;
    media->GetLaunchText(&launchText);
    media->ExecuteCommand(CommandId::Stop);
    OpenZelvan(launchText.Text());
}

// The client takes its time to put the addresses together.
void OpenFeedbackPage(const CString& source, const CString& tipText) {
    CString current = base::GetCurrentFeedbackPageUrl(
        1, source, tipText, L"default old mode", business::GetCacheEnableD2D(), business::IsOrvionEnableMxpPlayer(),
        business::IsOrvionEnableWindowlessMode(), business::IsForceUseMXPLegacy(), business::IsNewDanmuForFeedback());
    CString history = base::GetHistoryFeedbackPageUrl();
    // Both addresses become values inside another address; without the encoding an & of theirs
    // would end the value too early.
    base::FormUrlEncode(current);
    base::FormUrlEncode(history);
    const CString address =
        FormatText(L"zelvan://sso/question_feedbackurl=%s&history_feedbackurl=%s&feedback_tab_index=0", current, history);
    zv_async::PostTask([address] { OpenZelvan(address); });
}

void Diagnose(IPlayerWindow&, CString tipText) {
    if (base::IsUploadLogEnable()) UploadModuleLog();
    // The id is taken before the work is posted, so the report names the video of the click even
    // if another one plays by then.
    const CString source = L"columnplayer_" + business::ZV_GetIDFromIAllVideoInfo(L"vid");
    zv_async::PostWorkerTask([source, tipText] { OpenFeedbackPage(source, tipText); });
}

// clang-format off
constexpr TipButton kPlayAgain{L"刷新重试", PlayAgain};
constexpr TipButton kDiagnose{L"网络诊断", Diagnose};
constexpr TipButton kRepair{L"修复与反馈", [](IPlayerWindow&, CString) { OpenZelvan(L"zelvan://repaircomplain/parent=player&"); }};
constexpr TipButton kRepairSound{L"点击修复声卡驱动", [](IPlayerWindow&, CString) { AsynOpenSSO(L"zelvan://repairDirver/type=2"); }};

using enum PlayerTipsType;

// Fields that are not named keep the defaults of TipKind: lower left, steady, no time limit, no
// buttons. The search goes by type, so the order of the rows is free, but each type may have one
// row only, as the first match wins.
constexpr TipKind kKinds[] = {
    {.type = Notice, .isNotice = true, .ms = 3000, .takesTime = true},
    {.type = CenterNotice, .place = TipPlace::Center, .isNotice = true, .ms = 3000, .takesTime = true},
    {.type = BottomNotice, .place = TipPlace::BottomCenter, .isNotice = true, .ms = 3000, .takesTime = true},
    {.type = MinorNotice, .isNotice = true, .ms = 3000},
    {.type = LongPress, .isNotice = true, .ms = 1000},
    {.type = Switched, .closeButton = true},
    {.type = Error, .closeButton = true},
    {.type = PlayError, .closeButton = true, .buttons = {kPlayAgain, kRepair}},
    {.type = SoundError, .closeButton = true, .buttons = {kRepairSound}},
    {.type = NetworkError, .closeButton = true, .buttons = {kDiagnose, kRepair}},
    {.type = Pay, .closeButton = true},
    {.type = Brief, .ms = 5000, .closeButton = true},
    {.type = BriefAtRight, .place = TipPlace::LowerRight, .ms = 5000},
    {.type = SecondBriefAtRight, .place = TipPlace::LowerRight, .ms = 5000},
};
// With no link to click, the pay tip is a passing notice instead of a steady tip.
constexpr TipKind kPayWithoutLink{.type = Pay, .isNotice = true, .ms = 5000, .closeButton = true};
// clang-format on

}  // namespace

TipText SplitTipsLink(const CString& text) {
    const int open = text.Find(L'['), close = open < 0 ? -1 : text.Find(L']', open);
    // Covers a missing bracket, where close is -1, and an empty "[]", where close is open + 1. For
    // "a[bc]d" open is 1 and close is 4, so the link gets two characters.
    if (close <= open + 1) return {text};
    return {text.Left(open), text.Mid(open + 1, close - open - 1), text.Mid(close + 1)};
}

TipKind GetTipKind(PlayerTipsType type, const CString& text) {
    if (type == Pay && SplitTipsLink(text).link.IsEmpty()) return kPayWithoutLink;
    const auto kind = std::ranges::find(kKinds, type, &TipKind::type);
    // A type without a row becomes a steady tip at the lower left with a close button.
    return kind == std::end(kKinds) ? TipKind{.type = type, .closeButton = true} : *kind;
}
