/*
 * Turns named notifications of the client's hub into actions on the player. The table kTopics
 * pairs each name with a reaction; the constructor subscribes to every name in it, Observe finds
 * the row for an incoming name and runs it, and the destructor ends the subscriptions. A new topic
 * therefore needs only a new row. The reactions keep no state of their own and work through the
 * player's parts.
 */
#include "Src/Orvion/ZelvanPlayerDlg/HubNotifications.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/MediaEvents.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/WindowModes.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

namespace {

struct Topic {
    const wchar_t* name;
    // A plain function pointer, so the lambdas in the table may capture nothing and get the player
    // as an argument.
    void (*react)(CZelvanPlayerDlg& player, const CString& value);
};

constexpr Topic kTopics[] = {
    // There is one player at a time; the others close.
    {L"RequireUniquePlayer",
     [](CZelvanPlayerDlg& player, const CString& value) {
         // The value names the kind of player that wants to be alone. "Orvion" is this one, so it
         // stays; for any other value it closes, provided it has a media control to carry out the
         // command.
         if (value != L"Orvion" && player.GetMediaCtrl()) player.GetMediaCtrl()->ExecuteCommand(CommandId::ClosePlayer);
     }},
    {L"LegalAgreementConfirmDlgWillAppear",
     [](CZelvanPlayerDlg& player, const CString&) {
         // Full window mode is left before the window is disabled. While disabled, the player also
         // refuses dropped files and takes no keys, until the next row enables it again.
         player.Modes().ExitFullWindow();
         EnableWindow(player.GetHwnd(), FALSE);
     }},
    {L"LegalAgreementConfirmDlgWillDisappear",
     [](CZelvanPlayerDlg& player, const CString&) { EnableWindow(player.GetHwnd(), TRUE); }},
    {L"OnPowerBroadCast",
     [](CZelvanPlayerDlg& player, const CString& value) {
         IWindowCoordinator* coordinator = GetSharedSibling<IWindowCoordinator>();
         // Only the suspend message matters; other power events pass without effect.
         if (value == L"PBT_APMSUSPEND" && coordinator) coordinator->HandOverWindow(player.GetFrameworkWindow());
     }},

    // The bars and the right panel.
    {L"ShowPlayerBottomCtrl", [](CZelvanPlayerDlg& player, const CString&) { player.BottomBar().ShowBar(true); }},
    {L"AutoHidePlayerBottomCtrl", [](CZelvanPlayerDlg& player, const CString&) { player.BottomBar().RestartAutoHideTimer(); }},
    {L"ShowPlayerTitleLiveRotationLogo",
     [](CZelvanPlayerDlg& player, const CString& value) { player.TopBar().SetTitleLogoState(value == L"1"); }},
    {L"SetOrvionTopMostFace",
     [](CZelvanPlayerDlg& player, const CString& value) {
         // This topic can only clear the button; a value other than "0" does not check it.
         if (value == L"0") player.TopBar().SetTopmostBtnCheck(false);
     }},
    {L"UpdatePlayerTitleLiveCorner", [](CZelvanPlayerDlg& player, const CString& pid) { player.Media().ShowLiveCorner(pid); }},
    {L"ShowRightPanel",
     [](CZelvanPlayerDlg& player, const CString& value) {
         // The call below is a toggle, so a request for the state the panel already has must end
         // here, or it would do the opposite.
         if (player.IsRightPanelFrameShown() == (value == L"1")) return;
         player.Geometry().ToggleRightPanel();
         player.Geometry().Relayout();
     }},

    // How long the detail page of the present video took to load.
    {L"ReportPageDetailExposure",
     [](CZelvanPlayerDlg& player, const CString& task) {
         // Without a time for this task nothing is reported.
         if (const auto ms = player.Road().GetTimeSinceRequest(task)) business::ReportPageDetailExposure(*ms);
     }},
    {L"ReportNewPageDetailExposure",
     [](CZelvanPlayerDlg& player, const CString& task) {
         if (const auto ms = player.Road().GetTimeSinceRequest(task)) business::ReportNewPageDetailExposure(*ms);
     }},

    // The danmu renderer.
    {L"CocosSubProcessStatusChange",
     [](CZelvanPlayerDlg& player, const CString& value) {
         // Any value but "1" launches the renderer, and only while the player can be seen.
         if (value != L"1" && player.IsWindowVisible()) business::LaunchCocosSubProcess();
     }},
    {L"NotifyChangeMaxLineCount",
     [](CZelvanPlayerDlg&, const CString& value) { business::SetCommonInfo(L"OnDanmuMaxLineSupport", value); }},
};

}  // namespace

HubNotifications::HubNotifications(CZelvanPlayerDlg& player) : m_player(player) {
    // Without a hub the player still works but hears none of these topics.
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>())
        for (const Topic& topic : kTopics) hub->AddObserver(topic.name, this);
}

HubNotifications::~HubNotifications() {
    // The "*" takes the place of naming each topic that the constructor added.
    if (INotificationHub* hub = GetSharedSibling<INotificationHub>()) hub->RemoveObserver(L"*", this);
}

HRESULT HubNotifications::Observe(BSTR name, BSTR value, VARIANT_BOOL) {
    for (const Topic& topic : kTopics) {
        // The CString makes this a comparison of the text; two bare pointers would be compared by
        // address.
        if (CString(topic.name) != name) continue;
        topic.react(m_player, value);  // which may end the player
        // The player may be gone by now, so the loop must not go on to another row. Names in the
        // table therefore have to be unique: only the first match runs.
        break;
    }
    return S_OK;
}
