/*
 * Builds a message box from an XML description, with flag bits choosing picture and buttons from
 * tables. The constructor fills the window and has each button store its result and close;
 * AdjustLayout may then shift the parts before DoModal waits and returns what was stored. If the
 * window cannot be created, the later calls do nothing and the answer is Cancel.
 */
#include "Src/Include/Dialogs/HintDlg.h"

#include "Client/YW/Framework.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"

#include <optional>

namespace {

// Smaller sets fill the slots from the right, so a lone OK takes the third button and the first
// two are skipped.
struct ButtonSet {
    UINT flag;
    CHintDlg::Result results[3];  // from left to right; 0: not used
};
constexpr CHintDlg::Result kNone{};
// clang-format off
constexpr ButtonSet kButtonSets[] = {
    {CHintDlg::Ok, {kNone, kNone, CHintDlg::OK}},
    {CHintDlg::OkCancel, {kNone, CHintDlg::OK, CHintDlg::Cancel}},
    {CHintDlg::RetryCancel, {kNone, CHintDlg::Retry, CHintDlg::Cancel}},
    {CHintDlg::YesNo, {kNone, CHintDlg::Yes, CHintDlg::No}},
    {CHintDlg::YesNoCancel, {CHintDlg::Yes, CHintDlg::No, CHintDlg::Cancel}},
    {CHintDlg::AbortRetryIgnore, {CHintDlg::Abort, CHintDlg::Retry, CHintDlg::Ignore}},
    {CHintDlg::CancelRetryContinue, {CHintDlg::Cancel, CHintDlg::Retry, CHintDlg::Continue}},
};
// Indexed by Result, so the order must follow that enum, with the empty text standing for kNone.
// Retry, for example, is 3 and finds the fourth text.
constexpr const wchar_t* kTexts[] = {L"", L"确定", L"取消", L"重试", L"是", L"否", L"终止", L"忽略", L"继续"};
// The first row whose flag is set wins if a caller sets several.
constexpr struct { UINT flag; const wchar_t* picture; } kIcons[] = {
    {CHintDlg::WarningIcon, L"sysres:msgbox\\warning.svg"},
    {CHintDlg::QuestionIcon, L"sysres:msgbox\\question2.svg"},
    {CHintDlg::SuccessIcon, L"sysres:msgbox\\succeedNew.svg"},
    {CHintDlg::InformationIcon, L"sysres:msgbox\\info.svg"},
};

// What a preset leaves out stays as it is.
struct Preset {
    std::optional<RECT> contentFrame, content, icon;
    // For width and points, zero means left out.
    LONG contentWidth = 0;
    double points = 0;
};
// The row number is what callers pass to AdjustLayout, so rows must not be moved or removed; the
// empty row 3 holds its place. Rows 5 and 10 have equal margins, but only 5 is reported as a
// log-out.
const Preset kPresets[] = {
    {.content = RECT{50, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}},
    {.contentFrame = RECT{0, 0, 0, 40}, .content = RECT{0, -10, 0, 0}, .contentWidth = 250},
    {.contentFrame = RECT{0, 15, 0, 40}, .content = RECT{50, 0, 0, 0}, .icon = RECT{-220, -5, 0, -5}, .contentWidth = 225,
     .points = 9},
    {},
    {.contentFrame = RECT{0, 0, 0, 40}, .content = RECT{95, 0, 0, 20}, .icon = RECT{-170, 0, 0, 20}},
    {.content = RECT{45, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}},
    {.content = RECT{50, 0, 0, 20}, .icon = RECT{-220, 0, 0, 20}, .contentWidth = 225, .points = 9},
    {.content = RECT{92, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}, .contentWidth = 190},
    {.content = RECT{70, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}, .contentWidth = 190},
    {.content = RECT{90, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}},
    {.content = RECT{45, 0, 0, 20}, .icon = RECT{-180, 0, 0, 20}},
};
// clang-format on
constexpr int kLogOutPreset = 5;
// The low byte belongs to the picture flags; the button sets begin at 0x100.
constexpr UINT kIconFlags = 0xFF;
constexpr LONG kIconRoom = 60;

}  // namespace

CHintDlg::CHintDlg(HWND owner, const wchar_t* content, const wchar_t* title, UINT flags) : m_flags(flags) {
    if (!Create(owner, L"platformxtml:ZelvanWnd.xml|HintDlg")) return;
    m_pWnd->EnableD2D(FALSE);
    m_icon.Attach(m_pWnd, L"imgStatic");
    m_content.Attach(m_pWnd, L"staticContent");
    m_contentFrame.Attach(m_pWnd, L"static_frame");
    if (title && *title) SetTitle(title);
    if (content && *content) m_content.SetText(content);
    if (const auto icon = std::ranges::find_if(kIcons, [=](const auto& row) { return flags & row.flag; });
        icon != std::end(kIcons)) {
        m_icon.SetPicture(icon->picture);
        m_icon.SetHidden(false);
    }
    for (int i = 0; i < 3; ++i) m_buttons[i].Attach(m_pWnd, FormatText(L"button%d", i + 1).c_str());
    FillButtons(flags);
    m_close.Attach(m_pWnd, L"close");
    m_close.WhenClicked([this] { Close(); });
    // Comes after FillButtons because the report takes the buttons' texts as they are now.
    RegisterForReports();
}

void CHintDlg::FillButtons(UINT flags) {
    const auto set = std::ranges::find_if(kButtonSets, [=](const ButtonSet& candidate) { return flags & candidate.flag; });
    if (set == std::end(kButtonSets)) return;
    // The lowest default flag wins, and without any the first button is the default.
    const int defaultButton = flags & FirstIsDefault ? 0 : flags & SecondIsDefault ? 1 : flags & ThirdIsDefault ? 2 : 0;
    int used = 0;
    for (int i = 0; i < 3; ++i) {
        const Result result = set->results[i];
        if (result == kNone) continue;
        CQJYWPlainButton& button = m_buttons[i];
        button.SetText(kTexts[result]);
        button.SetHidden(false);
        // Counts the buttons in use, not the slots. For OkCancel with SecondIsDefault, slot 0 is
        // skipped, OK is number 0 and Cancel number 1, so Cancel gets style and focus. If the
        // number exceeds the set, no button gets them.
        if (used++ == defaultButton) {
            button.SetStyleName(L"buttonYesNew");
            button.SetFocus();
        }
        // The result is stored before closing, as DoModal returns it once the wait is over.
        button.WhenClicked([this, result] {
            m_result = result;
            Close();
        });
    }
}

void CHintDlg::RegisterForReports() {
    IDataReport* const report = GetDataReport();
    if (!report) return;
    report->SetPageId(m_pWnd, L"page_dialog");
    for (const CQJYWPlainButton& button : m_buttons)
        report->SetElementReport(button.Get(), {.id = L"dialog_btn",
                                                .policy = ReportPolicy::Exposure,
                                                .secondPolicy = kSecondPolicyOfExposure,
                                                .parameters = {{L"pgid", L"page_dialog"}, {L"title", button.GetText()}}});
}

void CHintDlg::AdjustLayout(int number) {
    if (!m_pWnd) return;
    // Without a picture the box gives up the room for it. The bounds are read back from the
    // window, so a second call would take off another 60; call this once for each box.
    if (!(m_flags & kIconFlags)) {
        SIZE least, most;
        m_pWnd->GetMinSize(&least);
        m_pWnd->GetMaxSize(&most);
        m_pWnd->SetMinSize(least.cx - kIconRoom, least.cy);
        m_pWnd->SetMaxSize(most.cx - kIconRoom, most.cy);
    }
    // A number outside the table leaves the margins alone, though the narrowing above has been
    // done.
    if (number >= 0 && number < static_cast<int>(std::size(kPresets))) {
        const Preset& preset = kPresets[number];
        if (preset.contentFrame) m_contentFrame.SetMargin(*preset.contentFrame);
        if (preset.content) m_content.SetMargin(*preset.content);
        if (preset.icon) m_icon.SetMargin(*preset.icon);
        if (preset.contentWidth) m_content.SetSizeBound(preset.contentWidth, 0);
        if (preset.points) m_content.SetFontSize(preset.points);
    }
    IDataReport* report = GetDataReport();
    if (number == kLogOutPreset && report) report->SetPageParameter(m_pWnd, L"title", L"log_out");
}

// Also gives Cancel at once when AwaitAnswer shows nothing, for instance because another question
// is open. Callers cannot tell this from a user who cancelled.
CHintDlg::Result CHintDlg::DoModal() {
    AwaitAnswer(L"HintDlg");
    return m_result;
}
