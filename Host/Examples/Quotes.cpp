// The quote editor's share of the world: subtitles, the services behind the editor, and the web service's own quote page.
#include "Host/Examples/Quotes.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/Dialogue.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Pages/WebPage.h"
#include "Client/Viduvade/TestPicture.h"
#include "Client/Viduvade/Videos.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"
#include "Windows/Files.h"

#include <json/reader.h>

using namespace Dialogue;
using Standin::ServerAnswer;

namespace {

// The line list and the stills both take their words from here through SentenceAt, so a screenshot
// shows the sentence of its line.
constexpr const wchar_t* kSentences[] = {
    L"天还没亮，我们就出发了",   L"山在那里，已经等了很久",   L"老人说，云往东走就是晴天", L"路是一步一步走出来的",
    L"翻过这道梁，就能看见雪",   L"风把人的声音吹得很远",     L"他们世世代代住在溪谷里",   L"水从冰川来，一直流到海",
    L"走得慢一点，才看得见花",   L"每一块石头都有自己的名字", L"夜里的星星低得伸手可及",   L"火塘边的故事总也讲不完",
    L"真正难的不是上山，是回头", L"雾散的时候，谁都没有说话", L"这一刻，所有的路都值得",   L"群山之间，人很小，心很大",
};
// A list of 120 lines of four seconds spans eight minutes.
constexpr uint32_t kLineMs = 4000, kLineCount = 120;
// The share of the picture's height above the subtitles. The editor gets it along with the lines,
// and DrawStill places its text by it, so the two must stay in step.
constexpr double kSubtitleRatio = 0.85;

const wchar_t* SentenceAt(uint32_t ms) {
    return kSentences[ms / kLineMs % std::size(kSentences)];
}

// The lines around the play position. The video itself shows no subtitles, so its present picture is a line without one.
std::shared_ptr<DialogueInfoData> MakeLines(const std::wstring&, int positionMs) {
    // The list starts up to 60 lines before the current one. The minimum keeps the unsigned
    // subtraction from wrapping near the start: at 100 seconds, current is 25 and first is 0; at
    // 400 seconds, current is 100 and first is 40.
    const uint32_t current = positionMs / kLineMs, first = current - std::min(current, kLineCount / 2);
    const auto lines = std::make_shared<std::vector<Line>>();
    for (uint32_t number = 0; number < kLineCount; ++number) {
        const uint32_t start = (first + number) * kLineMs;
        // The number counts within this list, while the times are those of the video. Each line
        // starts out without a subtitle, and the current one stays that way.
        DialogueItemInfo line{
            .number = static_cast<int>(number), .text = kNoSubtitleText, .startTime = start, .endTime = start + kLineMs};
        if (first + number != current) {
            line.text = SentenceAt(start);
            line.picture = RemotePicture{};
            line.pictureKind = PictureKind::Remote;
        }
        lines->push_back(std::make_shared<DialogueItemInfo>(std::move(line)));
    }
    // The last value is the current line's place in the list, not in the video: 100 - 40 = 60 in
    // the example of 400 seconds.
    return std::make_shared<DialogueInfoData>(DialogueInfoData{kSubtitleRatio, lines, current - first});
}

// The address says all that a still shows, since pictures are kept by their address.
constexpr std::string_view kStills = "https://capture.example/stills/";

// Draws nothing itself. It answers with the address of a still, into which it writes the size, the
// time and the title, and DrawStill reads them back when that address is fetched. A wish for 320
// by 180 at 8000 ms leads to "320x180/8000/" and the encoded title. The first entry of
// capture_infos is the one that counts.
ServerAnswer Capture(const LQ::Request& request) {
    Json::Value body;
    Json::Reader().parse(request.body, body);
    const Json::Value& wish = body["capture_infos"][0];
    const std::wstring vid = FromUtf8(body["vid"].asString());
    const auto current = business::GetCurrentVideo();  // for a live, which has no vid
    // A request without a vid takes its title from the video that is playing; otherwise the vid
    // leads to the title.
    const std::wstring title = vid.empty() && current ? GetPictureTitle(current->title.Str(), current->chid.Str())
                                                      : FindLaunchedVideo(L"vid=" + vid).video.title;
    return {.body = ToUtf8(FormatText(LR"({"retcode":0,"images_url":["%s%ux%u/%u/%s"]})", std::string(kStills),
                                      wish["width"].asUInt(), wish["high"].asUInt(), wish["start_time"].asUInt(),
                                      base::UrlEncode(title.c_str()))),
            .delayMs = 200};
}

ServerAnswer DrawStill(const LQ::Request& request) {
    SIZE size;
    uint32_t ms = 0;
    // Reads what Capture wrote behind the prefix: "320x180/8000/" gives 320, 180 and 8000. Width
    // and height may have four digits at most; with a fifth, the character expected next does not
    // match, fewer than three values are read and the answer is 404.
    if (std::sscanf(request.url.c_str() + kStills.size(), "%4dx%4d/%u", &size.cx, &size.cy, &ms) != 3) return {.status = 404};
    // The title is whatever follows the last slash, so it has to remain the final part of the
    // address.
    const CString title = base::UrlDecode(FromUtf8(request.url.substr(request.url.rfind('/') + 1)).c_str());
    return {DrawPng(size, [&](cairo_t* context) {
        Standin::DrawTestPicture(context, size, {.title = title.Str(), .seconds = ms / 1000.0});
        // The letters scale with the still: at a height of 180 they are 12 pixels.
        const TextBlock text{.font = {.pixels = size.cy / 15.f, .weight = 500},
                             .text = SentenceAt(ms),
                             .width = size.cx,
                             .align = TextAlign::Center};
        // Slightly below the edge that the editor is told, so that a strip cut at that edge holds
        // the whole text's top: at a height of 180 the edge is at 153 and the text starts at
        // 157.5.
        const double top = size.cy * (kSubtitleRatio + 0.025);
        // The shadow goes first, two pixels right and down, so that the white text lies over it.
        DrawTextBlock(context, text, 0xC0000000, 2, top + 2);
        DrawTextBlock(context, text, 0xFFFFFFFF, 0, top);
    })};
}

// clang-format off
constexpr ElementLayout PageButton(const wchar_t* name, const wchar_t* text) {
    // Corners of 17 are half the height of 34, which makes the ends round.
    return {.kind = Kind::Button, .name = name, .size = {112, 34}, .margin = {8, 0, 8, 0}, .background = {.color = 0xFF45454F, .corners = {17, 17}},
            .text = text, .textColors = {kText, kAccent}, .font = {10.5}, .cursor = L"hand"};
}
// QuotePage finds the buttons by the names given here, so a name has to change in both places.
constexpr ElementLayout kPageLayout{.name = L"quotePage", .fillParent = true, .background = {.color = 0xFF303038}, .children = {
    {.kind = Kind::Static, .position = {24, 12}, .text = L"台词海报", .textColor = kText, .font = {12}},
    {.anchor = Anchor::TopCenter, .size = {540, 320}, .margin = {0, 60, 0, 0},
     .background = {.color = 0xFF35557A, .gradientTo = 0xFFD98A62, .corners = {6, 6}}, .children = {
        {.kind = Kind::Static, .anchor = Anchor::Center, .text = L"“群山之间，人很小，心很大”", .textColor = 0xFFFFFFFF, .font = {.points = 21, .shadow = true}},
    }},
    {.kind = Kind::StackPanel, .anchor = Anchor::BottomCenter, .margin = {0, 0, 0, 34}, .orientation = Orientation::Horizontal, .children = {
        PageButton(L"quoteDownload", L"保存海报"), PageButton(L"quoteMakeOwn", L"我也做一张"),
        PageButton(L"quotePlay", L"看这一集"), PageButton(L"quoteClose", L"关闭"),
    }},
}};
// clang-format on

struct QuotePage final : WebPage {
    QuotePage() : WebPage(kPageLayout) {}
    void OnOpen() override {
        const auto poster = base::UrlEncode(CoverUrl(L"群山之间，人很小，心很大", {1080, 640}).c_str());
        // The handler runs after OnOpen has returned, so it holds its own copy of the encoded
        // poster address.
        OnClick(L"quoteDownload", [=, this] {
            Standin::AnswerDialog({});  // nobody sees the system's dialog here, so the file goes where it proposes
            Call(L"DownloadDialogue", poster.GetString());
        });
        OnClick(L"quoteMakeOwn", [this] { Call(L"OpenDialogueDlg"); });
        // Plays the eleventh episode, so the list needs at least that many. The launch text is
        // encoded because it travels as an argument.
        OnClick(L"quotePlay", [this] { Call(L"PlayVid", base::UrlEncode(GetEpisodes()[10].launchText.c_str()).GetString()); });
        OnClick(L"quoteClose", [this] { Call(L"Close"); });
        // This is the one observer that the page registers, which is why OnFunction does not look
        // at the name it is called with.
        Call(L"AddObserver", L"onDialogueDownloadResult");
        WebPage::OnOpen();
    }
    // The result is the second argument, so the count is checked before it is read. It is compared
    // as plain text: anything but exactly this JSON leaves the button as it was.
    void OnFunction(const CString&, const std::vector<CString>& arguments) override {
        if (arguments.size() < 2 || arguments[1] != LR"({"result":1})") return;
        SetText(L"quoteDownload", L"已保存");
        // Puts back the text that the layout gave the button, two seconds after the success was
        // shown.
        After(2000, [this] { SetText(L"quoteDownload", L"保存海报"); });
    }
};

const AddToWorld world([] {
    Standin::SetDialogueSource(MakeLines);
    std::vector<std::wstring> photos;
    // Takes the covers of the first eight episodes, so there must be no fewer.
    for (size_t episode = 0; episode < 8; ++episode) photos.push_back(GetEpisodes()[episode].cover);
    Standin::SetPosterPhotos(photos);

    // The keys get their common prefix below. CaptureUrl has to equal the address that Capture is
    // served at, or the editor's requests would not reach it.
    for (const auto& [key, value] :
         std::map<std::wstring, const wchar_t*>{{L"CaptureUrl", L"https://capture.example/get_image"},
                                                {L"CaptureSignKey", L"0123456789abcdef0123456789abcdef"},
                                                {L"ShortLinkSignKey", L"ExampleSignKey00"},
                                                {L"WeiboShareHost", L"weibo.example"},
                                                {L"XJShareHost", L"xj.example"},
                                                {L"NestlyShareHost", L"nestly.example"},
                                                {L"DoubanShareHost", L"douban.example"}})
        Standin::SetAnswer(L"Delivered/Deployment/" + key, value);
    Standin::Serve("https://capture.example/get_image", Capture);
    Standin::Serve(std::string(kStills), DrawStill);
    // Both upload keys lead to the same address and the same answer, which arrives after 400 ms.
    for (const wchar_t* key : {L"URL_DIALOGUEPIC_SERVER", L"URL_DIALOGUEPIC_SERVER_POSTER"})
        AddServerKey(key, "https://uploads.example/quotes", [](const LQ::Request&) {
            return ServerAnswer{.body = R"({"ret":0,"result":{"access":["uploads.example/q/1.jpg"]}})", .delayMs = 400};
        });
    AddServerKey(L"URL_DIALOGUEPIC_SHARE", "https://quotes.example/share?");
    AddServerKey(L"URL_MAKE_SHORT", "https://s.example/make",
                 [](const LQ::Request&) { return ServerAnswer{R"({"retCode":0,"shortUrl":"https://s.example/5kQ2"})"}; });

    Standin::RegisterWebPage<QuotePage>(kQuotePage);
    // The host of kQuotePage; the two have to change together.
    AddToWhiteList(L"quotes.example");
});

// Picks the lines below the current one, which is the first.
void MakeJigsaw(Stage& stage, int lines) {
    // Leaves the editor open with the wanted lines picked and the button for the finished picture
    // ready to be clicked, which is where the quote-share scene goes on.
    stage.Play(kFirstEpisode);
    stage.Hover(stage.VideoPoint());
    if (!stage.IsAbsent(L"Btn_DialogueEdit"))
        stage.Click(L"Btn_DialogueEdit");
    else
        stage.Notify(L"OnOpenDialogueDlg");  // a narrow bar and a page bar have no such button
    stage.WaitFor(L"DialogueTextList");
    const RECT list = stage.RectOf(L"DialogueTextList"), row = stage.RectOf(L"DialogueTextFrameItem");
    for (int line = 1; line <= lines; ++line)
        stage.Click(POINT{stage.CenterOf(L"list_item_btn_Sel").x, list.top + line * Height(row) + Height(row) / 2});
    // The button must be both shown and enabled, since it can be on screen before it can be used.
    stage.WaitUntil("the screenshots", [&] { return stage.IsShown(L"Btn_generatePic") && stage.IsEnabled(L"Btn_generatePic"); });
}

const AddScenes scenes{
    {"quote-tip", "the bubble that shows a new user the quote button",
     [](Stage& stage) {
         // Goes before the episode starts, so that nothing kept in the file from earlier use bears
         // on the bubble.
         DeleteFileW(GetAppDataPath() + L"user.ini");
         stage.Play(kFirstEpisode);
         stage.WaitFor(L"DialogueRecommendTips");
     },
     Variants::Classic},
    {"quote-editor", "subtitle lines and their screenshots as a jigsaw", [](Stage& stage) { MakeJigsaw(stage, 4); }},
    {"quote-share", "the jigsaw, uploaded and ready to share",
     [](Stage& stage) {
         MakeJigsaw(stage, 3);
         stage.Click(L"Btn_generatePic");
         stage.WaitFor(L"Btn_ShareToChirpa");
         // The code to scan is waited for with the pointer resting on the share button.
         stage.Hover(L"Btn_ShareToChirpa");
         stage.WaitFor(L"QRCoode_pic");
     }},
    {"quote-page", "the web service's quote page in its window",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // Opens the page by the address under which QuotePage was registered above.
         stage.Notify(L"OnOpenDialogueWebBrowser", kQuotePage);
         stage.WaitFor(L"quotePage");
     }},
};

}  // namespace
