/*
 * Stacks screenshots into one white-backed picture 660 pixels wide: the height is worked out from
 * the tile size first, then each decoded screenshot is drawn at its own proportions below the one
 * before.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/JigsawPicture.h"

#include "Client/Skia/Skia.h"
#include "Windows/Files.h"

namespace Dialogue {
namespace {

constexpr LONG kWidth = 660;

SkiaBitmap DecodeScreenshot(const DialogueItemInfo& line) {
    if (const auto* remote = boost::any_cast<RemotePicture>(&line.picture))
        return SkiaBitmap(ReadWholeFile(std::get<1>(*remote).c_str()));
    const auto* buffer = boost::any_cast<CComPtr<IQKBuffer>>(&line.picture);
    return SkiaBitmap(buffer && *buffer ? (*buffer)->GetContent() : std::string_view());
}

}  // namespace

Picture ComposeJigsaw(std::span<const JigsawPiece> pieces, SIZE tileSize, double subtitleRatio) {
    const double bandShare = 1 - subtitleRatio;
    int64_t tilesHeight = 0;
    for (const JigsawPiece& piece : pieces)
        tilesHeight += piece.expanded ? tileSize.cy : static_cast<LONG>(bandShare * tileSize.cy);
    // With 320x180 tiles and a ratio of 0.75, one whole piece and one band make 180 + 45 = 225, so
    // the height is 225 * 660 / 320 = 464.
    const int64_t height = tilesHeight * kWidth / tileSize.cx;
    if (!IsBitmapSize(kWidth, height)) return {};

    Picture picture{kWidth, static_cast<int>(height), std::vector<uint32_t>(kWidth * height, 0xFFFFFFFF)};
    SkiaBitmap canvas(picture.pixels.data(), picture.width, picture.height);
    SkiaGraphics graphics(canvas);
    LONG y = 0;
    for (const JigsawPiece& piece : pieces) {
        const SkiaBitmap screenshot = DecodeScreenshot(*piece.line);
        // A piece that can't be decoded takes no room, so the later ones move up.
        if (screenshot.IsNull() || y >= height) continue;
        const auto [cx, cy] = screenshot.GetSize();
        const LONG top = piece.expanded ? 0 : static_cast<LONG>(cy * subtitleRatio);
        const LONG advance = piece.expanded ? cy * kWidth / cx : static_cast<LONG>(bandShare * cy * kWidth / cx);
        graphics.DrawBitmap(screenshot, ToRectF({0, top, cx, cy}), ToRectF({0, y, kWidth, y + advance}));
        y += advance;
    }
    if (y == 0) return {};
    return picture;
}

}  // namespace Dialogue
