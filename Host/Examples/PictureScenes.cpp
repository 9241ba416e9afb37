// The picture controls side by side, in a window of the client's own.
#include "Client/Corva/Corva.h"
#include "Client/YW/Colors.h"
#include "Client/YW/Framework.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Controls/Images/PresentImage.h"
#include "Windows/Files.h"

#include <cairo.h>

#include <filesystem>
#include <fstream>
#include <numbers>

namespace {

// Draws test cards, saves them as PNG files and shows them through the client's picture controls
// in one popup window. ShowGallery creates the Gallery, which hands out places from left to right,
// and three functions fill it from top to bottom, calling EndRow between rows. The width of 1241
// holds ten plates of 112 with eleven gaps of 11. The two scenes differ in one answer, which is
// set before any control exists.
constexpr ElementLayout kWindow{
    .kind = Kind::Popup, .name = L"Gallery", .size = {1241, 630}, .background = {.color = 0xFF1B1B20}};
constexpr ElementLayout kCaption{.kind = Kind::Static, .textColor = 0xFFB0B0B8};
constexpr ElementLayout kPlate{.background = {.color = 0xFF3A3A44}};
constexpr ElementLayout kQuietZone{.padding = {16, 16, 16, 16}, .background = {.color = 0xFFFFFFFF}};

// A rim and a disc show what is cut off and what is squeezed.
std::string DrawTestCard(SIZE size) {
    return DrawPng(size, [=](cairo_t* context) {
        // Disc and rim are measured by the shorter side, so they keep their proportions on wide
        // and tall cards alike.
        const auto width = static_cast<float>(size.cx), height = static_cast<float>(size.cy), side = std::min(width, height);
        SetSourceGradient(context, {.x1 = width, .y1 = height, .colors = {0xFF2B5CDE, 0xFF1FB58F, 0xFFF6C945}});
        cairo_paint(context);
        SetSourceColor(context, 0xFFFFFFFF);
        cairo_arc(context, width / 2, height / 2, side / 7, 0, 2 * std::numbers::pi);
        cairo_fill(context);
        SetSourceColor(context, kAccent);
        cairo_set_line_width(context, side / 6);
        // The stroke is centred on the card's edge, so its outer half is lost. At 480 by 200 the
        // line is about 33 wide and about 17 of it can be seen.
        cairo_rectangle(context, 0, 0, width, height);
        cairo_stroke(context);
    });
}

std::wstring WriteTestCard(SIZE size) {
    // The size is part of the name, so cards of different sizes don't overwrite each other, and
    // asking for the same size again writes the same file.
    const std::wstring path = FormatText(L"%scard-%dx%d.png", GetAppDataPath(), size.cx, size.cy);
    std::filesystem::create_directories(NativePath(GetAppDataPath()));
    // The stream is a temporary that closes at the end of this statement, so the file is complete
    // before its path is returned. Binary mode keeps the PNG bytes unchanged.
    std::ofstream(NativePath(path.c_str()), std::ios::binary) << DrawTestCard(size);
    return path;
}

// Holds the window and the place of the next plate. Within a row only m_next.x moves, while
// m_bottom remembers the lowest plate so that rows of mixed heights don't overlap.
class Gallery {
public:
    explicit Gallery(HWND owner) : m_window(Build(kWindow, nullptr)) {
        m_window->Create(Util::YW::WindowFromHandle(owner), nullptr);
        m_window->SetPosition(20, 10);
        m_window->Show(SW_SHOW);
    }

    // To the right of the last one, with its caption below it.
    template <class Interface>
    CComPtr<Interface> Add(const wchar_t* caption, SIZE size, const ElementLayout& plateLayout = kPlate) {
        // Plate and caption are both children of the window, so the caption can stand below the
        // plate; the control goes into the plate and fills it.
        const auto plate = Build(plateLayout, m_window), text = Build(kCaption, m_window);
        plate->SetPosition(m_next.x, m_next.y);
        plate->SetSize(size.cx, size.cy);
        text->SetPosition(m_next.x, m_next.y + size.cy + 2);
        QueryFor<IYWStatic>(text)->SetText(caption);
        m_next.x += size.cx + kGap;
        m_bottom = std::max(m_bottom, m_next.y + size.cy);

        const auto control = Util::YW::Make<Interface>(Interface::ClassId);
        // The caption also serves as the name by which a scene finds the control, as ShowGallery
        // does with the QR code.
        control->SetName(caption);
        control->SetFillParent(TRUE);
        control->Create(plate, nullptr);
        return control;
    }
    // The 24 leaves room for the captions, which start 2 below their plates. A first row of height
    // 72 ends at 11 + 72 = 83, so the next one starts at 107.
    void EndRow() { m_next = {kGap, m_bottom + 24}; }

private:
    static constexpr LONG kGap = 11;

    static CComPtr<IYWElement> Build(const ElementLayout& layout, IYWElement* parent) {
        zv_meta::yw::UIElement builder(layout);
        builder.Build(parent);
        // The returned pointer holds its own reference, so the element stays alive when the
        // builder goes out of scope.
        return builder.GetRoot();
    }

    const CComPtr<IYWElement> m_window;
    POINT m_next{kGap, kGap};
    LONG m_bottom = 0;
};

void AddModesAndShapes(Gallery& gallery, const std::wstring& file) {
    const auto add = [&](const wchar_t* caption) {
        const auto image = gallery.Add<IZVImageStatic>(caption, {112, 72});
        image->SetDecodeToElementSize(FALSE);
        image->SetUrl(file.c_str());
        return image;
    };
    // The captions stand in the order of the mode values 1 to 6, so moving one would label the
    // wrong mode.
    LONG mode = 1;
    for (const wchar_t* caption : {L"cover", L"stretch", L"bottom left", L"fit height", L"contain", L"fit width"})
        add(caption)->SetScaleMode(ScaleMode{mode++});
    add(L"round")->SetCornerRadius(16, 16);
    const auto radii = add(L"four radii");
    radii->SetUseCornerRadii(TRUE);
    radii->SetTopLeftRadius(36, 36);
    radii->SetTopRightRadius(8, 8);
    radii->SetBottomRightRadius(48, 24);
    add(L"cut")->SetCutCorner(30, 20);
    const auto both = add(L"cut and round");
    both->SetCutCorner(30, 20);
    both->SetCornerRadius(16, 16);
    gallery.EndRow();
}

void AddEffects(Gallery& gallery, const std::wstring& wide, const std::wstring& tall) {
    gallery.Add<IZVImageStatic>(L"QR code", {170, 170}, kQuietZone)->SetUrl(L"qrcode://url=https%3A%2F%2Fv.example%2Fx%2Fcover");
    const auto backdrop = gallery.Add<IZVImageStatic>(L"backdrop (Direct2D)", {260, 170});
    backdrop->SetDecodeToElementSize(FALSE);
    // The card of 200 by 400 is scaled by 170 / 400 to 85 by 170 here. That leaves 87.5 on either
    // side of it in the 260 wide plate, where the backdrop can be seen.
    backdrop->SetScaleMode(ScaleMode::Contain);
    backdrop->SetBlurBackdrop(TRUE);
    backdrop->SetCornerRadius(12, 12);
    backdrop->SetUrl(tall.c_str());
    const auto faded = gallery.Add<IZVImageStatic>(L"faded edges (Direct2D)", {485, 170});
    faded->SetDecodeToElementSize(FALSE);
    faded->SetEdgeFade(1);
    faded->SetUrl(WriteTestCard({480, 300}).c_str());
    const auto blurred = gallery.Add<IZVBlurImageStatic>(L"blurred and darkened", {270, 170});
    blurred->SetBlurSize(400, 170);
    blurred->SetBlurSigma(10, 10);
    blurred->SetUrl(wide.c_str());
    gallery.EndRow();
}

void AddPortraitsAndFrames(Gallery& gallery) {
    const auto round = gallery.Add<IZVEllipseImageStatic>(L"ellipse", {110, 110});
    const std::wstring square = WriteTestCard({200, 200});
    round->SetImageSize(110, 110);
    round->SetUrl(square.c_str());
    // Both controls get the same default picture. The second address has to yield no picture, or
    // the default would not be what is seen.
    for (const auto& [caption, address] :
         {std::pair{L"from an address", CoverUrl(L"山海")}, {L"its default", L"https://pictures.example/none"}}) {
        const auto download = gallery.Add<IYWUrlImageStatic>(caption, {140, 110});
        download->SetDefaultImage(square.c_str());
        download->SetUrl(address.c_str());
    }

    const auto present = [&](const wchar_t* caption, SIZE size) {
        const auto control = gallery.Add<IZVPresentImageStatic>(caption, {188, 110});
        // The bitmap is a temporary, so its pixels are valid only until this statement ends. The
        // control is asked for a second interface here, since the one it was made with is used for
        // the settings.
        QueryFor<IZVVideoPresent>(control)->PresentBits(SkiaBitmap(DrawTestCard(size)).GetPixels(), size.cx, size.cy);
        return control;
    };
    present(L"frames", {480, 200});
    present(L"frames on black", {480, 200})->SetFillMode(PresentFillMode::FitOnBlack);
    const auto rounded = present(L"round frames (Direct2D)", {480, 200});
    rounded->SetDrawMode(PresentDrawMode::RoundedCorners);
    rounded->SetTopLeftRadius(24, 24);
    rounded->SetBottomRightRadius(24, 24);
    const auto upright = present(L"upright frames", {180, 320});
    upright->SetVerticalMode(TRUE);
    // The size given is that of the frame presented above; the two must be changed together.
    upright->SetVideoSize(180, 320);
}

void ShowGallery(Stage& stage) {
    Standin::SetAnswer(L"pc_card_vertical_video_blur_background", true);
    HWND player{};
    stage.Model().GetHwnd(&player);
    // The gallery is a local that holds the window, so the wait below has to stay in this
    // function.
    Gallery gallery(player);
    const std::wstring wide = WriteTestCard({480, 200}), tall = WriteTestCard({200, 400});
    // Against plates of 112 by 72, the first card is wider in shape, the second is upright, and
    // the third of 12 by 12 has to be enlarged. Each fills one row.
    for (const std::wstring& file : {wide, tall, WriteTestCard({12, 12})}) AddModesAndShapes(gallery, file);
    AddEffects(gallery, wide, tall);
    AddPortraitsAndFrames(gallery);
    stage.WaitUntil("the QR code", [&] {
        const RECT code = stage.RectOf(L"QR code");
        // A QR code has a black square in its top left corner, so a black pixel there tells that
        // it has been drawn. The white padding lies outside the control's rectangle and doesn't
        // disturb the test.
        return stage.PixelAt({code.left, code.top}) == 0xFF000000;
    });
}

const AddScenes scenes{
    {"pictures", "the picture controls, drawing through textures", ShowGallery, Variants::Classic},
    {"pictures-direct2d", "the picture controls, drawing with Direct2D",
     [](Stage& stage) {
         // This must come before ShowGallery, which creates the controls and presents their frames
         // at once.
         Standin::SetAnswer(L"GetDirect2DLevel", 3);
         ShowGallery(stage);
     },
     Variants::Classic},
};

}  // namespace
