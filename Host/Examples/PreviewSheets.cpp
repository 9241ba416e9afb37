// The thumbnails of the progress tip: every episode has sheets of them, drawn from its own picture when they are fetched.
#include "Client/Corva/Corva.h"
#include "Client/Viduvade/TestPicture.h"
#include "Client/Viduvade/Videos.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

#include <cairo.h>

namespace {

// Describe hands this address out in the metadata and ServeSheet matches it as a prefix, so both
// depend on the same text, including its final slash.
constexpr const char* kServer = "https://previews.example/";
// A sheet is square, so the one count stands for its columns and its rows.
constexpr int kCellsInLine = 5, kJpegQuality = 85;

// The interval is the seconds from one cell to the next, and the cell is in pixels. With 25 cells,
// a coarse sheet covers 1500 seconds and a fine one 250.
struct SheetFormat {
    int id;
    const char* name;
    int interval;
    SIZE cell;
};
constexpr SheetFormat kFormats[] = {{40001, "coarse", 60, {89, 50}}, {40002, "fine", 10, {267, 150}}};

// Joins one JSON object per format, with a comma before those that follow another. The name given
// here comes back in the address, where ServeSheet looks for it.
std::wstring Describe(const std::wstring& vid) {
    std::wstring entries;
    for (const SheetFormat& format : kFormats) {
        entries += FormatText(LR"(%s{"fmt":%d,"fn":"%s","cd":%d,"c":%d,"r":%d,"w":%d,"h":%d,"url":"%s"})",
                              entries.empty() ? L"" : L",", format.id, format.name, format.interval, kCellsInLine, kCellsInLine,
                              format.cell.cx, format.cell.cy, kServer);
    }
    return FormatText(LR"({"lnk":"%s","pl2":[{"cnt":%d,"pd":[%s]}]})", vid, std::size(kFormats), entries);
}

// Sheets count from 1. Cell 7 of the second fine sheet shows second (1 * 25 + 7) * 10 = 320.
std::string DrawSheet(const std::wstring& title, const SheetFormat& format, int number) {
    constexpr int kCells = kCellsInLine * kCellsInLine;
    const auto [width, height] = format.cell;
    Picture sheet{width * kCellsInLine, height * kCellsInLine, {}};
    sheet.pixels.resize(sheet.width * sheet.height);
    for (int index = 0; index < kCells; ++index) {
        const Picture cell = Standin::MakeTestPicture(format.cell, {title, ((number - 1.0) * kCells + index) * format.interval});
        // The index in the sheet of the cell's upper left pixel. Cell 7 of a fine sheet lies in
        // row 1 and column 2, so its corner is 1 * 150 * 1335 + 2 * 267 = 200784. Rows are then
        // copied one at a time, because the sheet's lines are five cells wide.
        const int corner = index / kCellsInLine * height * sheet.width + index % kCellsInLine * width;
        for (int y = 0; y < height; ++y) std::copy_n(&cell.pixels[y * width], width, &sheet.pixels[corner + y * sheet.width]);
    }
    return EncodeJpeg(sheet, kJpegQuality);
}

// The address ends with VID.FORMAT.NUMBER.jpg/0
Standin::ServerAnswer ServeSheet(const LQ::Request& request) {
    for (const Episode& episode : GetEpisodes()) {
        for (const SheetFormat& format : kFormats) {
            // The dot at the end keeps a vid or a format name from matching a longer one that
            // begins alike. The sheet's number starts right behind it, and atoi stops reading at
            // ".jpg".
            const std::string start = kServer + ToUtf8(episode.vid) + '.' + format.name + '.';
            if (request.url.starts_with(start)) return {DrawSheet(episode.title, format, std::atoi(&request.url[start.size()]))};
        }
    }
    return {.status = 404};
}

const AddToWorld world([] {
    Standin::Serve(kServer, ServeSheet);
    for (const Episode& episode : GetEpisodes()) {
        // Takes the episode's record as it is known and changes just the preview data before
        // handing it back.
        Standin::VideoRecord video = FindLaunchedVideo(episode.launchText).video;
        video.info.previewPicInfo = Describe(episode.vid);
        Standin::AddVideo(std::move(video));
    }
});

void ProvideAdvertiser() {
    const CString file = GetAppDataPath() + L"advertiser.png";
    // The folder has to be there before the file can be written.
    base::CreateFileDirectory(file);
    base::WriteFileToString(
        file, DrawPng({168, 48}, [](cairo_t* context) {
            AddRoundRect(context, {0, 0, 168, 48}, 10, 10);
            cairo_set_source_rgb(context, 0.1, 0.5, 0.42);
            cairo_fill(context);
            DrawTextBlock(context, {.font = {.pixels = 28}, .text = L"高山泉水", .width = 168, .align = TextAlign::Center},
                          0xFFFFFFFF, 0, 3);
        }));
    Standin::SetAnswer(L"GetAdLogoPath", file);
    Standin::SetAnswer(L"Delivered/AD/showAdIcon", 1);
}

void HoverSlider(Stage& stage, const wchar_t* expected) {
    stage.Play(kFirstEpisode);
    stage.Hover(stage.VideoPoint());
    const RECT slider = stage.RectOf(L"NewPlayerProgressSliderBar");
    const LONG y = (slider.top + slider.bottom) / 2;
    // Two stops of the pointer on the slider's middle line: on a slider 500 wide they are 205 and
    // 210 from its left edge.
    for (const int percent : {41, 42}) stage.Hover(POINT{slider.left + Width(slider) * percent / 100, y});
    stage.WaitFor(expected);
}

const AddScenes scenes{
    {"progress-preview", "the moment under the pointer, below an advertiser's logo",
     [](Stage& stage) {
         ProvideAdvertiser();
         HoverSlider(stage, L"img_preview");
     }},
    {"progress-preview-failure", "the progress tip when its pictures cannot be had",
     [](Stage& stage) {
         // The metadata still promises sheets, but a request for one now gets 503. This is
         // arranged before HoverSlider starts the episode.
         Standin::Serve(kServer, [](const LQ::Request&) { return Standin::ServerAnswer{.status = 503}; });
         HoverSlider(stage, L"frm_load_pic_fail");
     }},
};

}  // namespace
