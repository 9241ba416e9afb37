// A playing video with thirty subtitle lines, three seconds apart, and the editor's services, whose answers a test may change.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Larder/Dialogue.h"
#include "Client/Skia/Skia.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/World.h"
#include "Tests/PlayerTest.h"
#include "Windows/Files.h"

#include <cairo.h>
#include <gmock/gmock.h>

class QuoteTest : public PlayerTest {
protected:
    using Texts = std::vector<std::wstring>;
    static constexpr const wchar_t* kVideo = L"zelvan://sso/cid=c1&vid=a0012";
    static constexpr ARGB kAboveBand = 0xFF2040C0;

    // Each line's screenshot has a subtitle band of its own colour.
    static ARGB BandColor(int line) { return 0xFF00A000 | line * 8 << 16; }
    static std::string Screenshot(int line, SIZE size = {256, 144}) {
        return DrawPng(size, [=](cairo_t* context) {
            SetSourceColor(context, BandColor(line));
            cairo_paint(context);
            SetSourceColor(context, kAboveBand);
            cairo_rectangle(context, 0, 0, size.cx, size.cy * 0.8);
            cairo_fill(context);
        });
    }
    static bool IsNear(ARGB a, ARGB b) {  // after JPEG
        return std::ranges::all_of(std::array{0, 8, 16},
                                   [=](int shift) { return std::abs(int(a >> shift & 0xFF) - int(b >> shift & 0xFF)) < 4; });
    }

    QuoteTest() {
        Standin::LogIn({.vuid = L"7"});
        Standin::AddVideo({.vid = L"a0012", .cid = L"c1", .title = L"山 1", .size = {320, 180}, .info = {.columnId = L"col"}});
        Standin::SetDialogueSource([this](const std::wstring&, int) { return MakeLines(); });
        Standin::SetAnswer(L"Delivered/Deployment/CaptureUrl", L"https://q.test/get_image");
        Standin::SetAnswer(L"Delivered/Deployment/CaptureSignKey", L"00112233445566778899aabbccddeeff");
        Standin::SetAnswer(L"Delivered/Deployment/ShortLinkSignKey", L"ShortKey12345678");
        Standin::Serve("https://q.test/get_image", [this](const LQ::Request&) { return m_capture; });
        Standin::Serve("https://q.test/still/", [this](const LQ::Request& request) {
            const int line = std::stoi(request.url.substr(request.url.rfind('/') + 1));
            return m_badStills.contains(line) ? m_badStills[line] : Standin::ServerAnswer{Screenshot(line)};
        });
        for (const auto& [key, path] :
             {std::pair{L"URL_DIALOGUEPIC_SERVER", "jigsaw"}, {L"URL_DIALOGUEPIC_SERVER_POSTER", "poster"}})
            AddServerKey(key, std::string("https://q.test/") + path, [this](const LQ::Request& request) {
                m_uploads.push_back(request);
                return m_upload;
            });
        AddServerKey(L"URL_DIALOGUEPIC_SHARE", "https://q.test/share?");
        AddServerKey(L"URL_MAKE_SHORT", "https://q.test/short", [this](const LQ::Request&) { return m_short; });
    }

    std::shared_ptr<Dialogue::DialogueInfoData> MakeLines() const {
        using namespace Dialogue;
        const auto lines = std::make_shared<std::vector<Line>>();
        for (uint32_t line = 0; line < 30; ++line) {
            const RemotePicture picture{m_uncaptured.contains(line) ? L"" : FormatText(L"https://q.test/still/%u", line), L""};
            lines->push_back(std::make_shared<DialogueItemInfo>(DialogueItemInfo{.number = static_cast<int>(line),
                                                                                 .text = FormatText(L"台词%u", line),
                                                                                 .startTime = line * 3000,
                                                                                 .endTime = line * 3000 + 2500,
                                                                                 .picture = picture,
                                                                                 .pictureKind = PictureKind::Remote}));
        }
        const auto data = std::make_shared<DialogueInfoData>(DialogueInfoData{0.85, lines, m_current});
        if (m_changeLines) m_changeLines(*data);
        return data;
    }

    void Open() {
        if (!IsPlaying()) Play(kVideo);
        Advance(1000);  // so that it is no double click
        Click(L"Btn_DialogueEdit");
        Advance(200);
    }
    // Scrolls the line into view and clicks its mark or its text.
    void Pick(int line, Name button = L"list_item_btn_Sel") {
        const auto list = Find<IYWListView>(L"DialogueTextList");
        ASSERT_TRUE(list);
        list->EnsureItemVisible(line, 0);
        int offset = 0;
        list->GetScrollOffset(&offset);
        Click(POINT{RectOf(button).left + 5, RectOf(L"DialogueTextList").top + line * 50 - offset + 25});
    }
    // "line:height" from the top down.
    std::string Tiles() {
        std::string tiles;
        CComPtr<IYWElement> tile;
        for (int index = 0; Find(L"DialoguePicFrm")->GetChildAt(index, &tile) == S_OK; ++index) {
            CComBSTR name;
            SIZE size;
            tile->GetName(&name);
            tile->GetSize(&size);
            tiles += ToUtf8(FormatText(L"%s%s:%d", index ? L" " : L"", name, size.cy));
        }
        return tiles;
    }
    void Generate(Target button = L"Btn_generatePic") {
        Advance(600);
        Click(button);
        Advance(200);
    }

    static CString WorkingFile(const wchar_t* name) { return GetAppDataPath() + L"Image\\" + name; }
    static CString SavedFile(const wchar_t* name) { return GetAppDataPath() + L"DialogueScreenShot\\" + name; }
    static ARGB PixelOf(const SkiaBitmap& picture, int x, int y) { return picture.GetPixels()[y * picture.GetWidth() + x]; }
    static Texts Reports() { return Standin::TakeRecords(L"ReportClickExposure"); }

    uint32_t m_current = 5;
    std::set<uint32_t> m_uncaptured;
    std::function<void(Dialogue::DialogueInfoData&)> m_changeLines;
    std::map<int, Standin::ServerAnswer> m_badStills;
    Standin::ServerAnswer m_capture{R"({"retcode":0,"images_url":["https://q.test/still/1"]})"};
    Standin::ServerAnswer m_upload{R"({"ret":0,"result":{"access":["p.test/1.jpg"]}})"};
    Standin::ServerAnswer m_short{R"({"retCode":0,"shortUrl":"https://s.test/Ab3"})"};
    std::vector<LQ::Request> m_uploads;
};

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
