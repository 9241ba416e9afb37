/*
 * Draws the picture that is kept in the end: the composition on top, the banner below it, and on
 * the banner a QR code with an invitation to its right. The steps are joined by working files
 * named in the edition, not by objects in memory. So the composition must have been saved and
 * SaveQrCode must have succeeded before DrawSharePicture reads both back. BreakInvitation supplies
 * the text lines, measured with the same font that draws them.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePicture.h"

#include "Client/Scribo/Log.h"
#include "Client/Skia/Skia.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/QrEncoder.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"
#include "Windows/Files.h"

namespace Dialogue {
namespace {

// Places in the banner.
constexpr LONG kCodeMargin = 10, kCodeSide = 94, kTextLeft = 124, kTextTop = 20, kLineGap = 4;
constexpr ARGB kTextColor = 0xFF222222;
const FontSpec kFont{.face = L"微软雅黑", .pixels = 26, .weight = 700};

// Enlarged in whole steps first, so that all modules come out equally wide and still sharp.
void DrawCode(SkiaGraphics& graphics, const SkiaBitmap& code, const RECT& place) {
    // The division rounds down, so adding one makes the enlarged code wider than the place: a code
    // 33 pixels wide gets 94 / 33 + 1 = 3 steps and becomes 99. The last drawing thus only
    // shrinks. The width must not be zero; the caller has ruled out a null bitmap.
    const int steps = kCodeSide / code.GetWidth() + 1;
    SkiaBitmap enlarged(code.GetWidth() * steps, code.GetHeight() * steps);
    SkiaGraphics sharp(enlarged);
    sharp.SetResizeMethod(ResizeMethod::Sharp);
    sharp.DrawBitmap(code, code.GetRect(), enlarged.GetRect());
    graphics.DrawBitmap(enlarged, enlarged.GetRect(), ToRectF(place));
}

}  // namespace

bool SaveQrCode(const Edition& edition, const std::string& shortUrl) {
    QrEncoder encoder;
    const CString path = PrepareWorkingFile(edition.qrCodeFile);
    // The short link is coded with itself as a parameter: S becomes S&shortUrl=S. Nothing is
    // written when the encoding fails.
    const bool saved = encoder.EncodeData(shortUrl + "&shortUrl=" + shortUrl) && encoder.SaveBmp(path);
    LogInfo(saved ? L"Generate QRCode success" : L"Generate QRCode failed");
    return saved;
}

// Fills each line with as many characters as fit and breaks between any two, without regard to
// words.
std::vector<std::wstring> BreakInvitation(const Edition& edition, const CString& title, int pictureWidth) {
    std::wstring rest = L"邀你观看 《" + title.Str() + L"》";
    std::vector<std::wstring> lines;
    while (!rest.empty() && lines.size() < edition.mostInvitationLines) {
        const int room = pictureWidth - edition.widthBesideInvitation;
        size_t fit = 0;
        while (fit < rest.size() && MeasureText(kFont, rest.c_str(), static_cast<int>(fit + 1)).cx <= room) ++fit;
        // Not even one character fits, so rest would never get shorter and the loop would not end.
        if (fit == 0) return lines;
        lines.push_back(rest.substr(0, fit));
        rest.erase(0, fit);
    }
    // Some text is left over after the last allowed line, so that line's last character gives way
    // to the mark: "ABCD" becomes "ABC...》". This needs mostInvitationLines to be at least 1.
    if (!rest.empty()) lines.back().replace(lines.back().size() - 1, 1, L"...》");
    return lines;
}

Picture DrawSharePicture(const Edition& edition, const CString& title) {
    const SkiaBitmap composition(ReadWholeFile(GetWorkingFilePath(edition.pictureFile)));
    const SkiaBitmap banner(ReadWholeFile(base::GetExeFolder() + edition.bannerFile));
    const SkiaBitmap code(ReadWholeFile(GetWorkingFilePath(edition.qrCodeFile)));
    if (composition.IsNull() || banner.IsNull() || code.IsNull()) {
        LogError(L"{}.skia is empty", composition.IsNull() ? L"sourceFile" : banner.IsNull() ? L"bottomHeight" : L"skQRCodePic");
        return {};
    }
    // The composition's height is where the banner begins: 600 x 400 with a banner 100 high makes
    // a picture of 600 x 500. The banner is stretched to the composition's width.
    const auto [width, top] = composition.GetSize();
    const LONG height = top + banner.GetHeight();
    // Checked before the pixels are allocated, as the size comes from files.
    if (!IsBitmapSize(width, height)) return {};

    Picture picture{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height, 0xFFFFFFFF)};
    // The canvas draws straight into the picture's pixels, so there is no copying back, and the
    // vector must not be resized while the canvas is in use.
    SkiaBitmap canvas(picture.pixels.data(), width, height);
    SkiaGraphics graphics(canvas);
    graphics.DrawBitmap(composition, composition.GetRect(), composition.GetRect());
    graphics.DrawBitmap(banner, banner.GetRect(), ToRectF({0, top, width, height}));
    DrawCode(graphics, code, {kCodeMargin, top + kCodeMargin, kCodeMargin + kCodeSide, top + kCodeMargin + kCodeSide});
    LONG y = top + kTextTop;
    for (const std::wstring& line : BreakInvitation(edition, title, width)) {
        graphics.DrawString(line, {kTextLeft, static_cast<float>(y)}, kFont, kTextColor);
        // Moves on by the measured height of this line, so lines of different height do not
        // overlap.
        y += MeasureText(kFont, line.c_str(), static_cast<int>(line.size())).cy + kLineGap;
    }
    return picture;
}

}  // namespace Dialogue
