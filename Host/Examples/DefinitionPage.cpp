// The page of the definition popup, and the invitation to log in for the best definition.
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/Videos.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Stage.h"

namespace {

// Rebuilds a popup's rows from the player's list of formats and sends a clicked row back as the
// chosen definition. The player calls in through the functions that OnOpen defines: one shows the
// list, one refreshes it, and two store a colour or a flag first. List reads the formats and the
// current one, has AddRow make a row for each, and derives the popup's height from their number.
// The scenes at the end bring up the popup and the login tip.
constexpr DWORD kFanAccent = 0xFFFF5C9D;
constexpr LONG kWidth = 156, kRowHeight = 36, kPadding = 8;

// clang-format off
constexpr ElementLayout kPage{.name = L"DefinitionPage", .fillParent = true, .background = {.image = L"platformres:ctrlbar_btn\\wndVolume.gft"}, .children = {
    {.kind = Kind::StackPanel, .name = L"definitions", .anchor = Anchor::All, .margin = {kPadding, kPadding, kPadding, kPadding}},
}};

// The parts let the mouse through, so that enter, leave and click reach the row, where AddRow
// listens for them.
constexpr ElementLayout kRow{.anchor = Anchor::TopLeftToRight, .size = {0, kRowHeight}, .cursor = L"hand", .takesMouse = true, .children = {
    {.name = L"plate", .fillParent = true, .background = {.color = 0xFF3E3E48, .corners = {4, 4}}, .hidden = true, .mouseTransparent = true},
    {.kind = Kind::Static, .name = L"title", .anchor = Anchor::LeftCenter, .margin = {12, 0, 0, 0}, .autoWidth = true, .autoHeight = true,
     .font = {10.5}, .mouseTransparent = true},
    {.kind = Kind::Static, .name = L"tag", .anchor = Anchor::RightCenter, .margin = {0, 0, 12, 0}, .autoWidth = true, .autoHeight = true,
     .textColor = kGold, .font = {8.5}, .mouseTransparent = true},
}};
// clang-format on

class DefinitionPage final : public ScriptPage {
public:
    DefinitionPage() : ScriptPage(kPage) {}

private:
    void OnOpen() override {
        Define("show", [this] { List(); });
        Define("update", [this] { ListIfShown(); });
        // The accent is stored even while the popup is hidden; the next "show" builds its rows
        // with it.
        Define("switchCurrentTheme", [this](const ScriptValue& arguments) {
            m_accent = arguments[0].Bool() ? kFanAccent : kAccent;
            ListIfShown();
        });
        Define("setVideoFormat1080pFreeAfterLogin", [this](const ScriptValue& arguments) {
            m_freeAfterLogin = arguments[0].Bool();
            ListIfShown();
        });
    }
    void OnNativeReady() override {}

    // A hidden popup needs no redraw, because "show" builds the list anew from the stored state.
    void ListIfShown() {
        if (Native("visible").Bool()) List();
    }

    void List() {
        const ScriptValue formats = Native("getFormatInfos");
        const CString current = Native("getFormat").Text();
        // The old rows must go first, since the new ones are added under the same names.
        RemoveChildren(L"definitions");
        for (const ScriptValue& format : formats.Items()) AddRow(format, format["name"].Text() == current);
        // With no formats the popup hides itself and keeps its last size, so it never shrinks to
        // bare padding.
        if (formats.Items().empty()) return void(Native("hide"));
        // Four formats give 4 * 36 + 2 * 8 = 160 in height.
        Native("resize", kWidth, std::ssize(formats.Items()) * kRowHeight + 2 * kPadding);
    }

    void AddRow(const ScriptValue& format, bool isCurrent) {
        const CString name = format["name"].Text(), row = L"definition-" + name;
        Add(L"definitions", kRow, row);
        SetText(row + L"/title", format["titleInfo"]["resolutionTitle"].Text());
        SetTextColor(row + L"/title", isCurrent ? m_accent : kText);
        // The VIP tag wins over the login invitation, which goes only to "fhd" and only while the
        // user's vuid is empty.
        if (format["vipFormatFlag"].Bool() || format["vip"].Bool())
            SetText(row + L"/tag", format["titleInfo"]["vipTag"].Text());
        else if (m_freeAfterLogin && name == L"fhd" && Standin::GetUser().vuid.empty())
            SetText(row + L"/tag", L"登录即享");
        OnEvent(row, YWE_MOUSEENTER, [this, row] { SetHidden(row + L"/plate", false); });
        OnEvent(row, YWE_MOUSELEAVE, [this, row] { SetHidden(row + L"/plate", true); });
        // The name is captured by value because the format belongs to List's local result, which
        // is gone by the time of a click.
        OnMessage(row, YWM_CLICK, [this, name](const tagBaseArg&) {
            LONG enhancement = 0;  // no native tells it
            // The enhancement in use is read and handed back with the new format; without a media
            // control it stays 0.
            if (const auto media = ZV_GetMainMediaCtrl()) media->GetDefinition(&enhancement, nullptr);
            Native("setFormat", name, enhancement);
            Native("hide");
        });
    }

    DWORD m_accent = kAccent;
    bool m_freeAfterLogin = false;
};

const AddToWorld world([] { Standin::RegisterScriptPage<DefinitionPage>("player-subwindow", 1); });

const AddScenes scenes{
    {"definition", "the definitions, after another one was chosen",
     [](Stage& stage) {
         // The record is a copy, so the extra VIP definition counts only once AddVideo has put it
         // back, before playback starts.
         Standin::VideoRecord video = FindLaunchedVideo(kFirstEpisode).video;
         video.definitions.push_back(L"uhd");
         video.vipDefinitions = {L"uhd"};
         Standin::AddVideo(video);
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         stage.Hover(L"Btn_Video_Format");
         stage.WaitFor(L"definition-hd");
         stage.Click(L"definition-hd");
         // Choosing a definition hid the popup, so the button is hovered again to bring back the
         // list with its new current row.
         stage.Hover(L"Btn_Video_Format");
         stage.Hover(L"definition-fhd");
         stage.WaitUntil("the list, and the chosen definition on its button",
                         [&] { return stage.IsShown(L"definition-hd") && stage.TextOf(L"Btn_Video_Format") == L"高清"; });
     }},
    {"login-tip", "the invitation to log in for the best definition",
     [](Stage& stage) {
         // Logging out and setting both answers come before Play, so that playback starts with
         // them in place.
         Standin::LogOut();
         Standin::SetAnswer(L"CheckAllowLoginPlayVideoFormat", true);
         Standin::SetAnswer(L"IsLoginPlayFormatVideoType", true);
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         Standin::FireCtrlEvent(MediaEvent::VideoType,
                                {kSeriesId, GetEpisodes()[0].vid.c_str(), LONG{VIDEOTYPE_FREE_AFTER_LOGIN}});
         stage.WaitFor(L"frmArrowDown");
     }},
};

}  // namespace
