/*
 * Lays out text with Pango and paints text, gradients, round outlines and scaled pixels with
 * Cairo. Measuring, drawing and placing characters all get their lines from LinesOf, so they agree
 * on one layout. Its cache is shared and has no lock, and the lines it returns may go at the next
 * lookup that has to lay out a text. The mask and the character places are added to kept lines
 * when first asked for. The painting functions below the text keep no state of their own.
 */
#include "Windows/Graphics.h"

#include "Windows/Ole.h"
#include "Windows/Text.h"

#include <pango/pangocairo.h>

#include <cmath>
#include <numbers>
#include <optional>
#include <span>
#include <unordered_map>

namespace {

// Used for every text whatever face the block names, and also what IsFontInstalled looks for.
constexpr char kFace[] = "Noto Sans CJK SC";

// Gives up one GObject reference. The pointers are filled straight from calls that hand over a new
// reference, so none is added.
struct ReleaseObject {
    void operator()(void* object) const { g_object_unref(object); }
};
template <class T>
using ObjectPtr = std::unique_ptr<T, ReleaseObject>;

struct EndSurface {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
};
using SurfacePtr = std::unique_ptr<cairo_surface_t, EndSurface>;

// What the lines of a text depend on, besides the text. Where it is cut or aligned without a change of lines is not part
// of it.
struct TextShape {
    float pixels = 12;
    int weight = 400;
    bool italic = false;
    bool singleLine = true;
    // -1 sets no ellipsis. 0 is Pango's value for one line per paragraph, and a larger one is the
    // room in pixels for wrapped lines.
    int width = -1, height = -1;
    TextAlign align = TextAlign::Left;
    std::vector<int> objects;

    explicit TextShape(const TextBlock& block)
        : pixels(std::max(block.font.pixels, 1.f)),
          weight(block.font.weight),
          italic(block.font.italic),
          singleLine(block.singleLine),
          objects(block.objects) {
        // A plain single line keeps width -1 and left alignment, since neither changes its glyphs.
        // The same word centred in 80 pixels and left in 200 thus shares one entry; DrawTextBlock
        // moves or cuts it later.
        if (block.width < 0 || (singleLine && !block.endEllipsis)) return;
        // At least 1, because MakeLines sets a width only above 0 and a block of width 0 would
        // otherwise not wrap at all.
        width = std::max(block.width, 1);
        align = block.align;
        // Without an ellipsis the height has no effect on the lines, so it stays out of the
        // comparison.
        if (block.endEllipsis) height = singleLine ? 0 : block.height;
    }
    bool operator==(const TextShape&) const = default;
};

// Owns a copy of the text, as the block holds only a view. The mutable members are filled in
// through the const reference that Find returns.
struct TextLines {
    std::wstring text;
    TextShape shape;
    ObjectPtr<PangoLayout> layout;
    SIZE size;
    mutable std::optional<SurfacePtr> mask{};          // from the first drawing on: it is much quicker to draw than the glyphs
    mutable std::vector<CharacterPlace> characters{};  // once somebody has asked for them
};

// Flattens the lines into one list. The runs still belong to the layout and are gone once it
// changes or ends.
std::vector<PangoLayoutRun*> RunsOf(GSList* lines) {
    std::vector<PangoLayoutRun*> runs;
    for (; lines; lines = lines->next)
        for (GSList* run = static_cast<PangoLayoutLine*>(lines->data)->runs; run; run = run->next)
            runs.push_back(static_cast<PangoLayoutRun*>(run->data));
    return runs;
}

// A text is measured on every layout and drawn on every repaint, so its lines are kept.
class TextCache {
public:
    const TextLines& Find(const TextBlock& block) {
        const TextShape shape(block);
        // Cut before the lookup, so texts that differ only after the 3000th letter share their
        // lines.
        const std::wstring_view text = block.text.substr(0, kMostLetters);
        const size_t hash = std::hash<std::wstring_view>()(text) + std::hash<float>()(shape.pixels) * 31 +
                            static_cast<size_t>(shape.width) * 1021 + static_cast<size_t>(shape.weight);
        auto found = m_lines.find(hash);
        // The hash leaves out italics, height, alignment and objects, so the full comparison
        // decides. There is one entry for each hash: a text that differs takes the place of the
        // one before.
        if (found != m_lines.end() && found->second.shape == shape && found->second.text == text) return found->second;
        constexpr size_t kMostKept = 200'000, kLettersOfAnEmptyText = 100;  // by memory
        // The fixed 100 stands for the cost of a layout itself. 2000 empty texts reach 200,000 and
        // stay; the next one empties the whole cache, which also ends every reference handed out
        // before.
        m_kept += kLettersOfAnEmptyText + text.size();
        if (m_kept > kMostKept) {
            m_lines.clear();
            m_kept = 0;
        }
        return m_lines.insert_or_assign(hash, MakeLines(text, shape)).first->second;
    }

private:
    TextLines MakeLines(std::wstring_view text, const TextShape& shape) {
        TextLines lines{std::wstring(text), shape, ObjectPtr<PangoLayout>(pango_layout_new(m_context.get())), {}};
        PangoLayout* layout = lines.layout.get();

        PangoFontDescription* font = pango_font_description_new();
        // Pango keeps this pointer without a copy, which is fine for a constant that lives as long
        // as the program.
        pango_font_description_set_family_static(font, kFace);
        // The absolute size is in pixels, in Pango units; the ordinary size would be in points and
        // depend on the resolution.
        pango_font_description_set_absolute_size(font, shape.pixels * PANGO_SCALE);
        pango_font_description_set_weight(font, static_cast<PangoWeight>(shape.weight));
        pango_font_description_set_style(font, shape.italic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL);
        pango_layout_set_font_description(layout, font);
        pango_font_description_free(font);

        if (shape.width > 0) pango_layout_set_width(layout, shape.width * PANGO_SCALE);
        if (shape.height >= 0) {
            pango_layout_set_height(layout, shape.height * PANGO_SCALE);
            pango_layout_set_ellipsize(layout, PANGO_ELLIPSIZE_END);
        }
        // Breaks between words, and inside a word only when it is wider than the line.
        pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
        constexpr PangoAlignment kAlignments[] = {PANGO_ALIGN_LEFT, PANGO_ALIGN_CENTER, PANGO_ALIGN_RIGHT};
        // The array must keep the order of TextAlign, whose value is the index.
        pango_layout_set_alignment(layout, kAlignments[static_cast<int>(shape.align)]);

        std::string characters = ToUtf8(text);
        if (shape.singleLine) {
            // The replacements have the same lengths, so that places in the text stay.
            std::replace_if(characters.begin(), characters.end(), [](char c) { return c == '\n' || c == '\r'; }, ' ');
            // Pango would begin a new paragraph at either separator. Each takes three bytes in
            // UTF-8, as does the en space that replaces it.
            for (const char* separator : {"\u2028", "\u2029"})
                for (size_t at = 0; (at = characters.find(separator, at)) != std::string::npos;)
                    characters.replace(at, 3, "\u2002");
        }
        pango_layout_set_text(layout, characters.data(), static_cast<int>(characters.size()));

        // Layouts count on the lines of an ordinary interface font; this one would take more room.
        const auto makeLineHeight = [height = static_cast<int>(shape.pixels * 4 / 3 * PANGO_SCALE)] {
            return pango_attr_line_height_new_absolute(height);
        };
        PangoAttrList* attributes = pango_attr_list_new();
        pango_attr_list_insert(attributes, makeLineHeight());
        pango_attr_list_insert(attributes, pango_attr_insert_hyphens_new(FALSE));  // paths and addresses have none
        // Needs the UTF-8 text after the replacements, since attributes count in its bytes.
        LeaveRoomForObjects(attributes, characters, shape.objects);
        pango_layout_set_attributes(layout, attributes);
        pango_attr_list_unref(attributes);
        // For Hebrew or Arabic Pango turns the sides round. A single line keeps to the column in which it stands.
        const bool runsLeft =
            pango_layout_line_get_resolved_direction(pango_layout_get_line_readonly(layout, 0)) == PANGO_DIRECTION_RTL;
        // Turns left (0) into right (2) and back, and leaves the centre (1), which undoes Pango's
        // own turn.
        if (shape.singleLine && runsLeft) pango_layout_set_alignment(layout, kAlignments[2 - static_cast<int>(shape.align)]);
        if (shape.height >= 0) {
            // Newer versions of Pango leave it out of the dots.
            for (PangoLayoutRun* run : RunsOf(pango_layout_get_lines(layout))) {
                GSList*& extra = run->item->analysis.extra_attrs;
                extra = g_slist_append(extra, makeLineHeight());
            }
        }

        PangoRectangle extents;
        pango_layout_get_extents(layout, nullptr, &extents);
        lines.size = {PANGO_PIXELS_CEIL(extents.width), PANGO_PIXELS_CEIL(extents.height)};
        return lines;
    }

    // The first width goes to the first object character, the second to the next, and so on. Spare
    // widths are ignored, and characters without a width keep their ordinary glyph.
    static void LeaveRoomForObjects(PangoAttrList* attributes, const std::string& text, const std::vector<int>& widths) {
        const std::string object = ToUtf8({&kObjectCharacter, 1});
        size_t end = 0;
        for (const int width : widths) {
            const size_t start = text.find(object, end);
            if (start == text.npos) return;
            end = start + object.size();
            // Only the width is set. With no height of its own the room cannot make its line
            // taller.
            const PangoRectangle room{.width = width * PANGO_SCALE};
            PangoAttribute* shape = pango_attr_shape_new(&room, &room);
            shape->start_index = static_cast<guint>(start);
            shape->end_index = static_cast<guint>(end);
            pango_attr_list_insert(attributes, shape);
        }
    }

    // Must stand before the context, which is made from it; members are initialized in this order.
    ObjectPtr<PangoFontMap> m_fonts{pango_cairo_font_map_new()};
    ObjectPtr<PangoContext> m_context{pango_font_map_create_context(m_fonts.get())};
    std::unordered_map<size_t, TextLines> m_lines;
    size_t m_kept = 0;
};

// One cache for all callers, made at the first call. Use the result before asking for another
// text, or copy what you need.
const TextLines& LinesOf(const TextBlock& block) {
    static TextCache cache;
    return cache.Find(block);
}

double Channel(ARGB color, int shift) {
    // Shifts 24, 16, 8 and 0 pick alpha, red, green and blue: 0xFF804000 with 16 gives 0x80, 128 /
    // 255 = 0.502.
    return (color >> shift & 0xFF) / 255.0;
}

bool IsCut(const TextBlock& block, const TextLines& lines) {
    return block.width >= 0 && lines.size.cx > block.width;
}

// A mask holds coverage only, so glyphs such as colour emoji would come out in the plain text
// colour.
bool HasColoredGlyphs(PangoLayout* layout) {
    for (const PangoLayoutRun* run : RunsOf(pango_layout_get_lines_readonly(layout))) {
        const std::span glyphs(run->glyphs->glyphs, static_cast<size_t>(run->glyphs->num_glyphs));
        if (std::ranges::any_of(glyphs, [](const PangoGlyphInfo& glyph) { return glyph.attr.is_color; })) return true;
    }
    return false;
}

// Newer versions of Cairo draw between the pixels, which blurs a line and cuts its lowest row.
void ShowLines(cairo_t* context, PangoLayout* layout, double x, double y) {
    PangoLayoutIter* line = pango_layout_get_iter(layout);
    do {
        PangoRectangle place;
        pango_layout_iter_get_line_extents(line, nullptr, &place);
        // Only the baseline is rounded to a whole pixel; x keeps its fraction, which centred lines
        // can have.
        const int baseline = PANGO_PIXELS(pango_layout_iter_get_baseline(line));
        cairo_move_to(context, x + pango_units_to_double(place.x), y + baseline);
        pango_cairo_show_layout_line(context, pango_layout_iter_get_line_readonly(line));
    } while (pango_layout_iter_next_line(line));
    pango_layout_iter_free(line);
    // Showing a line leaves a current point behind, which would otherwise join the caller's next
    // path.
    cairo_new_path(context);
}

// Null for a text that is too large to keep or has colours of its own.
SurfacePtr MakeMask(PangoLayout* layout) {
    constexpr int kMostPixels = 32'000, kRim = 2;  // hinting may move ink a little
    PangoRectangle ink;
    // The ink and not the logical box, because glyphs such as slanted ones can reach beyond the
    // latter.
    pango_layout_get_pixel_extents(layout, &ink, nullptr);
    const int width = ink.width + 2 * kRim, height = ink.height + 2 * kRim;
    // Ink of 400 x 20 becomes 404 x 24 = 9696 pixels and is kept; 2000 x 20 becomes 48,096 and is
    // drawn from its glyphs each time.
    if (int64_t{width} * height > kMostPixels || HasColoredGlyphs(layout)) return nullptr;
    SurfacePtr mask(cairo_image_surface_create(CAIRO_FORMAT_A8, width, height));
    // Moves the ink to pixel (2, 2) of the mask: with ink.x = -1 the offset is 3. Cairo applies
    // the offset again when the mask is used, so the text's corner lands on the point given there.
    cairo_surface_set_device_offset(mask.get(), kRim - ink.x, kRim - ink.y);
    cairo_t* const context = cairo_create(mask.get());
    ShowLines(context, layout, 0, 0);
    cairo_destroy(context);
    return mask;
}

std::vector<CharacterPlace> PlaceCharacters(PangoLayout* layout, int height) {
    std::vector<CharacterPlace> places;
    int count;
    // Pango counts one entry more than there are characters; the last gives the empty place at the
    // end.
    const PangoLogAttr* const characters = pango_layout_get_log_attrs_readonly(layout, &count);
    const char *const text = pango_layout_get_text(layout), *next = text;
    // All lines have the same height, set in MakeLines, so three lines in 48 pixels are 16 each.
    const int lineHeight = height / pango_layout_get_line_count(layout);
    size_t letterStart = 0;
    for (size_t i = 0; i < static_cast<size_t>(count); ++i, next = g_utf8_next_char(next)) {
        // Inside a letter: takes over the place of its first character. The first character of a
        // text is always a cursor position, so there is a place to copy.
        if (!characters[i].is_cursor_position) {
            places.push_back(places.back());
            places.back().beginsLetter = false;
            places.back().erased = 1;
            continue;
        }
        // Pango's functions below take bytes, while i counts characters.
        const int byte = static_cast<int>(next - text);
        PangoRectangle letter, caret;
        int line;
        pango_layout_index_to_pos(layout, byte, &letter);
        pango_layout_get_cursor_pos(layout, byte, &caret, nullptr);
        pango_layout_index_to_line_x(layout, byte, FALSE, &line, nullptr);
        // In right-to-left text the width is negative: x = 30 and width = -10 give 20 to 30.
        const auto [left, right] = std::minmax({letter.x, letter.x + letter.width});  // it may run to the left
        const int top = line * lineHeight;
        // The number of characters in the letter before this one. A flag of two characters at the
        // start gives 2 at i = 2; at i = 0 it is 0, with nothing to erase.
        const size_t before = i - std::exchange(letterStart, i);
        places.push_back({.letter = {PANGO_PIXELS(left), top, PANGO_PIXELS(right), top + lineHeight},
                          .caret = {PANGO_PIXELS(caret.x), top},
                          .erased = characters[i].backspace_deletes_character ? std::min<size_t>(before, 1) : before});
    }
    return places;
}

// Whether what is drawn from this point is neither scaled, turned nor moved by parts of a pixel.
bool IsOnPixels(cairo_t* context, double x, double y) {
    cairo_matrix_t matrix;
    cairo_get_matrix(context, &matrix);
    const auto isWhole = [](double value) { return value == std::floor(value); };
    return matrix.xx == 1 && matrix.yy == 1 && matrix.xy == 0 && matrix.yx == 0 && isWhole(matrix.x0 + x) &&
           isWhole(matrix.y0 + y);
}

}  // namespace

SIZE MeasureText(const FontSpec& font, const wchar_t* text, int length) {
    // Measured as a single line without limit, so line breaks count as spaces. The length must be
    // the real one; -1 has no special meaning here as it has in DrawTextW.
    return MeasureTextBlock({.font = font, .text = {text, static_cast<size_t>(length)}});
}

std::vector<CharacterPlace> PlaceCharacters(const TextBlock& block) {
    const TextLines& lines = LinesOf(block);
    if (lines.characters.empty()) lines.characters = PlaceCharacters(lines.layout.get(), lines.size.cy);
    // A copy, because the kept places can vanish with the cache.
    std::vector<CharacterPlace> places = lines.characters;
    // A text of 3500 letters has 3001 places from its layout; the other 500 all stand at the end
    // of what was laid out.
    places.resize(block.text.size() + 1, {.letter = places.back().letter, .caret = places.back().caret});  // what was cut
    return places;
}

SIZE MeasureTextBlock(const TextBlock& block) {
    const TextLines& lines = LinesOf(block);
    return {IsCut(block, lines) ? block.width : lines.size.cx, lines.size.cy};
}

void DrawTextBlock(cairo_t* context, const TextBlock& block, ARGB color, double x, double y) {
    const TextLines& lines = LinesOf(block);
    cairo_save(context);
    cairo_new_path(context);
    // A text that is cut starts at the left whatever its alignment, so its beginning stays
    // visible.
    if (IsCut(block, lines)) {
        cairo_rectangle(context, x, y, block.width, lines.size.cy);
        cairo_clip(context);
    } else if (lines.shape.width < 0 && block.width >= 0) {
        const int room = block.width - lines.size.cx;
        x += block.align == TextAlign::Left ? 0 : block.align == TextAlign::Center ? room / 2 : room;
    }
    SetSourceColor(context, color);
    // An empty optional means not tried yet; one that holds null means that no mask can be kept,
    // so the glyphs are not searched again on each repaint.
    if (!lines.mask) lines.mask = MakeMask(lines.layout.get());
    if (*lines.mask && IsOnPixels(context, x, y)) {
        // The mask lets the current source through, so one mask serves every colour.
        cairo_mask_surface(context, lines.mask->get(), x, y);
    } else {
        ShowLines(context, lines.layout.get(), x, y);
    }
    cairo_restore(context);
}

// The pixels are borrowed: they must outlive the context and have rows of exactly size.cx x 4
// bytes.
OwnContext OpenContext(void* pixels, SIZE size) {
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(static_cast<uint8_t*>(pixels), CAIRO_FORMAT_ARGB32, size.cx, size.cy, size.cx * 4);
    OwnContext context(cairo_create(surface), cairo_destroy);
    cairo_surface_destroy(surface);  // the context holds it
    return context;
}

void SetSourceColor(cairo_t* context, ARGB color) {
    // Cairo takes the colour not premultiplied, as ARGB has it, and multiplies by alpha itself.
    cairo_set_source_rgba(context, Channel(color, 16), Channel(color, 8), Channel(color, 0), Channel(color, 24));
}

void SetSourceGradient(cairo_t* context, const LinearGradient& gradient) {
    cairo_pattern_t* pattern = cairo_pattern_create_linear(gradient.x0, gradient.y0, gradient.x1, gradient.y1);
    const size_t count = gradient.colors.size();
    for (size_t i = 0; i < count; ++i) {
        const ARGB color = gradient.colors[i];
        // Three colours stand at 0, 0.5 and 1. A single one is divided by 1 instead of 0 and
        // stands at 0.
        const double position = gradient.positions.empty() ? i / std::max(count - 1., 1.) : gradient.positions[i];
        cairo_pattern_add_color_stop_rgba(pattern, position, Channel(color, 16), Channel(color, 8), Channel(color, 0),
                                          Channel(color, 24));
    }
    cairo_set_source(context, pattern);
    // The context holds its own reference to the pattern.
    cairo_pattern_destroy(pattern);
}

void AddRoundRect(cairo_t* context, const RectF& rect, float radiusX, float radiusY) {
    const double right = rect.x + rect.width, bottom = rect.y + rect.height;
    const double rx = std::min(radiusX, rect.width / 2), ry = std::min(radiusY, rect.height / 2);
    // A scale of 0 would put the context into an error state that stops all further drawing.
    if (rx <= 0 || ry <= 0) return cairo_rectangle(context, rect.x, rect.y, rect.width, rect.height);
    // Draws a quarter of a unit circle under a scale. The path keeps its points after the restore,
    // so a later stroke has an even width.
    const auto addCorner = [=](double x, double y, double start) {
        cairo_save(context);
        cairo_translate(context, x, y);
        cairo_scale(context, rx, ry);
        cairo_arc(context, 0, 0, 1, start, start + std::numbers::pi / 2);
        cairo_restore(context);
    };
    // Keeps a line from being drawn from an earlier point to the first corner. The corners follow
    // clockwise from the top right, and each arc joins the last by a straight side.
    cairo_new_sub_path(context);
    addCorner(right - rx, rect.y + ry, -std::numbers::pi / 2);
    addCorner(right - rx, bottom - ry, 0);
    addCorner(rect.x + rx, bottom - ry, std::numbers::pi / 2);
    addCorner(rect.x + rx, rect.y + ry, std::numbers::pi);
    cairo_close_path(context);
}

void DrawPixels(cairo_t* context, const uint32_t* pixels, SIZE size, const RectF& part, const RectF& place, double alpha,
                Sampling sampling) {
    // The part is a picture of its own, so that its edges take nothing in from beside it.
    const int left = std::max(static_cast<int>(std::floor(part.x)), 0), top = std::max(static_cast<int>(std::floor(part.y)), 0);
    // Whole pixels that cover the part: x = 10.25 and width 5 give 10 to 16. What hangs over the
    // picture is cut off.
    const int right = std::min(static_cast<int>(std::ceil(part.x + part.width)), size.cx);
    const int bottom = std::min(static_cast<int>(std::ceil(part.y + part.height)), size.cy);
    if (part.width <= 0 || part.height <= 0 || place.width <= 0 || place.height <= 0 || right <= left || bottom <= top) return;
    // Cairo takes writable memory for every surface, but reads only from a source.
    auto* memory = reinterpret_cast<uint8_t*>(const_cast<uint32_t*>(pixels + static_cast<size_t>(top) * size.cx + left));
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(memory, CAIRO_FORMAT_ARGB32, right - left, bottom - top, size.cx * 4);
    cairo_save(context);
    cairo_new_path(context);
    cairo_rectangle(context, place.x, place.y, place.width, place.height);
    cairo_clip(context);
    cairo_translate(context, place.x, place.y);
    cairo_scale(context, place.width / part.width, place.height / part.height);
    // Puts back what rounding and cutting moved. From 10.25 to 10 is -0.25, so that quarter pixel
    // falls outside the first clip; a part from -4 starts at 0, four pixels further in.
    cairo_translate(context, left - part.x, top - part.y);
    // The second clip stops at the real pixels. Without it the padding below would smear the edge
    // over the rest of the place.
    cairo_rectangle(context, 0, 0, right - left, bottom - top);
    cairo_clip(context);
    cairo_set_source_surface(context, surface, 0, 0);
    cairo_pattern_set_extend(cairo_get_source(context), CAIRO_EXTEND_PAD);  // else the edges fade when it is enlarged
    // Down to half the size, four neighbours leave no pixel out, and are many times faster than Cairo's own choice.
    const bool fourSuffice = place.width * 2 >= part.width && place.height * 2 >= part.height;
    const cairo_filter_t smooth = fourSuffice ? CAIRO_FILTER_BILINEAR : CAIRO_FILTER_GOOD;
    cairo_pattern_set_filter(cairo_get_source(context), sampling == Sampling::NearestPixel ? CAIRO_FILTER_NEAREST : smooth);
    cairo_paint_with_alpha(context, alpha);
    // Also gives up the source, so the context no longer refers to the caller's pixels.
    cairo_restore(context);
    cairo_surface_destroy(surface);
}

bool IsFontInstalled() {
    // Asks Pango's default font map, not the one in the cache. A null family, when the face is
    // missing, becomes false.
    return pango_font_map_get_family(pango_cairo_font_map_get_default(), kFace);
}
