/*
 * Builds the strip from one layout tree and moves it between three overlapping frames: the button,
 * the wait and the finished picture's tools. A click on the button goes through the login check to
 * Generate, which shows the wait and calls onGenerate. The outcome returns through SetShareInfo,
 * which keeps it in m_result for the view and share buttons to read when they are used. A click
 * without a login is remembered in m_generatePending and taken up again by OnLoginApp.
 * CDialogueBottomShareFrame holds one such bar per composition and shows one of them.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueShareBar.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"
#include "Windows/Desktop.h"
#include "Windows/Shell.h"

namespace Dialogue {
namespace {

// clang-format off
void BuildBar(CQJYWFrame& bar, IYWElement* host, const Edition& edition) {
    // The suffixes keep the element names of the two bars apart. The constructor looks the
    // elements up with the same suffixes, so a name changed here must change there too. The login
    // tip is a text, yet it takes the frame suffix.
    const auto frame = [&](const wchar_t* name) { return CString(name) + edition.frameSuffix; };
    const auto button = [&](const wchar_t* name) { return CString(name) + edition.buttonSuffix; };
    // The margin is the gap to the left neighbour: 19 after the label, then 12 between one share
    // button and the next.
    const auto target = [](const wchar_t* name, LONG margin, const wchar_t* picture) {
        return ElementLayout{.kind = Kind::Button, .name = name, .anchor = Anchor::Center, .margin = {margin, 0, 0, 0}, .images = {picture}, .cursor = L"hand"};
    };
    // The three frames fill the same parent and lie on top of each other, so SetState has to hide
    // two of them at any time.
    bar.CreateFromLayout(host, {.name = edition.barName, .fillParent = true, .children = {
        {.name = frame(L"generateFrm"), .fillParent = true, .children = {
            {.kind = Kind::StackPanel, .anchor = Anchor::Center, .children = {
                {.kind = Kind::Button, .name = button(L"Btn_generatePic"), .anchor = Anchor::Center, .text = edition.generateText, .textColors = {kWhite},
                 .font = {10.5, kFace}, .images = {DIALOGUE_PICTURE(L"btn_createpic_normal.svg")}, .cursor = L"hand"},
                {.kind = Kind::Static, .name = frame(L"loginTips"), .anchor = Anchor::Center, .margin = {0, 8, 0, 8},
                 .text = edition.loginTip, .textColor = 0xFF7B7B7B, .font = {10.5, kFace}},
            }},
        }},
        {.name = frame(L"generatingFrm"), .fillParent = true, .children = {
            {.anchor = Anchor::Center, .size = {176, 38}, .background = {.image = DIALOGUE_PICTURE(L"generating.svg")}, .children = {
                {.kind = Kind::AnimatedPicture, .name = button(L"gif_generatingPic"), .anchor = Anchor::LeftCenter,
                 .margin = {41, 0, 0, 0}, .text = DIALOGUE_PICTURE(L"loading.gif")},
                {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .margin = {71, 0, 0, 0}, .text = L"正在生成...", .textColor = kWhite, .font = {9.75, kFace}},
            }},
        }},
        {.kind = Kind::StackPanel, .name = frame(L"sharedFrm"), .fillParent = true, .orientation = Orientation::Horizontal, .children = {
            {.kind = Kind::Button, .name = button(L"Btn_savepic"), .anchor = Anchor::Center, .margin = {60, 0, 0, 0}, .text = L"查看图片", .textColors = {kWhite},
             .images = DIALOGUE_FACES(L"btn_view_image", L"_normal"),
             .icons = {DIALOGUE_PICTURE(L"icon_view_image_normal.svg"), DIALOGUE_PICTURE(L"icon_view_image_hover.svg"),
                       DIALOGUE_PICTURE(L"icon_view_image_hover.svg")},
             .cursor = L"hand"},
            {.kind = Kind::Button, .name = button(L"Btn_ReEdit"), .anchor = Anchor::Center, .margin = {44, 0, 0, 0}, .text = L"重新编辑", .textColors = {kWhite},
             .images = DIALOGUE_FACES(L"btn_ReEdit", L"_normal"),
             .icons = {DIALOGUE_PICTURE(L"icon_ReEdit_normal.svg"), DIALOGUE_PICTURE(L"icon_ReEdit_hover.svg"), DIALOGUE_PICTURE(L"icon_ReEdit_hover.svg")},
             .cursor = L"hand"},
            {.kind = Kind::Static, .anchor = Anchor::Center, .margin = {44, 0, 0, 0}, .text = L"分享到", .textColor = 0xFFECECEC, .font = {11.5, kFace}},
            target(button(L"Btn_ShareToWeibo"), 19, DIALOGUE_PICTURE(L"btn_Share_weibo.svg")),
            target(button(L"Btn_ShareToXJ"), 12, DIALOGUE_PICTURE(L"btn_Share_XJ.svg")),
            target(button(L"Btn_ShareToNestly"), 12, DIALOGUE_PICTURE(L"btn_Share_Nestly.svg")),
            target(button(L"Btn_ShareToDouban"), 12, DIALOGUE_PICTURE(L"btn_Share_DB.svg")),
            target(button(L"Btn_ShareToChirpa"), 12, DIALOGUE_PICTURE(L"btn_Share_chirpa.svg")),
        }},
    }});
}
// clang-format on

// The values of a share page's address, encoded unless their name says otherwise.
struct ShareTexts {
    // plainPicture passes through AsOneValue instead of UrlEncode, and page goes into the address
    // just as the result holds it.
    CString host, title, description, picture, plainPicture, page;
};

}  // namespace

// A service's page for sharing. Its host is a setting of the client.
struct CDialogueShareBar::ShareTarget {
    // The name without its suffix, which the constructor adds for its own edition.
    const wchar_t* button;
    // Looked up at each click. While the setting is empty, the button opens nothing.
    const wchar_t* hostKey;
    // A plain function pointer, so the lambdas in the table can't capture anything; what they need
    // must come in through ShareTexts.
    std::wstring (*makeUrl)(const ShareTexts& texts);
};

// clang-format off
const CDialogueShareBar::ShareTarget CDialogueShareBar::kTargets[] = {
    {L"Btn_ShareToWeibo", L"WeiboShareHost", [](const ShareTexts& texts) {
        // The placeholders are filled by position, so a parameter added to the address needs its
        // argument at the same place. This service gets no description, and it alone takes the
        // plain picture address.
        return FormatText(L"https://{}/share/share.php?title={}&pic={}&url={}", texts.host, texts.title, texts.plainPicture, texts.page);
    }},
    {L"Btn_ShareToXJ", L"XJShareHost", [](const ShareTexts& texts) {
        return FormatText(L"https://{}/widget/sharexj/index.html?site=Zelvan&style=203&title={}&summary={}&pics={}&url={}",
                          texts.host, texts.title, texts.description, texts.picture, texts.page);
    }},
    {L"Btn_ShareToNestly", L"NestlyShareHost", [](const ShareTexts& texts) {
        // The description is passed twice, once as desc and once as summary.
        return FormatText(L"https://{}/cgi-bin/nlshare/cgi_nlshare_onekey?desc={}&title={}&summary={}&pics={}&url={}",
                          texts.host, texts.description, texts.title, texts.description, texts.picture, texts.page);
    }},
    {L"Btn_ShareToDouban", L"DoubanShareHost", [](const ShareTexts& texts) {
        return FormatText(L"http://{}/!service/share?name={}&starid=0&aid=0&style=11&text={}&image={}&href={}",
                          texts.host, texts.title, texts.description, texts.picture, texts.page);
    }},
};
// clang-format on

CDialogueShareBar::CDialogueShareBar(IYWElement* window, const Edition& edition, ShareBarEvents events)
    : m_edition(edition),
      m_events(std::move(events)),
      m_qrFrame(window, L"chirpaQRCodeFrm"),
      m_savePath(window, L"frm_save_path") {
    // The elements must exist before anything is attached, since Attach finds them by name below
    // this bar.
    BuildBar(*this, FindElement(window, L"sharedControlFrm"), edition);
    const auto frame = [&](const wchar_t* name) { return CString(name) + edition.frameSuffix; };
    m_generateFrame.Attach(Get(), frame(L"generateFrm"));
    m_generatingFrame.Attach(Get(), frame(L"generatingFrm"));
    m_sharedFrame.Attach(Get(), frame(L"sharedFrm"));
    m_loginTip.Attach(Get(), frame(L"loginTips"));

    // An empty function leaves the button without a click handler, as for the QR button, which
    // reacts only to hovering.
    const auto bind = [&](CQJYWPlainButton& button, const wchar_t* name, std::function<void()> onClick) {
        button.Attach(Get(), CString(name) + edition.buttonSuffix);
        if (onClick) button.WhenClicked(std::move(onClick));
    };
    bind(m_generate, L"Btn_generatePic", [this] { OnGenerateClick(); });
    // The bar is back at its first state before onReEdit runs, so a handler that sets another
    // state has the last word. m_result stays until the next complete result replaces it.
    bind(m_reEdit, L"Btn_ReEdit", [this] {
        m_edition.ReportClick(L"点击重新编辑按钮");
        SetState(State::Generate);
        m_events.onReEdit();
    });
    // The path is worked out at the click and not when binding, so it follows the latest result.
    bind(m_view, L"Btn_savepic", [this] {
        ShowFileInFolder(GetSavedPicturePath(m_result.savedName));
        m_edition.ReportClick(L"点击查看按钮");
    });
    // The bubble belongs to the window and the other bar may have written its own path there, so
    // the text is set anew before the bubble shows.
    m_view.WhenHovered([this](bool inside) {
        CQJYWStatic(m_savePath.Get(), L"save_path_text").SetText(GetSavedPicturePath(m_result.savedName));
        m_savePath.SetHidden(!inside);
    });
    bind(m_qrButton, L"Btn_ShareToChirpa", nullptr);
    // Only shows or hides the bubble; UpdateQrFrame has filled it when the result came in.
    m_qrButton.WhenHovered([this](bool inside) { m_qrFrame.SetHidden(!inside); });
    // One index serves both arrays, so a new service needs a row in kTargets and both sizes in the
    // header raised. The index is captured by value because the loop variable is gone by the time
    // of a click.
    for (size_t index = 0; index < std::size(kTargets); ++index)
        bind(m_targets[index], kTargets[index].button, [this, index] { ShareTo(kTargets[index]); });

    ListenToLogin();
    Reset();
}

void CDialogueShareBar::ListenToLogin() {
    DispEventAdvise(GetSharedSibling<ILogin>(), L"CDialogueShareFrame::CZelvanAppLoginEvent");
}

// Also drops a generation that waits for a login, so that a login after the reset doesn't start a
// picture nobody is waiting for.
void CDialogueShareBar::Reset() {
    m_savePath.SetHidden(true);
    m_generatePending = false;
    SetState(State::Generate);
    EnableGenerate(true);
}

// The login tip is refreshed here as well, so a state change corrects it even if the login has
// changed without a notice.
void CDialogueShareBar::SetState(State state) {
    m_loginTip.SetHidden(IsUserLoggedIn());
    m_generateFrame.SetHidden(state != State::Generate);
    m_generatingFrame.SetHidden(state != State::Generating);
    m_sharedFrame.SetHidden(state != State::Shared);
}

void CDialogueShareBar::OnGenerateClick() {
    // Before the login page opens, because the waiting generation can only go on through
    // OnLoginApp.
    ListenToLogin();
    // Assigned both ways: a click by a user who is logged in also clears a flag left from an
    // earlier click.
    m_generatePending = !IsUserLoggedIn();
    if (m_generatePending)
        OpenZelvan(L"zelvan://sso/login=1&parent=DialogueWnd");
    else
        Generate();
}

void CDialogueShareBar::Generate() {
    SetState(State::Generating);  // first, since the generation may fail at once
    m_events.onGenerate();
}

void CDialogueShareBar::OnLoginApp(ULONG status) {
    // Other status values say nothing about the tip and leave it as it is.
    if (status == ILogin::kLoggedOut || status == ILogin::kLoggedIn) m_loginTip.SetHidden(status == ILogin::kLoggedIn);
    // The flag is cleared before Generate runs, so a second login notice doesn't start a second
    // picture. Logging out leaves the flag set.
    if (status == ILogin::kLoggedIn && std::exchange(m_generatePending, false)) Generate();
}

void CDialogueShareBar::SetShareInfo(const ShareResult& result) {
    // The wait ends in either case. An incomplete result brings the button back for another try,
    // calls onShareFailed and leaves the previous m_result untouched.
    SetState(result.IsComplete() ? State::Shared : State::Generate);
    if (!result.IsComplete()) return m_events.onShareFailed();
    m_result = result;
    UpdateQrFrame();
}

void CDialogueShareBar::UpdateQrFrame() {
    // The code comes from a file in the working folder that the edition names, not from the
    // result, so it must have been written before SetShareInfo is called.
    const CString file = GetWorkingFilePath(m_edition.qrCodeFile);
    const bool exists = base::CheckFileExist(file);
    // Without the file the bubble still opens, but with the error background and no code on it.
    m_qrFrame.SetBackgroundImage(exists ? DIALOGUE_PICTURE(L"QRCode_bg.svg") : DIALOGUE_PICTURE(L"QRCodeError_bg.svg"));
    CQJYWImageStatic code(m_qrFrame.Get(), L"QRCoode_pic");
    code.SetPicture(file);
    code.SetHidden(!exists);
}

void CDialogueShareBar::ShareTo(const ShareTarget& target) const {
    // The texts are gathered at the click, so the title is that of the video at that moment. For a
    // video called X, the encoded text is 《X》中最精彩的台词.
    const ShareTexts texts{.host = GetDeploymentText(target.hostKey),
                           .title = base::UrlEncode(L"《" + business::ZV_GetTitle() + L"》中最精彩的台词"),
                           .description = base::UrlEncode(m_edition.shareDescription),
                           .picture = base::UrlEncode(m_result.pictureUrl),
                           .plainPicture = AsOneValue(m_result.pictureUrl),
                           .page = m_result.shareUrl};
    // Without a host no page opens, but the click is still reported below.
    if (!texts.host.IsEmpty()) ShellExecuteW(nullptr, L"open", AsOneArgument(target.makeUrl(texts)), nullptr, nullptr, SW_SHOW);
    m_edition.ReportClick(L"点击分享按钮");
}

// Each bar takes the events by value and so keeps its own copy; the caller's object needn't
// outlive this call.
CDialogueBottomShareFrame::CDialogueBottomShareFrame(IYWElement* window, const ShareBarEvents& events)
    : m_jigsaw(window, kJigsaw, events), m_poster(window, kPoster, events) {
    // Active() tells the bars apart by whether the jigsaw bar is hidden, so one of them has to be
    // hidden from the start.
    SetShareMode(Mode::Jigsaw);
}

void CDialogueBottomShareFrame::SetShareMode(Mode mode) {
    m_jigsaw.SetHidden(mode != Mode::Jigsaw);
    m_poster.SetHidden(mode != Mode::Poster);
}

// Of both, since the wait may end under another tab than it began.
void CDialogueBottomShareFrame::EnableGenerate(bool enabled) {
    m_jigsaw.EnableGenerate(enabled);
    m_poster.EnableGenerate(enabled);
}

// The hidden bar is reset too, as it may still have a generation waiting for a login.
void CDialogueBottomShareFrame::Reset() {
    m_jigsaw.Reset();
    m_poster.Reset();
}

}  // namespace Dialogue
