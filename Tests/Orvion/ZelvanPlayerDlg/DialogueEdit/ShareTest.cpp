// From the generate button to the saved picture, and what the editor says to its services on the way.
#include "Client/Mercato/Mercato.h"
#include "Client/Skia/Skia.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Protocols.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePicture.h"
#include "Tests/HttpServer.h"
#include "Tests/Orvion/ZelvanPlayerDlg/DialogueEdit/QuoteTest.h"
#include "Tests/ReadQrCode.h"
#include "Windows/Shell.h"

namespace {

using namespace Dialogue;

TEST_F(QuoteTest, TheJigsawHoldsTheLinesInTheirOrder) {
    Open();
    Pick(7);
    Pick(3);
    Generate();

    const SkiaBitmap picture(ReadWholeFile(WorkingFile(L"DialogueSharedPhoto.jpg")));
    ASSERT_EQ(picture.GetSize(), (SIZE{660, 482}));
    const std::pair<int, ARGB> rows[] = {{25, BandColor(3)}, {200, kAboveBand}, {400, BandColor(5)}, {455, BandColor(7)}};
    for (const auto& [y, color] : rows) EXPECT_PRED2(IsNear, PixelOf(picture, 330, y), color) << y;
    EXPECT_EQ(ReadWholeFile(SavedFile(L"山 1_0分9秒_1.jpg")), ReadWholeFile(WorkingFile(L"DialogueSharedWithQRPhoto.jpg")));
    EXPECT_THAT(Standin::TakeRecords(L"AddUploadedPicture"), ElementsAre(L"1|p.test/1.jpg|c1|a0012|col|0"));
    EXPECT_THAT(Reports(), Contains(L"player|dialogue_photo|台词拼图tab|生成截图按钮|click|dialogue_photo"));

    // The result is only for looking, until the user edits again.
    EXPECT_TRUE(IsShown(L"LineTitleName"));
    Click(L"3");
    Pick(4);
    EXPECT_EQ(Tiles(), "3:43 5:288 7:43");
    Click(L"Btn_ReEdit");
    EXPECT_TRUE(IsShown(L"DialogueTabContainer"));
    Click(L"5");
    Pick(3);
    EXPECT_EQ(Tiles(), "5:43 7:43");
    Generate();
    EXPECT_EQ(SkiaBitmap(ReadWholeFile(SavedFile(L"山 1_0分15秒_2.jpg"))).GetSize(), (SIZE{660, 110 + 114}));
}

TEST_F(QuoteTest, NoPictureTakesTheNameOfAnEarlierOne) {
    Open();
    for (const wchar_t* counter : {L"", L"lost", L"2147483647", L"2147483647"}) {
        WritePrivateProfileStringW(L"DialogueScreenShot", L"CurrentPicId", counter, business::GetUserIniFilePath());
        Generate();
        Click(L"Btn_ReEdit");
    }
    for (const wchar_t* id : {L"1", L"2", L"2147483648", L"2147483649"})
        EXPECT_TRUE(base::CheckFileExist(SavedFile((std::wstring(L"山 1_0分15秒_") + id + L".jpg").c_str()))) << ToUtf8(id);
}

TEST_F(QuoteTest, TheShareBarOffersThePicture) {
    for (const std::wstring service : {L"Weibo", L"XJ", L"Nestly", L"Douban"})
        Standin::SetAnswer(L"Delivered/Deployment/" + service + L"ShareHost", service + L".test");
    m_upload.body = R"({"ret":0,"result":{"access":["p.test/1.jpg&url=\" b"]}})";
    Open();
    Generate();
    Hover(L"Btn_ShareToChirpa");
    Standin::ComposeDesktop();
    Click(L"Btn_ReEdit");  // the second code takes the first one's file
    m_short.body = R"({"retCode":0,"shortUrl":"https://s.test/Cd4"})";
    Generate();
    const std::wstring file = SavedFile(L"山 1_0分15秒_2.jpg").Str();
    Click(L"Btn_savepic");
    EXPECT_TRUE(IsShown(L"save_path_text"));
    EXPECT_EQ(TextOf(L"save_path_text"), file);
    Hover(L"Btn_ShareToChirpa");
    EXPECT_FALSE(IsShown(L"save_path_text"));
    const RECT bubble = RectOf(L"chirpaQRCodeFrm");
    const auto& screen = Standin::ComposeDesktop();
    EXPECT_EQ(ReadQrCode(112, [&](int x, int y) { return (screen.At(bubble.left + 8 + x, bubble.top + 1 + y) & 0xFF) < 128; }),
              "https://s.test/Cd4&shortUrl=https://s.test/Cd4");

    Reports();
    for (const wchar_t* button : {L"Btn_ShareToWeibo", L"Btn_ShareToXJ", L"Btn_ShareToNestly", L"Btn_ShareToDouban"})
        Click(button);
    const auto encoded = [](const wchar_t* text) { return base::UrlEncode(text).Str(); };
    const std::wstring title = encoded(L"《山 1》中最精彩的台词"), text = encoded(L"快来看看我用Zelvan客户端制作的台词拼图吧");
    const std::wstring picture = encoded(L"http://p.test/1.jpg&url=\" b");
    const std::wstring page = encoded(
                                  L"https://q.test/share?vid=a0012&time=15&ptag=pc&title=%E5%B1%B1%201&picurl=http://p.test/1.jpg"
                                  L"&url=\" b&shortUrl=https://s.test/Cd4") +
                              L'|';
    EXPECT_THAT(Standin::TakeShellWishes(),
                ElementsAre(L"select|" + file + L'|',
                            L"open|https://Weibo.test/share/share.php?title=" + title +
                                L"&pic=http://p.test/1.jpg%26url=%22%20b&url=" + page,
                            L"open|https://XJ.test/widget/sharexj/index.html?site=Zelvan&style=203&title=" + title +
                                L"&summary=" + text + L"&pics=" + picture + L"&url=" + page,
                            L"open|https://Nestly.test/cgi-bin/nlshare/cgi_nlshare_onekey?desc=" + text + L"&title=" + title +
                                L"&summary=" + text + L"&pics=" + picture + L"&url=" + page,
                            L"open|http://Douban.test/!service/share?name=" + title + L"&starid=0&aid=0&style=11&text=" + text +
                                L"&image=" + picture + L"&href=" + page));
    EXPECT_EQ(Reports(), Texts(4, L"player|dialogue_photo|台词拼图tab|点击分享按钮|click|dialogue_photo"));
}

TEST_F(QuoteTest, GeneratingWaitsForTheLogin) {
    Standin::LogOut();
    Open();
    EXPECT_TRUE(IsShown(L"loginTips"));
    Generate();
    EXPECT_THAT(Standin::TakeRecords(L"OpenZelvan"), ElementsAre(L"zelvan://sso/login=1&parent=DialogueWnd"));
    EXPECT_THAT(m_uploads, IsEmpty());
    m_upload.delayMs = 1000;
    for (int login = 0; login < 2; ++login) {
        Standin::LogOut();
        Standin::LogIn({.vuid = L"7"});
        Advance(200);
        EXPECT_TRUE(IsShown(L"generatingFrm"));
    }
    Advance(1000);
    EXPECT_EQ(m_uploads.size(), 1);
    EXPECT_TRUE(IsShown(L"sharedFrm"));
}

TEST_F(QuoteTest, EachStepThatFailsTellsTheUserAndUnlocksTheEditor) {
    // A folder in a file's place is a disk that takes nothing.
    const auto block = [](const CString& file) {
        return [file] {
            DeleteFileW(file);
            base::CreateAllDirectory(file);
        };
    };
    const struct {
        const char* name;
        std::function<void()> harm;
        size_t uploads = 1;
    } cases[] = {
        {"no screenshot", [] { base::DeleteDirectory(GetAppDataPath() + L"Pictures"); }, 0},
        {"older picture stays", [] { base::CreateAllDirectory(WorkingFile(L"DialogueSharedPhoto.jpg.part\\x")); }, 0},
        {"no upload address", [] { Standin::SetAnswer(L"ServerUrl/URL_DIALOGUEPIC_SERVER", L""); }, 0},
        {"upload refused", [&] { m_upload.status = 403; }},
        {"upload never answered", [&] { m_upload.delayMs = 1'000'000; }},
        {"upload reply", [&] { m_upload.body = R"({"ret":0,"result":{"access":[{}]}})"; }},
        {"no key", [] { Standin::SetAnswer(L"Delivered/Deployment/ShortLinkSignKey", L""); }},
        {"short link unreachable", [&] { m_short.status = 0; }},
        {"short link reply", [&] { m_short.body = "{}"; }},
        {"link too long for a code", [&] { m_short.body = R"({"retCode":0,"shortUrl":")" + std::string(3000, 'x') + "\"}"; }},
        {"no banner", [] { Standin::SetProgramPath(L"C:\\nowhere\\client.exe"); }},
        {"share picture", block(WorkingFile(L"DialogueSharedWithQRPhoto.jpg"))},
        {"copy", [] { base::DeleteDirectory(SavedFile(L"")), ReplaceWholeFile(GetAppDataPath() + L"DialogueScreenShot", "x"); }},
    };
    const auto upload = m_upload, shortLink = m_short;
    const CString program = base::GetExeFolder() + L"Tests";
    for (const auto& [name, harm, uploads] : cases) {
        SCOPED_TRACE(name);
        Open();
        Generate();
        ASSERT_TRUE(IsShown(L"sharedFrm"));
        Click(L"Btn_ReEdit");
        m_uploads.clear();

        harm();
        Generate();
        if (m_upload.delayMs > 1000) Advance(30'000);
        EXPECT_EQ(m_uploads.size(), uploads);
        EXPECT_TRUE(IsShown(L"PicLoadErrTipFrm"));
        EXPECT_EQ(TextOf(L"PicLoadErrTipErrorMessage"), L"生成截图失败，请检查您的网络连接");
        EXPECT_TRUE(IsShown(L"generateFrm") && IsShown(L"DialogueTabContainer") && IsEnabled(L"DialogueFrame"));
        Click(L"5");
        EXPECT_EQ(Tiles(), "5:43");

        Click(L"Btn_Close");
        m_upload = upload, m_short = shortLink;
        base::DeleteDirectory(WorkingFile(L""));
        Standin::SetAnswer(L"ServerUrl/URL_DIALOGUEPIC_SERVER", L"https://q.test/jigsaw");
        Standin::SetAnswer(L"Delivered/Deployment/ShortLinkSignKey", L"key");
        Standin::SetProgramPath(program);
    }
}

TEST_F(QuoteTest, AReplyForAnEarlierOpeningIsDropped) {
    for (Standin::ServerAnswer* slow : {&m_upload, &m_short}) {
        slow->delayMs = 5000;
        Open();
        Generate();
        EXPECT_TRUE(IsShown(L"generatingFrm"));
        Click(L"Btn_Close");
        Open();
        Advance(5000);
        EXPECT_TRUE(IsShown(L"generateFrm"));
        EXPECT_FALSE(base::IsDirectoryExist(SavedFile(L"")));
        Click(L"Btn_Close");
        slow->delayMs = 40;
    }
}

TEST_F(QuoteTest, TalksToRealServers) {
    HttpServer server;
    std::mutex lock;
    std::map<std::string, httplib::Request> requests;
    const auto answer = [&](const std::string& path, const std::string& reply) {
        server.Post(path, [&, reply](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard guard(lock);
            requests[request.path] = request;
            response.set_content(reply, "text/plain");
        });
    };
    // The server would take a form apart; under another name of its header it hands over the bytes.
    server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response&) {
        auto& headers = const_cast<httplib::Headers&>(request.headers);
        headers.emplace("Sent-Type", request.get_header_value("Content-Type"));
        headers.erase("Content-Type");
        return httplib::Server::HandlerResponse::Unhandled;
    });
    answer("/get_image", R"({"retcode":0,"images_url":[")" + server.Url("/still") + R"("]})");
    answer("/upload", R"(callback({"ret":0,"result":{"access":["https://p.test/1.jpg"]}});)");
    answer("/short", R"(reply={"retCode":0,"shortUrl":"https://s.test/Ab3"})");
    server.Get("/still", [still = Screenshot(3)](const httplib::Request&, httplib::Response& response) {
        response.set_content(still, "image/png");
    });
    Standin::SetAnswer(L"Delivered/Deployment/CaptureUrl", server.Url("/get_image"));
    Standin::SetAnswer(L"ServerUrl/URL_DIALOGUEPIC_SERVER", server.Url("/upload"));
    Standin::SetAnswer(L"ServerUrl/URL_MAKE_SHORT", server.Url("/short"));
    Standin::SetAnswer(L"XJ_GetProtocolVersion", L"11.5");
    m_uncaptured = {3};
    Open();

    Standin::SetUnixTimeMs(1'700'000'000'999);
    Pick(3);
    ASSERT_TRUE(Standin::PumpUntil([&] { return IsEnabled(L"Btn_generatePic"); }));
    Click(L"Btn_generatePic");
    ASSERT_TRUE(Standin::PumpUntil([&] { return IsShown(L"sharedFrm"); }));

    const std::lock_guard guard(lock);
    EXPECT_EQ(
        requests["/get_image"].body,
        R"({"appver":"11.5","capture_infos":[{"code":0,"end_time":11500,"high":576,"start_time":9000,"width":1024}],"code":0,)"
        R"("eckey":"AAAAAYReIk3ElfVrI3JLT2wZ8ddvdm6ECT2Lvt7te5L0rVgNZVPxAA","guid":"6F1C0B5E2A9D4C37B8E04D5A7193F2C6",)"
        R"("platform":10204,"timestamp":1700000000,"vid":"a0012"})");
    EXPECT_EQ(requests["/upload"].get_header_value("Sent-Type"),
              "multipart/form-data; boundary=----DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c");
    EXPECT_TRUE(
        requests["/upload"].body ==
        "------DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c\r\nContent-Disposition: form-data; name=\"file\"; filename=\"test.png\"\r\n"
        "Content-Type: image/png\r\n\r\n" +
            ReadWholeFile(WorkingFile(L"DialogueSharedPhoto.jpg")) + "\r\n------DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c--");
    EXPECT_EQ(requests["/short"].body,
              R"({"appid":89,"isExpire":1,"longUrl":"https://q.test/share?vid=a0012&time=9&ptag=pc&title=%E5%B1%B1%201&)"
              R"(picurl=https://p.test/1.jpg","passwdSign":"b5cc87a0188192642d3e5f4256f1b827","uiExpireTime":31536000,)"
              R"("uiSeq":12,"uiUnixTime":1700000000})");
    EXPECT_EQ(requests["/short"].get_header_value("Sent-Type"), "application/x-www-form-urlencoded");
    EXPECT_EQ(requests["/short"].get_header_value("Accept-Encoding"), "gzip,deflate,sdch");
    for (const char* path : {"/upload", "/short"}) EXPECT_EQ(requests[path].get_header_value("Cookie"), "vuid=7");

    const SkiaBitmap saved(ReadWholeFile(SavedFile(L"山 1_0分9秒_1.jpg")));
    ASSERT_FALSE(saved.IsNull());
    EXPECT_EQ(ReadQrCode(114, [&](int x, int y) { return (PixelOf(saved, x, saved.GetHeight() - 114 + y) >> 8 & 0xFF) < 128; }),
              "https://s.test/Ab3&shortUrl=https://s.test/Ab3");
}

TEST_F(QuoteTest, ClosingLeavesRunningCapturesBehind) {
    HttpServer server;
    std::atomic<int> asked = 0;
    server.Post("/get_image", [&](const httplib::Request&, httplib::Response& response) {
        ++asked;
        response.set_content(R"({"retcode":0,"images_url":["https://q.test/still/1"]})", "text/plain");
    });
    Standin::SetAnswer(L"Delivered/Deployment/CaptureUrl", server.Url("/get_image"));
    m_uncaptured = {6, 7, 8, 9};
    for (const bool endsPlayer : {false, true}) {
        asked = 0;
        Open();
        EXPECT_EQ(Tiles(), "5:288");
        for (const int line : m_uncaptured) Pick(line);
        ASSERT_TRUE(Standin::PumpUntil([&] { return asked > 0; }));
        endsPlayer ? Recreate() : Click(L"Btn_Close");
        Advance(100);
    }
}

TEST(QuoteProtocolTest, RepliesOfAnyOtherShapeGiveNothing) {
    const std::pair<std::string (*)(std::string_view), std::vector<const char*>> cases[] = {
        {ReadCaptureReply,
         {R"({"retcode":"0","images_url":["a"]})", R"({"retcode":0.0,"images_url":["a"]})", R"({"images_url":["a"]})",
          R"({"retcode":0,"images_url":["a","b"]})", R"({"retcode":0,"images_url":[1]})", R"({"retcode":0,"images_url":"a"})"}},
        {ReadUploadReply,
         {R"({"ret":"0","result":{"access":["a"]}})", R"({"ret":18446744073709551615,"result":{"access":["a"]}})",
          R"({"ret":0,"result":[]})", R"({"ret":0,"result":{"access":"a"}})", R"({"ret":0,"result":{"access":["a","b"]}})",
          R"({"ret":0,"result":{"access":[[]]}})", R"({"ret":0,"result":{"access":[null]}})",
          R"({"ret":0,"result":{"access":[false]}})"}},
        {ReadShortLinkReply, {R"({"retCode":1,"shortUrl":"a"})", R"({"shortUrl":"a"})", R"({"retCode":0,"shortUrl":5})"}},
    };
    for (const auto& [read, replies] : cases) {
        for (const char* reply : replies) EXPECT_EQ(read(reply), "") << reply;
        for (const char* reply : {"", "[]", "7", "{", "<html>"}) EXPECT_EQ(read(reply), "") << reply;
    }
}

TEST_F(DesktopTest, AnyTitleGivesAFileNameThatTheDiskTakes) {
    EXPECT_EQ(MakeSavedName(L"../a\\b: c?", 3661, 42), L"_._a_b_ c__1时1分1秒_42");
    const CString path = GetSavedPicturePath(MakeSavedName(std::wstring(300, L'\U00020000'), 0xFFFFFFFF / 1000, 0xFFFFFFFF));
    base::CreateFileDirectory(path);
    EXPECT_TRUE(ReplaceWholeFile(path, "x"));
}

TEST_F(DesktopTest, AnInvitationThatIsTooLongIsCut) {
    EXPECT_THAT(BreakInvitation(kJigsaw, L"山", 660), ElementsAre(L"邀你观看 《山》"));
    const std::wstring title(300, L'山');
    EXPECT_THAT(BreakInvitation(kJigsaw, title, 660),
                ElementsAre(L"邀你观看 《" + title.substr(0, 15), title.substr(0, 19) + L"...》"));
    EXPECT_THAT(BreakInvitation(kPoster, title, 660), ElementsAre(L"邀你观看 《" + title.substr(0, 14) + L"...》"));
}

}  // namespace
