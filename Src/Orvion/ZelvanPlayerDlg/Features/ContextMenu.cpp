// The menu that a right click on the video brings; it is built anew from the player's state each time.
#include "Client/Corva/Corva.h"
#include "Client/Fundus/Strings.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Setupkit/Settings.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/MultiWindowMode.h"
#include "Src/Include/Services/PlaySpeeds.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/Features/LocalFiles.h"
#include "Src/YWWrapper/QJYWMenuEx.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

// clang-format off
constexpr std::pair<const wchar_t*, VideoScaleMode> kRatios[] = {
    {L"IDS_SS_VIDEO_ORIGANAL", VIDEOSCALE_SOURCE},
    {L"IDS_SS_VIDEO_FULL", VIDEOSCALE_FILL},
    {L"IDS_SS_VIDEO_4X3", VIDEOSCALE_4X3},
    {L"IDS_SS_VIDEO_16X9", VIDEOSCALE_16X9},
};

// One row gives a submenu entry its name (also the key of its action), its label, the rate that
// decides the mark, and the command it runs. Rows appear in the menu in the order of this table.
constexpr struct {
    const wchar_t *name, *text;
    float rate;
    CommandId command;
} kSpeeds[] = {
    {L"IDS_MULTI_SPEED_3P0X", L"3X", 3, CommandId::Speed300},
    {L"IDS_MULTI_SPEED_2P0X", L"2.0X", 2, CommandId::Speed200},
    {L"IDS_MULTI_SPEED_1P5X", L"1.5X", 1.5, CommandId::Speed150},
    {L"IDS_MULTI_SPEED_1P25X", L"1.25X", 1.25, CommandId::Speed125},
    {L"IDS_MULTI_SPEED_1P0X", L"1.0X（正常）", 1, CommandId::Speed100},
    {L"IDS_MULTI_SPEED_0P75X", L"0.75X", 0.75, CommandId::Speed075},
    {L"IDS_MULTI_SPEED_0P5X", L"0.5X", 0.5, CommandId::Speed050},
};
// clang-format on

// One showing of the menu.
class PlayerMenu {
public:
    // The order of these calls is the order of the entries. A submenu is filled before it is hung
    // into the main menu, and every state is read here, so the labels show the player as it was
    // when the menu was built.
    PlayerMenu(IPlayerWindow& player, ICtrl& media) : m_player(player), m_media(&media) {
        Add(m_menu, {L"IDS_OPEN_LOCALFILES", L"播放本地文件", L"menu_openlocal"}, [this] { OnOpenLocalFile(m_player); });
        AddModes();
        // The ratio submenu is left out when the settings service can't be had.
        if (GetSharedSibling<ISettings>()) AddRatios();
        // A live has neither speeds nor a download. The download also depends on the speed menu
        // being enabled, and a local file never offers it.
        if (!player.GetProgram().IsLive() && Query(CommandId::SpeedMenu).enabled) {
            AddSpeeds();
            if (const CommandState download = Query(CommandId::Download); download.visible && !player.GetProgram().IsLocal())
                Add(m_menu, {L"IDS_DOWNLOAD_WND", L"下载", L"menu_download", download.enabled}, Run(CommandId::Download));
        }
        // The entry stays visible in full screen but can't be chosen there.
        Add(m_menu, {L"IDS_SETTING_DLG", L"设置", L"setting", !player.GetView().IsFullScreen()},
            [] { OpenZelvan(L"zelvan://showsetting=1&befromplayerDlg=1"); });
        m_menu.AppendSeparator();
    }

    // Shows the menu at the cursor, runs the action of the chosen entry, and keeps the bars up
    // meanwhile.
    void Track() {
        LONG unused = 0;  // the media control expects both questions before a menu
        m_media->GetValue48(&unused);
        m_media->RequestBars(BARS_SHOW);
        m_media->GetValue50(&unused);
        // The menu answers with the name of the chosen item, which is the key into the actions. A
        // result without an entry there, such as a submenu's title, does nothing.
        const auto chosen = m_actions.find(m_menu.TrackPopupMenu(GetCursorPoint()).Str());
        // The window is asked for again after the menu has closed, so no action runs on a player
        // that has lost its window by then.
        if (chosen != m_actions.end() && m_player.GetHwnd()) chosen->second();
        // The bars were asked to stay for the menu; this second request lets them go after a
        // while, whether or not something was chosen.
        m_media->RequestBars(BARS_SHOW_FOR_A_WHILE);
    }

private:
    // The item names its icon without folder and ending.
    void Add(CQJYWMenuEx& menu, CQJYWMenuEx::Item item, std::function<void()> action, CQJYWMenuEx* subMenu = nullptr) {
        // For example, "menu_openlocal" becomes "platformres:common\menu_openlocal.svg". The local
        // string has to live until AppendItem has run.
        const std::wstring icon = FormatText(L"platformres:common\\%s.svg", item.icon);
        item.icon = icon.c_str();
        if (subMenu) subMenu->AppendSeparator();
        menu.AppendItem(item, subMenu);
        // Entries of the main menu and of both submenus share this one map, so names must be
        // unique: a second entry of the same name would replace the first one's action. A
        // submenu's title passes an empty action and gets no row.
        if (action) m_actions[item.name] = std::move(action);
    }

    // The icon serves as the check mark of the ratio and speed entries.
    static const wchar_t* Mark(bool marked) { return marked ? L"menu_sel" : L"menu_Nosel"; }

    // The returned function holds this menu's pointer, so it must not outlive the menu. It is kept
    // in m_actions, which belongs to the same object.
    std::function<void()> Run(CommandId command) {
        return [this, command] { m_media->ExecuteCommand(command); };
    }

    CommandState Query(CommandId command) {
        CommandState state;
        m_media->QueryCommandState(command, &state);
        return state;
    }

    // Each label names what a click will bring, not what is now: a checked full screen gives the
    // entry for leaving it.
    void AddModes() {
        const bool small = GetMiniModeGStatus(), single = !IsMultiWindowMode();
        const CommandState full = Query(CommandId::FullScreen), top = Query(CommandId::TopmostState);
        // The high-quality player gets no full-screen entry while the mini mode is on.
        if (!(m_player.GetView().highQuality && small))
            Add(m_menu,
                {L"IDS_HOT_KEY_FULLSCREEN", full.checked ? L"退出全屏" : L"全屏",
                 full.checked ? L"menu_exitFullsc" : L"menu_fullsc", full.enabled},
                Run(CommandId::FullScreen));
        if (!m_player.GetView().IsFullScreen())
            Add(m_menu,
                {L"IDS_HOT_KEY_DEFAULT_MODE", small ? L"标准模式" : L"精简模式", small ? L"menu_norMode" : L"menu_simpleMode"},
                [this] {
                    // Goes through the button on the bars instead of changing the mode here, and
                    // does nothing if the player has no bars.
                    if (IPlayerBars* bars = m_player.Find<IPlayerBars>()) bars->ClickMiniModeButton();
                });
        // With a single window, single is true, the entry offers several windows, and the same
        // true is passed on as the wish for them.
        Add(m_menu,
            {L"IDS_WINDOWSTYLE_MODE", single ? L"多窗口模式" : L"单窗口模式", single ? L"menu_multiwnd" : L"menu_singlewnd"},
            [single] { AskForMultiWindowMode(single); });
        // A full screen is topmost by itself, and has to stay so.
        Add(m_menu,
            {L"IDS_TOPMOSTTYPE", top.checked ? L"取消置顶" : L"置顶", top.checked ? L"menu_Notopmost" : L"menu_topmost",
             top.enabled && !m_player.GetView().IsFullScreen()},
            Run(top.checked ? CommandId::CancelTopmost : CommandId::SetTopmost));
    }

    void AddRatios() {
        LONG current = 0;
        if (IPlayerCtrl* control = m_player.GetPlayCtrl()) control->GetVideoScaleMode(&current);
        // The name is both the key of the label in the "platform" strings and the key of the
        // action. The mode is copied into the action, because the loop's variables are gone when
        // it runs.
        for (const auto& [name, mode] : kRatios)
            Add(m_ratios, {name, QKLoadString(name, L"platform"), Mark(mode == current)},
                [this, mode = mode] { m_media->SetVideoScaleMode(mode); });
        Add(m_menu, {L"IDS_SETUPSCREENT", L"画面比例", L"menu_videoscale"}, {}, &m_ratios);
    }

    // Without a play control the rate stays 1, so the normal speed is marked.
    void AddSpeeds() {
        float current = 1;
        if (IPlayerCtrl* control = m_player.GetPlayCtrl()) control->GetPlayRate(&current);
        // Only the 3X row depends on AreHighestSpeedsOffered. The rates can be compared exactly,
        // as values such as 0.75 and 1.25 have exact float forms; a rate that is not in the table
        // marks no row.
        for (const auto& speed : kSpeeds)
            if (speed.command != CommandId::Speed300 || AreHighestSpeedsOffered())
                Add(m_speeds, {speed.name, speed.text, Mark(speed.rate == current)}, Run(speed.command));
        Add(m_menu, {L"IDS_MULTI_SPEED", L"倍速播放", L"menu_multispeed"}, {}, &m_speeds);
    }

    IPlayerWindow& m_player;
    // Holds a reference of its own, so the media control lives as long as the menu does.
    const CComPtr<ICtrl> m_media;
    // The order matters: m_menu's initialiser needs m_player, and the submenus, declared before
    // m_menu, are destroyed after it.
    CQJYWMenuEx m_ratios{nullptr, 120}, m_speeds{nullptr, 120}, m_menu{m_player.GetFrameworkWindow(), 150};
    std::map<std::wstring, std::function<void()>> m_actions;  // by the item's name
};

class ContextMenu final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnFrameCommand(FrameCommand command, WPARAM, LPARAM) override {
        // m_open is set while a menu is showing, so a further request that arrives in that time is
        // ignored instead of replacing the menu in use.
        if (command != FrameCommand::ShowContextMenu || m_open || !m_player.GetMediaCtrl()) return;
        // Track returns when the menu is done, and the reset then makes room for the next request.
        m_open.emplace(m_player, *m_player.GetMediaCtrl()).Track();
        m_open.reset();
    }

    std::optional<PlayerMenu> m_open;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeContextMenu(IPlayerWindow& player) {
    return std::make_unique<ContextMenu>(player);
}
