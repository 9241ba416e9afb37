/*
 * Describes a window as one constant tree of elements and opens it in the middle of the desktop.
 * ShowGallery builds the tree, looks up elements by the names given there, connects the title bar
 * buttons, selects a speed, and shows the window last. A click then goes through WindowButton,
 * which turns it into a posted window message. A name changed in the tree has to be changed in the
 * lookups too. Some sizes depend on each other: the settings panel is 260 wide with 20 of padding
 * at each side, which leaves the 220 that its wide children use.
 */
#include "Host/Gallery.h"

#include "Client/YW/Layout.h"
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

// The top byte is alpha, and FF makes each of these opaque; red, green and blue follow.
constexpr DWORD kBar = 0xFF373742, kPanel = 0xFF26262B, kText = 0xFFEEEEEE, kFaint = 0xFF999999, kAccent = 0xFFFF5C38;
// This is a margin on the right only. Every element of a row has it except the last, so the gaps
// fall between neighbours and none is added at the end of the row.
constexpr RECT kBetween{0, 0, 16, 0};

constexpr ElementLayout TitleButton(const wchar_t* name, const wchar_t* style) {
    // The look comes from the style, and no size is given here. The name is what ShowGallery finds
    // the button by, so it has to be listed in kWindowButtons as well.
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::RightCenter, .margin = {0, 0, 4, 0}, .padding = {8, 8, 8, 8},
            .style = style, .cursor = L"hand"};
}

// clang-format off
const ElementLayout kGallery{
    .kind = Kind::Window, .name = L"Gallery", .size = {960, 600}, .minSize = {640, 400}, .style = L"ZelvanThickFrameWindow", .children = {
        {.kind = Kind::DockPanel, .name = L"Frame", .fillParent = true, .background = {.color = 0xFF000000}, .children = {

            {.name = L"TitleBar", .dock = Dock::Top, .size = {0, 40}, .background = {.color = kBar}, .children = {
                {.kind = Kind::Static, .name = L"Title", .anchor = Anchor::LeftCenter, .margin = {20, 0, 0, 0},
                 .text = L"Orvion 控件一览", .textColor = kText, .font = {.points = 10.5}},
                {.kind = Kind::StackPanel, .name = L"WindowButtons", .anchor = Anchor::RightCenter, .margin = {0, 0, 8, 0},
                 .orientation = Orientation::Horizontal, .children = {
                    TitleButton(L"Minimize", L"ctrlbar_min"),
                    TitleButton(L"Maximize", L"ctrlbar_max"),
                    TitleButton(L"Close", L"ctrlbar_close"),
                }},
            }},

            {.name = L"ControlBar", .dock = Dock::Bottom, .size = {0, 60}, .background = {.color = kBar}, .children = {
                {.kind = Kind::StackPanel, .name = L"Buttons", .anchor = Anchor::LeftCenter, .margin = {20, 0, 0, 0},
                 .orientation = Orientation::Horizontal, .children = {
                    {.kind = Kind::Button, .name = L"Play", .anchor = Anchor::LeftCenter, .margin = kBetween,
                     .images = {L"platformres:ctrl_btn2\\btn_play_normal.svg", L"platformres:ctrl_btn2\\btn_play_hover.svg", L"platformres:ctrl_btn2\\btn_play_down.svg"},
                     .checkedImages = {L"platformres:ctrl_btn2\\btn_pause_normal.svg", L"platformres:ctrl_btn2\\btn_pause_hover.svg", L"platformres:ctrl_btn2\\btn_pause_down.svg"},
                     .tooltip = L"播放", .checkedTooltip = L"暂停", .cursor = L"hand"},
                    {.kind = Kind::Button, .name = L"Next", .anchor = Anchor::LeftCenter, .margin = kBetween,
                     .images = {L"platformres:ctrl_btn2\\btn_next_normal.svg", L"platformres:ctrl_btn2\\btn_next_hover.svg", L"platformres:ctrl_btn2\\btn_next_down.svg"},
                     .tooltip = L"下一个", .cursor = L"hand"},
                    {.kind = Kind::Static, .name = L"Time", .anchor = Anchor::LeftCenter, .text = L"00:24:50 / 01:02:05", .textColor = kText, .font = {.points = 9}},
                }},
                {.kind = Kind::StackPanel, .name = L"Options", .anchor = Anchor::RightCenter, .margin = {0, 0, 20, 0},
                 .orientation = Orientation::Horizontal, .children = {
                    {.kind = Kind::Button, .name = L"Definition", .anchor = Anchor::Center, .margin = kBetween, .text = L"画质",
                     .textColors = {kText, kText, kText}, .font = {.points = 9},
                     .images = {L"platformres:ctrlbar_btn\\PlayerBtn_normal.svg", L"platformres:ctrlbar_btn\\PlayerBtn_hover.svg", L"platformres:ctrlbar_btn\\PlayerBtn_hover.svg"}, .cursor = L"hand"},
                    {.kind = Kind::Button, .name = L"Volume", .anchor = Anchor::Center, .margin = kBetween,
                     .images = {L"platformres:ctrlbar_btn\\btn_volume2_normal.svg", L"platformres:ctrlbar_btn\\btn_volume2_hover.svg", L"platformres:ctrlbar_btn\\btn_volume2_click.svg"},
                     .checkedImages = {L"platformres:ctrlbar_btn\\btn_mute2_normal.svg", L"platformres:ctrlbar_btn\\btn_mute2_hover.svg", L"platformres:ctrlbar_btn\\btn_mute2_click.svg"},
                     .tooltip = L"音量", .cursor = L"hand"},
                    {.kind = Kind::Button, .name = L"FullScreen", .anchor = Anchor::Center,
                     .images = {L"platformres:ctrlbar_btn\\fullscreen_normal_big.svg", L"platformres:ctrlbar_btn\\fullscreen_hover_big.svg", L"platformres:ctrlbar_btn\\fullscreen_down_big.svg"},
                     .checkedImages = {L"platformres:ctrlbar_btn\\fullscreen_selected_normal_big.svg", L"platformres:ctrlbar_btn\\fullscreen_selected_hover_big.svg", L"platformres:ctrlbar_btn\\fullscreen_selected_down_big.svg"},
                     .tooltip = L"全屏", .checkedTooltip = L"取消全屏", .cursor = L"hand"},
                }},
            }},

            {.kind = Kind::StackPanel, .name = L"Settings", .dock = Dock::Right, .size = {260, 0}, .padding = {20, 20, 20, 20}, .background = {.color = kPanel}, .children = {
                {.kind = Kind::Static, .name = L"Heading", .text = L"播放设置", .textColor = kText, .font = {.points = 12, .weight = 600}},
                {.kind = Kind::Static, .name = L"Paragraph", .size = {220, 0}, .margin = {0, 8, 0, 16},
                 .text = L"一段较长的文字，会在面板的宽度内自动换行。", .textColor = kFaint, .font = {.points = 9}, .wrapWidth = 220, .multiLine = true},
                {.kind = Kind::Static, .name = L"SpeedCaption", .margin = {0, 0, 0, 8}, .text = L"倍速", .textColor = kText, .font = {.points = 9}},
                {.kind = Kind::RadioGroup, .name = L"Speeds", .margin = {0, 0, 0, 16}, .orientation = Orientation::Horizontal, .children = {
                    {.kind = Kind::CheckBox, .name = L"1.0X", .margin = kBetween, .text = L"1.0X"},
                    {.kind = Kind::CheckBox, .name = L"1.5X", .margin = kBetween, .text = L"1.5X"},
                    {.kind = Kind::CheckBox, .name = L"2.0X", .text = L"2.0X"},
                }},
                {.kind = Kind::Static, .name = L"BrightnessCaption", .margin = {0, 0, 0, 8}, .text = L"亮度", .textColor = kText, .font = {.points = 9}},
                {.kind = Kind::Slider, .name = L"Brightness", .size = {220, 20}, .margin = {0, 0, 0, 16}, .style = L"BrightnessSliderHorizen", .cursor = L"hand"},
                {.kind = Kind::RichEdit, .name = L"Comment", .size = {220, 60}, .margin = {0, 0, 0, 16}, .padding = {8, 0, 8, 0}, .background = {.color = kBar}},
                {.kind = Kind::Button, .name = L"Apply", .size = {220, 36}, .style = L"buttonYesNew", .text = L"确定", .cursor = L"hand"},
            }},

            {.name = L"Video", .dock = Dock::Fill, .children = {
                {.kind = Kind::ImageStatic, .name = L"Logo", .anchor = Anchor::Center, .size = {317, 85}, .margin = {0, 0, 0, 60}, .text = L"sysres:Common/playerHomePage.svg"},
                {.kind = Kind::AnimatedPicture, .name = L"Loading", .anchor = Anchor::Center, .margin = {0, 80, 0, 0}, .text = L"platformres:player_loading\\playerloading_0.png"},
                {.kind = Kind::Static, .name = L"Speed", .anchor = Anchor::Center, .margin = {0, 160, 0, 0}, .text = L"512KB/s", .textColor = kAccent, .font = {.points = 10}},
            }},
        }},
    },
};
// clang-format on

// A button of the title bar.
class WindowButton final : public IUnknownImpl<IYWEventListener> {
public:
    // The handle has to exist already, so the listeners are made after the window is built.
    WindowButton(HWND window, UINT message, WPARAM command) : m_window(window), m_message(message), m_command(command) {}

    HRESULT OnEvent(LONG, IUnknown*, IQKData*) override {
        // The state is read at the click and not remembered, so the button is right even if the
        // window was maximized in another way. On a maximized window SC_MAXIMIZE becomes
        // SC_RESTORE; the other commands pass unchanged.
        const bool restores = m_command == SC_MAXIMIZE && IsZoomed(m_window);
        // The message is posted and not sent, so the button finishes its event before the window
        // acts on it. With WM_CLOSE sent directly, the window could be destroyed while its own
        // button is still calling this listener.
        PostMessageW(m_window, m_message, restores ? SC_RESTORE : m_command, 0);
        return S_OK;
    }

private:
    const HWND m_window;
    const UINT m_message;
    const WPARAM m_command;
};

// One row for each button of the title bar. Minimize and Maximize are system commands, which the
// window handles as if they came from its system menu; closing has a message of its own.
constexpr struct {
    const wchar_t* name;
    UINT message;
    // This travels as the wParam of the message. WM_CLOSE has no use for it, hence the 0 in its
    // row.
    WPARAM command;
} kWindowButtons[] = {
    {L"Minimize", WM_SYSCOMMAND, SC_MINIMIZE},
    {L"Maximize", WM_SYSCOMMAND, SC_MAXIMIZE},
    {L"Close", WM_CLOSE, 0},
};

}  // namespace

void ShowGallery() {
    zv_meta::yw::UIElement builder(kGallery);
    builder.Build(nullptr);
    // This is a plain pointer that holds no reference of its own, so it is used only here, while
    // the builder is alive.
    IYWElement* const window = builder.GetRoot();
    HWND handle{};
    // The handle can be asked for only after Build, and both the listeners and the centring below
    // need it.
    window->GetHwnd(&handle);

    for (const auto& [name, message, command] : kWindowButtons) {
        CComPtr<IYWElement> button;
        window->FindChild(name, &button);
        // One listener serves both events of a button. The local pointer goes at the end of each
        // turn, so from then on only references held elsewhere keep the listener alive.
        const auto listener = MakeCounted<WindowButton>(handle, message, command);
        button->AddEventListener(YWE_CLICK, listener);
        // OnEvent does not look at the event number, so a toggle posts the same command as a
        // click.
        button->AddEventListener(YWE_TOGGLE, listener);
    }
    CComPtr<IYWElement> speeds;
    window->FindChild(L"Speeds", &speeds);
    // The speed is chosen by the name of its check box in the tree, which here is the same as its
    // text. Without this call the gallery itself would select none of the three.
    QueryFor<IYWRadioGroup>(speeds)->SelectByName(L"1.0X");

    RECT rect, screen;
    // The size is measured on the finished window and not taken from the 960 by 600 of the tree,
    // so the centring holds if the real size differs.
    GetWindowRect(handle, &rect);
    GetWindowRect(GetDesktopWindow(), &screen);
    // Half of what is left over goes to each side: a window of 960 by 600 on a desktop of 1920 by
    // 1080 lands at 480, 240. SWP_NOSIZE makes the two zeros for width and height count for
    // nothing. The null before them stands for the top of the window order.
    SetWindowPos(handle, nullptr, (Width(screen) - Width(rect)) / 2, (Height(screen) - Height(rect)) / 2, 0, 0, SWP_NOSIZE);
    // Showing comes last, so the window appears in its final place with the speed already
    // selected.
    window->Show(SW_SHOW);
}
