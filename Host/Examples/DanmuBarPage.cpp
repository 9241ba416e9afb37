/*
 * Adds the danmu input, four popups and the episodes button to the bottom bar. Popups are reached
 * through the hub: a notification with a place opens one, one without a place fills an open one
 * anew, and the choice made in it comes back through the function that Offer packs. The player's
 * offers and the user's choice are kept in m_emojiOffer, m_styleOffer and m_style, from which the
 * hint, the colour and the sent danmu are derived. Refresh decides whether writing is possible at
 * all, and FitInput what the room allows.
 */
#include "Host/Examples/DanmuBarPage.h"

#include "Client/Keyway/Control.h"
#include "Client/YW/Framework.h"
#include "Client/YW/RichEdit.h"
#include "Client/YW/RichEditObjects.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/PopupPages.h"
#include "Windows/Desktop.h"
#include "Windows/Ole.h"

using namespace Util::YW;

namespace {

constexpr LONG kSettingsWidth = 36, kLeastInput = 130, kLeastWithButton = 250, kWidestInput = 400, kSpare = 8, kPopupGap = 2;
constexpr int kLongestText = 50, kLive = 2;
constexpr const wchar_t* kEdit = L"DanmuEdit";

// clang-format off
#define DANMU_PICTURE(file) L"platformres:danmuku\\" file

constexpr ElementLayout IconButton(const wchar_t* name, const wchar_t* normal, const wchar_t* hover, Anchor anchor, RECT margin) {
    return {.kind = Kind::Button, .name = name, .anchor = anchor, .size = {20, 20}, .margin = margin, .images = {normal, hover, hover}, .cursor = L"hand"};
}

constexpr ElementLayout kSettingsButton =
    IconButton(L"", DANMU_PICTURE(L"settings_normal.svg"), DANMU_PICTURE(L"settings_hover.svg"), Anchor::LeftCenter, {4, 0, 0, 0});

// Starts hidden at its widest; FitInput shows it and sets the real width.
constexpr ElementLayout kInput{.anchor = Anchor::LeftCenter, .size = {kWidestInput, 32}, .margin = {kSettingsWidth, 0, 0, 0},
                               .background = {.color = 0x29FFFFFF, .corners = {16, 16}}, .hidden = true, .children = {
    {.kind = Kind::RichEdit, .name = kEdit, .fillParent = true, .textColor = kText, .font = {9.5}},
    IconButton(L"Btn_DanmuStyle", DANMU_PICTURE(L"interaction_normal.svg"), DANMU_PICTURE(L"interaction_hover.svg"), Anchor::LeftCenter, {11, 0, 0, 0}),
    IconButton(L"Btn_DanmuEmoji", DANMU_PICTURE(L"emoji_nor.svg"), DANMU_PICTURE(L"emoji_hover.svg"), Anchor::RightCenter, {}),
    {.kind = Kind::Button, .name = L"Btn_DanmuSend", .anchor = Anchor::RightCenter, .size = {50, 26}, .margin = {0, 0, 3, 0}, .text = L"发送",
     .textColors = {kQuiet, kText, kText}, .font = {9}, .cursor = L"hand"},
}};
#undef DANMU_PICTURE
// clang-format on

}  // namespace

// The two natives' names serve as names in the hub too, by which the pointer's watch reaches this page.
struct DanmuBarPage::Popup {
    const wchar_t* button;
    // The hub passes a place or nothing under show, and isVisible as a signal to close; the
    // natives of the same names do the showing and answer whether it is open.
    const char *show, *isVisible, *placed;
};

// OpenInput comes before OpenPopups because it adds the settings, emoji and style buttons that the
// popups hang on.
void DanmuBarPage::OnOpen() {
    BarPage::OnOpen();
    OpenInput();
    OpenPopups();
    OpenEpisodes();
}

void DanmuBarPage::OpenPopups() {
    // Static because the observers and click handlers keep references to these after the function
    // has returned.
    static constexpr Popup kSpeed{L"Btn_Speed", "showSpeedWindow", "isSpeedWindowVisible", kSpeedPlaced},
        kSettings{L"Btn_DanmuSettings", "showDanmuSettingWindow", "isDanmuSettingWindowVisible", kSettingsPlaced},
        kEmoji{L"Btn_DanmuEmoji", "showDanmuEmojiWindow", "isDanmuEmojiWindowVisible", kEmojiPlaced},
        kStyle{L"Btn_DanmuStyle", "showDanmuEffectWindow", "isDanmuEffectWindowVisible", kStylePlaced};
    OpenPopup(kSpeed, nullptr);
    OpenPopup(kSettings, nullptr);
    OpenPopup(kEmoji, [this] { return Offer(m_emojiOffer, &DanmuBarPage::InsertEmoji); });
    OpenPopup(kStyle, [this] { return Offer(m_styleOffer, &DanmuBarPage::SetStyle); });
    // While nothing is being written, the player takes the press for one elsewhere and closes the popup.
    for (const Popup* popup : {&kEmoji, &kStyle}) {
        OnClick(popup->button, [this, popup] {
            OpenAt(popup->button, popup->show);
            Find(kEdit)->SetFocus();
        });
    }
    Observe(kSpeedText, [this](const CString& text) { SetText(L"Btn_Speed", text); });
}

void DanmuBarPage::OpenPopup(const Popup& popup, std::function<ScriptValue()> makeValue) {
    OpenOnHover(popup.button, popup.show, popup.placed, popup.isVisible);
    Observe(popup.show, [this, &popup, makeValue = std::move(makeValue)](const CString& atButton) {
        // Goes on in two cases: a place is given and the popup is closed, or no place is given and
        // it is open. An open popup is thus not moved by a second hover, and new data does not
        // open a closed one.
        if (Ask(popup.isVisible) != atButton.IsEmpty()) return;  // without a place an open one is filled anew
        // The popup is placed by the middle of its button and a little above the progress bar, in
        // unscaled units.
        const RECT button = RectOf(popup.button);
        Native(popup.show, SW_SHOWNOACTIVATE, DPI::UnscaleX((button.left + button.right) / 2),
               DPI::UnscaleY(RectOf(L"NewPlayerProgressSliderBar").top) - kPopupGap, makeValue ? makeValue() : ScriptValue());
    });
    Observe(popup.isVisible, [this, &popup](const CString&) {
        if (Ask(popup.isVisible)) Native(popup.show, SW_HIDE, 0, 0, ScriptValue());
    });
}

// The popup's page may outlast this one.
ScriptValue DanmuBarPage::Offer(const ScriptValue& offer, void (DanmuBarPage::*choose)(const ScriptValue&)) {
    return ScriptValue::Object{
        {"offer", offer},
        {"style", m_style},
        {"choose", ScriptValue::MakeFunction([this, choose, weak = weak_from_this()](const ScriptValue& arguments) {
             // The object is touched only once the lock has succeeded, and the lock keeps it alive
             // during the call.
             const auto self = weak.lock();
             if (!self || !Find(kEdit)) return;
             (this->*choose)(arguments[0]);
             Find(kEdit)->SetFocus();
         })}};
}

void DanmuBarPage::OpenEpisodes() {
    Observe(kEpisodesUnfolded, [this](const CString& unfolded) {
        m_episodesUnfolded = unfolded == L"1";
        MarkEpisodes();
    });
    Define("setIsNewSelect", [this](const ScriptValue& arguments) {
        m_maximized = !arguments[0].Bool();
        MarkEpisodes();
    });
    // Where neither the episodes panel nor the player's popup comes, the right panel has the episodes.
    OnClick(L"btnVideoBrief", [this] {
        // Relies on Notify running its observers before it returns: an unchanged flag then means
        // that no panel took the request.
        const bool wasUnfolded = m_episodesUnfolded;
        Notify(kToggleEpisodes);
        if (m_episodesUnfolded == wasUnfolded && !Ask("isVideoBriefWndVisible")) Notify("ShowRightPanel", "1");
    });
}

void DanmuBarPage::SetFullScreen(bool fullScreen) {
    m_fullScreen = fullScreen;
    MarkEpisodes();
}

void DanmuBarPage::MarkEpisodes() {
    SetTextColor(L"btnVideoBrief", AreEpisodesShown() ? kAccent : kText);
}

// Builds the input and connects it to the player, the keyboard and the layout. SetStyle comes
// last, as it needs the edit.
void DanmuBarPage::OpenInput() {
    Add(L"DanmuArea", kSettingsButton, L"Btn_DanmuSettings");
    Add(L"DanmuArea", kInput, L"DanmuInput");
    const auto edit = Find<IYWRichEdit>(kEdit);
    edit->SetHintColor(kQuiet);
    edit->SetOleCallback(MakeCounted<CRichEditOleCallback>(edit));
    dynamic_cast<RichEditElement&>(*edit).SetTextLimit(kLongestText);
    m_style = ScriptValue::Object{{"position", kRolls}};
    Define("updateDanmuEmoji", [this](const ScriptValue& arguments) {
        m_emojiOffer = arguments[0];
        // Sent without a place, so it only refills a popup that is already open.
        Notify("showDanmuEmojiWindow");
    });
    Define("updateDanmuEffect", [this](const ScriptValue& arguments) {
        m_styleOffer = arguments[0];
        // The role is looked up in the offer, so a new offer can change the hint though the choice
        // is the same.
        SetStyle(m_style);
        Notify("showDanmuEffectWindow");
    });
    Define("onLoginApp", [this] {  // what the last user wrote and chose
        ClearTyped();
        SetStyle(ScriptValue::Object{{"position", kRolls}});
    });
    OnMessage(L"DanmuArea", YWM_SIZECHANGED, [this](const tagBaseArg& size) {
        m_room = static_cast<LONG>(size.arg[0]);
        // Put off so that FitInput does not resize elements while the size message is still being
        // handled.
        After(0, [this] { FitInput(); });
    });
    OnEvent(kEdit, YWE_EDITCHANGED, [this] { ShowTyped(); });
    OnMessage(kEdit, YWM_KEYDOWN, [this](const tagBaseArg& key) {
        if (key.arg[0] == VK_RETURN) Send();
    });
    OnClick(L"Btn_DanmuSend", [this] { Send(); });
    SetStyle(m_style);
}

void DanmuBarPage::Refresh() {
    // Writing needs a bar larger than the tiny one and a danmu switch that is visible, enabled and
    // on.
    m_writes = m_mode > TINY && !Ask("getDanmuSwitchHidden") && Ask("getDanmuSwitchEnabled") && Ask("getDanmuSwitchStatus");
    FitInput();
    // Only the speed popup's page hears of the speed, also of one that was chosen with keys.
    BOOL hidden = TRUE;
    if (const auto button = Find(L"Btn_Speed")) button->IsHidden(&hidden);
    // Runs once, when the speed button first shows: the hidden call reaches the popup's page
    // without putting it on screen. If the popup is open by then, the flag alone is set.
    if (!hidden && !std::exchange(m_followsSpeed, true) && !Ask("isSpeedWindowVisible")) Native("showSpeedWindow", SW_HIDE, 0, 0);
}

// Fits the input to the room. A room of 300 gives 256 with the send button, 200 gives 156 without
// it, and 170 gives 126, which is under the least width and hides the input. Beyond 444 it stays
// at 400.
void DanmuBarPage::FitInput() {
    const LONG width = std::min(m_room - kSettingsWidth - kSpare, kWidestInput);
    SetHidden(L"Btn_DanmuSettings", !m_writes || m_room < kSettingsWidth);
    SetHidden(L"DanmuInput", !m_writes || width < kLeastInput);
    if (!Find(kEdit) || width < kLeastInput) return;
    // A short one sends with Enter alone.
    const LONG right = width < kLeastWithButton ? 9 : 60;
    SetHidden(L"Btn_DanmuSend", width < kLeastWithButton);
    Find(L"DanmuInput")->SetSize(width, kInput.size.cy);
    Find(L"Btn_DanmuEmoji")->SetMargin(0, 0, right, 0);
    Find(kEdit)->SetPadding(39, 0, right + 26, 0);
}

// The plain text serves only for its length; the result is read over that range with emoji as
// their codes.
CString DanmuBarPage::GetTyped() const {
    const auto edit = Find<IYWRichEdit>(kEdit);
    CComBSTR text;
    if (edit) edit->GetText(&text);
    return GetRichEditTextWithCodes(edit, 0, static_cast<int>(text.Length())).text;
}

void DanmuBarPage::ShowTyped() {
    const CString text = GetTyped();
    SetTextColor(L"Btn_DanmuSend", text.IsEmpty() ? kQuiet : 0xFFFFFFFF);
    Find(L"Btn_DanmuSend")->SetBackground(text.IsEmpty() ? nullptr : MakeBackground({.color = kAccent, .corners = {13, 13}}));
}

void DanmuBarPage::ClearTyped() {
    Find<IYWRichEdit>(kEdit)->SetText(L"");
    ShowTyped();
}

// Drops the emoji silently once the limit for this user is reached: with a limit of 3, the fourth
// is not inserted.
void DanmuBarPage::InsertEmoji(const ScriptValue& emoji) {
    const int most = m_emojiOffer[Standin::GetUser().vipState > 0 ? "vipLimitedNum" : "normalLimitedNum"].Int();
    const auto edit = Find<IYWRichEdit>(kEdit);
    if (CountRichEditChar(edit, kObjectCharacter) < most) InsertCodeObject(edit, emoji["emojiName"].Text());
}

// The chosen one waits while a video without it plays.
ScriptValue DanmuBarPage::GetRole() const {
    const ScriptValue::Array& offered = m_styleOffer["roleData"]["roleListData"].Items();
    const auto idOf = [](const ScriptValue& role) { return role["roleId"].Text(); };
    const auto role = std::ranges::find(offered, idOf(m_style["role"]), idOf);
    return role == offered.end() ? ScriptValue() : *role;
}

// The hint names who speaks, and the text has the danmu's colour.
void DanmuBarPage::SetStyle(const ScriptValue& style) {
    // Stored before anything else, since GetRole reads it, and kept even if there is no edit yet.
    m_style = style;
    const bool isLoggedIn = !Standin::GetUser().vuid.empty();
    const CString role = GetRole()["roleItemName"].Text();
    const auto edit = Find<IYWRichEdit>(kEdit);
    if (!edit) return;
    edit->SetHintText(!isLoggedIn ? CString(L"登录后发弹幕") : role.IsEmpty() ? CString(L"发个弹幕吧") : role + L"说…");
    const DWORD color = style["color"].IsNull() ? kText : static_cast<DWORD>(style["color"]["color"].Int());
    CHARFORMATW format{};
    format.dwMask = CFM_COLOR;
    // Turns RGB into the BGR order of a COLORREF and drops any alpha: 0xFFD25A becomes 0x5AD2FF.
    format.crTextColor = (color >> 16 & 0xFF) | (color & 0xFF00) | (color & 0xFF) << 16;
    edit->SetDefaultFormat(&format);
    for (const wchar_t* part : {kEdit, L"Btn_DanmuStyle", L"Btn_DanmuEmoji", L"Btn_DanmuSend"}) SetEnabled(part, isLoggedIn);
}

void DanmuBarPage::Send() {
    CString text = GetTyped().Trim();
    if (text.IsEmpty()) return;
    const ScriptValue role = GetRole();
    // The name comes on top of the 50 characters that the edit accepts.
    if (role["roleType"].Int() == 1) text = role["roleItemName"].Text() + L" : " + text;
    // Safe to empty the edit only now that its text is in hand; role, colour and position stay
    // chosen for the next danmu.
    ClearTyped();
    Native(Native("getPlayType").Int() == kLive ? "sendDanmuLive" : "sendDanmuVod", role, m_style["color"], m_style["position"],
           text, static_cast<int>(GetSecond()));
}
