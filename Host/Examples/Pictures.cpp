/*
 * Draws landscapes, portraits and badges with cairo from a text and a size, and serves them as PNG
 * bytes. The Url functions put folder, size and text into an address, and the handler that
 * ServeFolder registers takes them out again, builds a Canvas and passes it to the draw function
 * of that folder. A Canvas seeds its random numbers from the text, so palette and shapes follow
 * from the text and the order of the draw calls. One more call to dice in between shifts the
 * numbers after it and so changes the picture.
 */
#include "Host/Examples/Pictures.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/World.h"

#include <cairo.h>

#include <numbers>
#include <random>

namespace {

struct Palette {
    ARGB sky, horizon, far, near;
};
// The first number from dice, modulo the six entries, picks one, so another entry here can change
// the colours of texts already in use.
constexpr Palette kPalettes[] = {
    {0xFF2B5C9E, 0xFFBFE0F2, 0xFF5E86A8, 0xFF24455F}, {0xFF51397A, 0xFFF6A96B, 0xFF8A5577, 0xFF3B2A4D},
    {0xFF1E7F8C, 0xFFD9F0C9, 0xFF4F9B7C, 0xFF1F5148}, {0xFFB8503F, 0xFFFAD992, 0xFFA8623F, 0xFF57302A},
    {0xFF141E46, 0xFF5A77B5, 0xFF334678, 0xFF151D3A}, {0xFFB0578D, 0xFFFBD5C6, 0xFF8E6494, 0xFF47365E},
};

struct Canvas {
    Canvas(cairo_t* target, SIZE size, const std::wstring& words)
        : context(target),
          width(static_cast<float>(size.cx)),
          height(static_cast<float>(size.cy)),
          text(words),
          dice(static_cast<unsigned>(std::hash<std::wstring>()(words))),
          colors(kPalettes[dice() % std::size(kPalettes)]) {}

    // Goes in steps of a thousandth and stays below most: for 0.15 to 0.85 a remainder of 500
    // gives 0.5, and the largest, 999, gives 0.8493.
    double Between(double least, double most) { return least + (most - least) * static_cast<double>(dice() % 1000) / 1000; }

    void Sky() {
        SetSourceGradient(context, {.y1 = height * 0.8f, .colors = {colors.sky, colors.horizon}});
        cairo_paint(context);
    }
    void Fill(ARGB color) {
        SetSourceColor(context, color);
        cairo_fill(context);
    }
    void Disc(double x, double y, double radius, ARGB color) {
        cairo_arc(context, x, y, radius, 0, 2 * std::numbers::pi);
        Fill(color);
    }
    void Ridge(int peaks, double top, ARGB color) {
        cairo_move_to(context, 0, height);
        // Even points are valleys and odd ones peaks, as y grows downwards: three peaks make seven
        // points, with the peaks at 1, 3 and 5.
        for (int i = 0; i <= 2 * peaks; ++i)
            cairo_line_to(context, width * i / (2 * peaks), height * (top + (i % 2 ? Between(0, 0.1) : Between(0.14, 0.22))));
        cairo_line_to(context, width, height);
        Fill(color);
    }
    void Write(float pixels, double middle) {
        const TextBlock block{.font = {.pixels = pixels, .weight = 700},
                              .text = text,
                              .width = static_cast<int>(width),
                              .endEllipsis = true,
                              .align = TextAlign::Center};
        DrawTextBlock(context, block, 0xFFFFFFFF, 0, middle - MeasureTextBlock(block).cy / 2.0);
    }

    cairo_t* const context;
    const float width, height;
    const std::wstring text;
    // Has to stand before colors, whose initializer draws from it; members are initialised in the
    // order of their declaration.
    std::mt19937 dice;
    const Palette& colors;
};

void DrawCover(Canvas& canvas) {
    const float side = std::min(canvas.width, canvas.height);
    canvas.Sky();
    canvas.Disc(canvas.width * canvas.Between(0.15, 0.85), canvas.height * 0.3, side * 0.1, 0xE0FFF6DC);
    canvas.Ridge(3, 0.34, canvas.colors.far);
    canvas.Ridge(4, 0.52, canvas.colors.near);
    canvas.Write(side * 0.13f, canvas.height * 0.84);
}

void DrawPortrait(Canvas& canvas) {
    const double x = canvas.width / 2, height = canvas.height;
    canvas.Sky();
    canvas.Disc(x, height * 1.08, height * 0.42, canvas.colors.near);
    canvas.Disc(x, height * 0.4, height * canvas.Between(0.21, 0.26), 0xFF2B2326);
    canvas.Disc(x, height * 0.47, height * 0.18, 0xFFF2CDB0);
}

void DrawBadge(Canvas& canvas) {
    AddRoundRect(canvas.context, {0, 0, canvas.width, canvas.height}, canvas.height / 5, canvas.height / 5);
    canvas.Fill(canvas.colors.sky);
    canvas.Write(canvas.height * 0.6f, canvas.height / 2);
}

// The address is the folder, the size and the text: https://pictures.example/cover/320x180/TEXT
std::wstring MakeUrl(const char* folder, SIZE size, const std::wstring& text) {
    return FormatText(L"https://pictures.example/%s/%dx%d/%s", folder, size.cx, size.cy, base::UrlEncode(text.c_str()));
}

void ServeFolder(const std::string& folder, void (*draw)(Canvas&)) {
    const std::string start = "https://pictures.example/" + folder + '/';
    Standin::Serve(start, [=](const LQ::Request& request) -> Standin::ServerAnswer {
        const std::string rest = request.url.substr(start.size());
        SIZE size;
        // Reads at most four characters for each number and checks the size before DrawPng
        // allocates from it. A rest of 320x180/Sea gives 320, 180 and the text Sea.
        if (std::sscanf(rest.c_str(), "%4dx%4d", &size.cx, &size.cy) != 2 || !IsBitmapSize(size.cx, size.cy))
            return {.status = 404};
        const CString text = base::UrlDecode(FromUtf8(rest.substr(rest.find('/') + 1)).c_str());
        return {DrawPng(size, [&](cairo_t* context) {
            Canvas canvas(context, size, text.Str());
            draw(canvas);
        })};
    });
}

const AddToWorld world([] {
    ServeFolder("cover", DrawCover);
    ServeFolder("portrait", DrawPortrait);
    ServeFolder("badge", DrawBadge);
});

}  // namespace

std::wstring CoverUrl(const std::wstring& title, SIZE size) {
    return MakeUrl("cover", size, title);
}

std::wstring PortraitUrl(const std::wstring& name, SIZE size) {
    return MakeUrl("portrait", size, name);
}

std::wstring BadgeUrl(const std::wstring& text, SIZE size) {
    return MakeUrl("badge", size, text);
}

std::string DrawPng(SIZE size, const std::function<void(cairo_t*)>& draw) {
    // One zeroed word for each pixel, so what draw leaves out, like the corners of a badge, stays
    // transparent; the cast makes the product a size_t.
    Picture picture{size.cx, size.cy, std::vector<uint32_t>(static_cast<size_t>(size.cx) * size.cy)};
    // The context is a temporary that goes at the end of this statement, before the pixels are
    // read.
    draw(OpenContext(picture.pixels.data(), size).get());
    return EncodePng(picture);
}
