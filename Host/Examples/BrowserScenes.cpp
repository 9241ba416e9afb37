// What the browsers themselves show, seen on the web page beside a live.
#include "Client/Answers.h"
#include "Client/YW/Webkit.h"
#include "Host/Examples/Stage.h"

namespace {

// Returns only when an element of the page has appeared, so that the scenes can click on the page
// at once.
void OpenPage(Stage& stage) {
    stage.PlayWithPanel(kLive);
    stage.WaitFor(L"webMusic");
}

auto SheetScene(const wchar_t* element, const wchar_t* item) {
    return [=](Stage& stage) {
        OpenPage(stage);
        // Posted before the right click because the open menu keeps OpenModal busy; the task runs
        // meanwhile. Its references stay valid, as this scene waits for the sheet before it
        // returns.
        Standin::PostTask([&] { stage.Click(item); });  // as soon as the menu is open
        stage.OpenModal([&] { stage.RightClick(element); }, [&] { stage.WaitFor(L"SheetPage"); });
    };
}

// The page fails in WebView2 for what the answer says.
auto FailureScene(const wchar_t* answer, int value, const wchar_t* subject) {
    return [=](Stage& stage) {
        // Both answers are switched on, and the failure is set as well, before playing opens the
        // panel with its browser. The scene is ready when the subject, a button of the error view,
        // appears.
        for (const wchar_t* on : {L"IsUseWebView2", L"IsRightPanelBrowserUseWebView2"}) Standin::SetAnswer(on, true);
        Standin::SetAnswer(answer, value);
        stage.PlayWithPanel(kLive);
        stage.WaitFor(subject);
    };
}

// Each entry gives a scene's name, its description and the function that sets the stage; the two
// helpers above return such functions.
const AddScenes scenes{
    {"page-menu", "the menu of a web page",
     [](Stage& stage) {
         OpenPage(stage);
         stage.OpenModal([&] { stage.RightClick(L"webAbout"); }, [&] { stage.WaitFor(L"Reload"); });
     }},
    {"page-sheet", "what the menu of a web page tells about it", SheetScene(L"webAbout", L"PageInfo")},
    {"page-picture-sheet", "what it tells about a picture in the page", SheetScene(L"webCover", L"ImageUrl")},
    {"page-link-sheet", "what it tells about a link", SheetScene(L"webDialogue", L"LinkUrl")},
    {"page-full-screen", "a web page that fills the monitor, after a click on its picture",
     [](Stage& stage) {
         OpenPage(stage);
         stage.Click(L"webCover");
         stage.WaitFor(L"WebkitFullscreenDlg");
     }},
    {"page-certificate", "a web page whose certificate is refused",
     FailureScene(L"WebCertificateError", kCertificateName, L"frmErrorRetryBtn")},
    {"page-repair", "the offer of a repair when the browser does not start",
     FailureScene(L"WebView2FailingStarts", 1, L"frmNetRepairBtn")},
};

}  // namespace
