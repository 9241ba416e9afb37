/*
 * Draws the comments that pass over the main player's video. AddSegment, AddLead and AddOwn fill
 * m_comments, sorted by time in milliseconds. At each Paint, Arrange gives lanes to those around
 * the present time when needed, Place turns them into rectangles for this moment, and DrawAlone
 * makes a picture for each new look. m_placed points into m_comments, so neither may be cleared
 * without the other. Changed settings, comments and emoji pictures end in Invalidate, which forces
 * a new arrangement. Segments are parsed and emoji decoded on work threads, and the results come
 * back as posted tasks.
 */
#include "Client/Viduvade/DanmuRenderer.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/LQ/Http.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/TestPicture.h"
#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Standin.h"

#include <cairo.h>
#include <json/json.h>

#include <cmath>
#include <limits>

namespace {

constexpr double kStandingMs = 4000;  // of comments at the top and at the bottom
constexpr double kAheadMs = 10'000;   // so long the lanes that were given out are enough
constexpr size_t kMostShown = 200;    // letters; nobody reads more while they pass
constexpr int kWidest = 30'000;       // pixels; with its rim it still fits into a picture
constexpr int kSubtitleRows = 2;      // below the comments that stand at the bottom
constexpr uint32_t kWhite = 0xFFFFFF, kLeadColor = 0xFFD479;

// Anything but an object reads as an empty one.
Json::Value ReadObject(const std::string& text) {
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    Json::Value root;
    try {
        if (reader->parse(text.data(), text.data() + text.size(), &root, nullptr) && root.isObject()) return root;
    } catch (const Json::Exception&) {
        // Nested too deeply.
    }
    return Json::objectValue;
}

FontSpec FontOf(int size) {
    return {.pixels = static_cast<float>(size), .weight = 700};
}

// Measuring thousands of comments would hold up the picture, so their letters are added up. All but the plainest count as
// squares.
int AddUpWidth(const std::wstring& text, int fontSize) {
    // Measured once at 100 pixels, so each width is in hundredths of any font size. Control
    // characters are measured as blanks, so that the index of a width stays the code of its
    // character.
    static const std::vector<int> widths = [] {
        std::wstring letters;
        for (wchar_t letter = 0; letter < 128; ++letter) letters += letter < L' ' ? L' ' : letter;
        std::vector<int> each;
        for (const CharacterPlace& place : PlaceCharacters({.font = FontOf(100), .text = letters}))
            each.push_back(Width(place.letter));
        return each;
    }();
    // At font size 24, two Chinese characters make 200 hundredths, which is 48 pixels.
    int hundredths = 0;
    for (const wchar_t character : text) hundredths += character < 128 ? widths[character] : character < 0x1F000 ? 100 : 125;
    return hundredths * fontSize / 100;
}

std::wstring Shorten(const std::wstring& text) {
    return text.substr(0, kMostShown);
}

}  // namespace

// Made at the first call. Only then does the constructor hook Paint into the video, so nothing is
// drawn before somebody asks for the renderer.
DanmuRenderer& DanmuRenderer::Get() {
    static DanmuRenderer renderer;
    return renderer;
}

DanmuRenderer::DanmuRenderer() {
    Standin::SetVideoOverlay(std::bind_front(&DanmuRenderer::Paint, this));
}

void DanmuRenderer::Paint(cairo_t* context, SIZE area, double seconds) {
    m_shown.clear();
    if (!m_open || m_state == DanmuRenderState::None || area.cx <= 0) return;
    const double nowMs = seconds * 1000;
    // Lanes given out at 60,000 ms serve up to 70,000; a seek back to 59,000 or on to 75,000
    // arranges anew.
    const bool isArranged = nowMs >= m_arrangedMs && nowMs < m_arrangedMs + kAheadMs;
    // Invalidate leaves an empty m_area, which cannot equal the area here because a width of 0 has
    // returned above. So this comparison also catches new comments and settings.
    if (std::exchange(m_area, area) != area || !isArranged) Arrange(nowMs);
    Place(nowMs);
    // Each is drawn once and then only moved, whatever its text costs.
    std::map<Look, Picture> before = std::exchange(m_drawn, {});
    for (const Shown& shown : m_shown) {
        const Look look(shown.text, shown.color, shown.endColor, shown.own);
        const RECT place = GetDrawnPlace(shown);
        const SIZE size{Width(place), Height(place)};
        // Comments of the same look share one picture. Pictures of the last frame move over, and
        // those that nobody shows any more go with the old map.
        if (!m_drawn.contains(look)) {
            auto known = before.extract(look);
            m_drawn[look] = known ? std::move(known.mapped()) : DrawAlone(shown);
        }
        DrawPixels(context, m_drawn[look].pixels.data(), size, WholeArea(size), ToRectF(place));
    }
}

// A Look holds neither the font size nor the emoji, so the drawn pictures must go too, or old ones
// would be reused at a wrong size.
void DanmuRenderer::Invalidate() {
    m_area = {};
    m_drawn.clear();
    Standin::RepaintVideo();
}

// The new number makes AddSegment drop what is still being read for the old video. The last
// segment is forgotten so that the same text counts again when a video is replayed.
void DanmuRenderer::BeginVideo() {
    ++m_video;
    m_placed.clear();
    m_comments.clear();
    m_lastSegment.clear();
    Invalidate();
}

void DanmuRenderer::SetOpen(bool open) {
    m_open = open;
    Invalidate();
}

void DanmuRenderer::SetState(DanmuRenderState state) {
    m_state = state;
    Invalidate();
}

void DanmuRenderer::SetSettings(const std::string& json) {
    const Json::Value settings = ReadObject(json);
    const int oldFontSize = m_settings.fontSize;
    // A life time of 8000 at speed 2 gives 4000 ms. Missing values divide 0 by 0, which is not
    // finite and falls back to 500.
    const double lifeMs = settings["default_life_time"].asDouble() / settings["danmu_speed"].asDouble();
    // The whole object is replaced, which also empties the banned words and hidden positions; both
    // are gathered again below.
    m_settings = {.lines = settings["max_line"].asInt(),
                  .fontSize = std::max(1, settings["font_size"].asInt()),
                  .lifeMs = std::isfinite(lifeMs) ? std::max(lifeMs, 500.0) : 500.0,
                  .opacity = settings["opacity"].asDouble(),
                  .topMargin = std::clamp(settings["line_top_margin"].asDouble(), 0.0, 1.0),
                  .colored = settings["is_color_danmu"].asBool(),
                  .vertical = settings["is_vertical_danmu"].asBool()};
    for (const Json::Value& word : settings["ban_words"]) {
        // An empty word would be found in every text and hide all comments but the user's own.
        if (word != "") m_settings.banWords.push_back(FromUtf8(word.asString()));
    }
    // Which kinds show is told only to the client at large.
    const Json::Value shared = ReadObject(ToUtf8(business::GetCommonInfo(L"DanmukuProperty").Str()));
    for (const auto& [name, position] :
         {std::pair("flowShow", DANMU_SCROLL), {"topShow", DANMU_TOP}, {"bottomShow", DANMU_BOTTOM}}) {
        // Only a plain false hides a kind; a missing entry is null and leaves it visible.
        if (shared[name] == false) m_settings.hiddenPositions.insert(position);
    }
    // Emoji pictures are kept as squares of the font size, so a new size needs them decoded again.
    if (m_settings.fontSize != oldFontSize)
        for (const auto& [name, emoji] : m_emoji) FetchEmoji(emoji.url);
    Invalidate();
}

// Type 0 keeps the comments off the black edges; any other gives them the whole height.
void DanmuRenderer::SetDisplayArea(const std::string& json) {
    const Json::Value area = ReadObject(json);
    const auto share = [&](const char* name) { return area["type"] == 0 ? std::clamp(area[name].asDouble(), 0.0, 1.0) : 0.0; };
    const Edges edges{share("top_ratio"), share("bottom_ratio")};
    if (std::exchange(m_edges, edges) != edges) Invalidate();
}

// The style of a comment is a text of its own, such as {"color": "FFCC00", "position": 5}.
DanmuRenderer::Comments DanmuRenderer::ReadSegment(const std::string& json) {
    Comments comments;
    const Json::Value document = ReadObject(json);
    for (const Json::Value& item : document["barrage_list"]) {
        Comment comment{.text = Shorten(FromUtf8(item["content"].asString()))};
        if (item["content_style"] != "") {
            const Json::Value style = ReadObject(item["content_style"].asString());
            // Text that is no hexadecimal number reads as 0, which is black. The mask keeps the 24
            // colour bits, since Place adds the opacity above them.
            if (style["color"].isString())
                comment.color = comment.endColor = std::strtoul(style["color"].asCString(), nullptr, 16) & kWhite;
            if (style["position"].isInt()) comment.position = style["position"].asInt();
        }
        // With time, id and content as the key, a comment that comes again in another segment
        // meets its first copy instead of showing twice.
        comments[{item["time_offset"].asInt(), item["id"].asString() + item["content"].asString()}] = std::move(comment);
    }
    return comments;
}

// A segment may come again and again, and may be long.
void DanmuRenderer::AddSegment(const std::string& json) {
    if (json == m_lastSegment) return;
    m_lastSegment = json;
    LQ_WorkThread_Dispatch([this, json, video = m_video] {
        // The capture calls ReadSegment while still on the work thread; only the merging is left
        // to the posted task.
        Standin::PostTask([this, video, comments = ReadSegment(json)]() mutable {
            if (video != m_video) return;
            // Keys already known keep their entries untouched, so their lanes and the pointers in
            // m_placed stay good.
            m_comments.merge(comments);
            Invalidate();
        });
    });
}

// A lead is not marked as the user's own, so banned words and hidden positions apply to it too.
void DanmuRenderer::AddLead(const std::string& json) {
    AddNow({.text = FromUtf8(ReadObject(json)["content"].asString()), .color = kLeadColor, .endColor = kLeadColor});
}

void DanmuRenderer::AddOwn(const DanmuSendStyle& style) {
    const auto [start, end] = style.color.gradientColor;
    // White at both ends means that no gradient was chosen, and then the single colour counts.
    const bool plain = start == kWhite && end == kWhite;
    AddNow({.text = style.text,
            .color = plain ? style.color.color : start,
            .endColor = plain ? style.color.color : end,
            .position = style.position,
            .own = true});
}

void DanmuRenderer::LoadEmoji(const Danmuku::InterAction::EmojiListItem& emoji) {
    m_emoji[emoji.emojiName].url = emoji.emojiPicUrl;
    FetchEmoji(emoji.emojiPicUrl);
}

void DanmuRenderer::FetchEmoji(const std::wstring& url) {
    const auto pictures = CreateSibling<IPictureData>();
    int status = 0;
    CComBSTR file;
    if (pictures) pictures->FetchPicture(0, url.c_str(), this, &status, &file, 0, 0);
    // A file name given back at once takes the same path as one that is reported later.
    if (!file.IsEmpty()) OnGetPicDataFinished(0, url.c_str(), file, 0);
}

void DanmuRenderer::OnGetPicDataFinished(int, const wchar_t* url, const wchar_t* file, int) {
    // The font size is copied here, because the settings may change while the work thread decodes.
    // If decoding fails, the emoji gets no new picture.
    LQ_WorkThread_Dispatch([this, url = std::wstring(url), file = CString(file), side = m_settings.fontSize] {
        const std::string bytes = ReadWholeFile(file);
        const SIZE place{side, side};
        Picture picture, fitting{side, side, std::vector<uint32_t>(static_cast<size_t>(side) * side)};
        if (!DecodePicture(bytes.data(), bytes.size(), place, &picture)) return;
        const SIZE size{picture.width, picture.height};
        DrawPixels(OpenContext(fitting.pixels.data(), place).get(), picture.pixels.data(), size, WholeArea(size),
                   WholeArea(place));
        Standin::PostTask([this, url, fitting = std::move(fitting)] {
            // Found by address rather than by name, since several names may share one picture.
            for (auto& [name, emoji] : m_emoji)
                if (emoji.url == url) emoji.picture = fitting;
            Invalidate();
        });
    });
}

void DanmuRenderer::AddNow(Comment comment) {
    comment.text = Shorten(comment.text);
    const auto now = static_cast<int64_t>(PlayEngine::Main().GetPosition() * 1000);
    // At 12.345 seconds the time is 12345. The count of comments tells apart several that are
    // added within the same millisecond.
    m_comments[{now, std::to_string(m_comments.size())}] = std::move(comment);
    Invalidate();
}

// Comments of others stand still only with the vertical setting, otherwise they run; the user's
// own stand wherever they ask to.
int DanmuRenderer::PositionOf(const Comment& comment) const {
    const bool stands = comment.position == DANMU_TOP || comment.position == DANMU_BOTTOM;
    return stands && (m_settings.vertical || comment.own) ? comment.position : DANMU_SCROLL;
}

// The user's own pass banned words and hidden positions, but an empty text is not shown even for
// them.
bool DanmuRenderer::IsWanted(const Comment& comment) const {
    const auto holds = [&](const std::wstring& word) { return comment.text.find(word) != std::wstring::npos; };
    if (comment.text.empty()) return false;
    return comment.own ||
           (!m_settings.hiddenPositions.contains(PositionOf(comment)) && std::ranges::none_of(m_settings.banWords, holds));
}

// The settings offer no more lines than these. The news waits until the picture is painted.
void DanmuRenderer::AnnounceFittingLines(int lines) {
    if (std::exchange(m_fittingLines, lines) == lines) return;
    Standin::PostTask([lines] {
        if (const auto hub = CreateSibling<INotificationHub>())
            hub->NotifyObservers(L"NotifyChangeMaxLineCount", std::to_wstring(lines).c_str());
    });
}

// A running comment takes the lane that has been free longest, so that all are in use, and a standing one the first free lane.
// The user's own get one in any case.
void DanmuRenderer::Arrange(double nowMs) {
    m_arrangedMs = nowMs;
    const int fitting = std::max(1, (Bottom() - Top()) / LaneHeight());
    // This also sets m_fittingLines, from which RowOf counts the bottom lanes, so it must come
    // before any lane is compared.
    AnnounceFittingLines(fitting);
    const int lanes = std::clamp(m_settings.lines, 1, fitting);
    std::map<int, std::vector<double>> freeFrom;  // by position and lane
    const auto lanesFor = [&](const Comment& comment) -> std::vector<double>& {
        return freeFrom.try_emplace(PositionOf(comment), lanes, 0.0).first->second;
    };
    const auto occupy = [&](double time, const Comment& comment) {
        const bool runs = PositionOf(comment) == DANMU_SCROLL;
        // A lane is free again once the tail and a gap of two letters have come in. At 0.2 pixels
        // per ms and font size 24, a width of 480 takes (480 + 48) / 0.2 = 2640 ms. All run at the
        // same speed, so the next one cannot catch up.
        lanesFor(comment)[comment.lane] = time + (runs ? (comment.width + 2 * m_settings.fontSize) / PixelsPerMs() : kStandingMs);
    };

    // Only around the present time, so a long play costs no more than a short one.
    const auto start = static_cast<int64_t>(nowMs - LongestMs()), end = static_cast<int64_t>(nowMs + kAheadMs + LongestMs());
    // What is on the picture already keeps its lane, unless all now move or lie differently.
    const Grid grid(m_area.cx, m_settings.fontSize, m_settings.lines, m_settings.lifeMs, m_settings.vertical);
    const bool isNewGrid = std::exchange(m_grid, grid) != grid;
    // Those still to come are dropped and placed again, so that newly added comments get their
    // turn in order of time. The lane is checked because the grid leaves out the height: a lower
    // picture may have fewer lanes, and occupy uses the lane as an index.
    std::erase_if(m_placed, [&](const auto& each) {
        const auto& [time, comment] = each;
        return isNewGrid || time < start || time > nowMs || comment->lane >= lanes || !IsWanted(*comment);
    });
    for (const auto& [time, comment] : m_placed) {
        Measure(*comment);
        occupy(time, *comment);
    }
    // Standing comments go first, so that the running ones can be led around them.
    for (const bool runs : {false, true}) {
        for (auto each = m_comments.lower_bound({start, {}}); each != m_comments.end() && each->first.first < end; ++each) {
            Comment& comment = each->second;
            if ((PositionOf(comment) == DANMU_SCROLL) != runs) continue;
            const auto time = static_cast<double>(each->first.first);
            const std::vector<double>& laneTimes = lanesFor(comment);
            // Comes before the text search and the measuring, so comments that find no free lane
            // cost little.
            if (!comment.own && std::ranges::min(laneTimes) > time) continue;  // as most of a crowd
            if (!IsWanted(comment) || IsPlaced(comment, time)) continue;
            Measure(comment);
            // A copy, because lanes closed for this comment may be open to the next.
            std::vector<double> times = laneTimes;
            CloseCrossedLanes(comment, time, times);
            if (std::ranges::min(times) > time) {
                if (!runs && !comment.own) continue;  // it has come too late for the running ones to keep out of its way
                times = laneTimes;                    // rather crossed than not there
            }
            // With lanes free from 9000, 3000 and 7000, at 10,000 a running comment takes the
            // second and a standing one the first. If none is free, as can happen to the user's
            // own, the one that frees soonest is taken.
            const auto firstFree = std::ranges::find_if(times, [&](double from) { return from <= time; });
            const auto lane = runs || firstFree == times.end() ? std::ranges::min_element(times) : firstFree;
            comment.lane = static_cast<int>(lane - times.begin());
            occupy(time, comment);
            m_placed.emplace(time, &comment);
        }
    }
}

// Compared by address, so two comments with the same text and time both get a place.
bool DanmuRenderer::IsPlaced(const Comment& comment, double time) const {
    const auto [first, last] = m_placed.equal_range(time);
    return std::any_of(first, last, [&](const auto& each) { return each.second == &comment; });
}

// TakeEmoji turns each loaded emoji into one wide blank, which AddUpWidth counts as a square of
// the font size, just the room that Draw fills.
void DanmuRenderer::Measure(Comment& comment) const {
    std::wstring text = comment.text;
    TakeEmoji(text);
    comment.width = std::min(AddUpWidth(text, m_settings.fontSize), kWidest);
}

// Those in which a running comment and one that stands would cross. One that the user sends moves no other.
void DanmuRenderer::CloseCrossedLanes(const Comment& comment, double time, std::vector<double>& times) const {
    const bool runs = PositionOf(comment) == DANMU_SCROLL;
    const auto last = m_placed.upper_bound(time + (runs ? (comment.width + m_area.cx) / PixelsPerMs() : kStandingMs));
    for (auto each = m_placed.lower_bound(time - (runs ? kStandingMs : LongestMs())); each != last; ++each) {
        const auto& [otherTime, other] = *each;
        if (other->own || (PositionOf(*other) == DANMU_SCROLL) == runs) continue;
        const Comment &running = runs ? comment : *other, &standing = runs ? *other : comment;
        const double start = runs ? time : otherTime, from = runs ? otherTime : time;
        // The head starts at the right edge and the standing comment is centred. With a picture of
        // 1280, a standing width of 280, a running width of 200 and 0.2 pixels per ms, the head
        // arrives after 500 / 0.2 = 2500 ms and the tail leaves after 980 / 0.2 = 4900.
        const double headArrives = start + (m_area.cx - standing.width) / 2 / PixelsPerMs();
        const double tailLeaves = start + (running.width + (m_area.cx + standing.width) / 2) / PixelsPerMs();
        // For a running comment this turns the other's lane into a row, for a standing one the
        // other's row into a lane. The result may lie beyond the lanes in use, hence the check
        // before indexing.
        const int lane = RowOf(standing, other->lane);
        if (std::cmp_less(lane, times.size()) && headArrives < from + kStandingMs && tailLeaves > from)
            times[lane] = std::numeric_limits<double>::max();
    }
}

// From the top. Lanes at the bottom are counted from there, so this also leads from a row to its lane.
int DanmuRenderer::RowOf(const Comment& comment, int lane) const {
    return PositionOf(comment) == DANMU_BOTTOM ? std::max(m_fittingLines - kSubtitleRows - 1 - lane, 0) : lane;
}

// No comment is on the picture for longer.
double DanmuRenderer::LongestMs() const {
    // 5/4 of the font size is the widest that AddUpWidth counts for a letter beyond the plain
    // ones; at size 24, 200 letters make 6000 pixels.
    const int widest = std::min(static_cast<int>(kMostShown) * m_settings.fontSize * 5 / 4, kWidest);
    return std::max((m_area.cx + widest) / PixelsPerMs(), kStandingMs);
}

void DanmuRenderer::Place(double nowMs) {
    // The opacity becomes the top byte of the colour: 0.5 gives 128, or 0x80.
    const auto alpha = static_cast<ARGB>(std::lround(std::clamp(m_settings.opacity, 0.0, 1.0) * 255)) << 24;
    const int top = Top() + m_settings.fontSize / 4;
    for (auto each = m_placed.lower_bound(nowMs - LongestMs()); each != m_placed.end(); ++each) {
        const double age = nowMs - each->first;
        // m_placed is sorted by time, so all further ones are still to come.
        if (age < 0) break;
        const Comment& comment = *each->second;
        const int position = PositionOf(comment);
        // On a picture 1280 wide, at 0.2 pixels per ms, a comment of age 2000 has its left edge at
        // 880. A standing one wider than the picture starts at 0, so its beginning can be read.
        const int x = position == DANMU_SCROLL ? m_area.cx - static_cast<int>(age * PixelsPerMs())
                                               : std::max<int>((m_area.cx - comment.width) / 2, 0);
        const int y = top + RowOf(comment, comment.lane) * LaneHeight();
        if (position == DANMU_SCROLL ? x + comment.width <= 0 : age >= kStandingMs) continue;
        const bool colored = m_settings.colored || comment.own;
        m_shown.push_back({comment.text,
                           {x, y, x + comment.width, y + LaneHeight()},
                           alpha | (colored ? comment.color : kWhite),
                           alpha | (colored ? comment.endColor : kWhite),
                           comment.own});
    }
}

// Replaces each loaded emoji in the text by one blank and returns where the blanks are. Going from
// left to right, a replacement shortens only what follows, so the places already noted stay right.
std::map<size_t, const Picture*> DanmuRenderer::TakeEmoji(std::wstring& text) const {
    std::map<size_t, const Picture*> places;
    for (size_t start = text.find(L'['); start != std::wstring::npos; start = text.find(L'[', start + 1)) {
        const size_t end = text.find(L']', start);
        if (end == std::wstring::npos) break;
        const auto emoji = m_emoji.find(text.substr(start, end + 1 - start));
        // The search goes on at the next bracket, so in "[a[smile]" the inner name is still found.
        // An emoji without a picture stays as its text.
        if (emoji == m_emoji.end() || emoji->second.picture.pixels.empty()) continue;
        text.replace(start, emoji->first.size(), 1, L'\u3000');
        places[start] = &emoji->second.picture;
    }
    return places;
}

// With the frame of the user's own and the shadow.
RECT DanmuRenderer::GetDrawnPlace(const Shown& shown) const {
    const LONG rim = LaneHeight();
    return {shown.rect.left - rim, shown.rect.top, shown.rect.right + rim, shown.rect.bottom + rim / 4};
}

// Takes a copy, since the rectangle is moved so that the picture begins at its own corner.
Picture DanmuRenderer::DrawAlone(Shown shown) const {
    const RECT place = GetDrawnPlace(shown);
    Picture picture{Width(place), Height(place), std::vector<uint32_t>(static_cast<size_t>(Width(place)) * Height(place))};
    OffsetRect(&shown.rect, -place.left, -place.top);
    Draw(OpenContext(picture.pixels.data(), {picture.width, picture.height}).get(), shown);
    return picture;
}

void DanmuRenderer::Draw(cairo_t* context, const Shown& shown) const {
    const int size = m_settings.fontSize;
    const auto height = static_cast<float>(LaneHeight());
    const auto left = static_cast<float>(shown.rect.left), top = static_cast<float>(shown.rect.top);
    // The shadow keeps the opacity of the comment and drops its colour.
    const ARGB black = shown.color & 0xFF000000;
    std::wstring text = shown.text;
    const auto emoji = TakeEmoji(text);
    const TextBlock block{.font = FontOf(size), .text = text};
    // Finding the place of each letter is needed only to put emoji on their blanks.
    const std::vector<CharacterPlace> characters = emoji.empty() ? std::vector<CharacterPlace>() : PlaceCharacters(block);
    for (const auto& [place, picture] : emoji) {
        const SIZE pixels{picture->width, picture->height};
        const LONG x = shown.rect.left + characters[place].letter.left, y = shown.rect.top + (LaneHeight() - size) / 2;
        DrawPixels(context, picture->pixels.data(), pixels, WholeArea(pixels), ToRectF({x, y, x + size, y + size}),
                   (black >> 24) / 255.0);
    }
    DrawTextBlock(context, block, black, left + 1, top + 1);
    if (!shown.own) return DrawTextBlock(context, block, shown.color, left, top);

    // The user's own have a frame, and may run from one colour to another.
    const auto width = static_cast<float>(MeasureTextBlock(block).cx);
    cairo_save(context);
    cairo_rectangle(context, left - height, top, width + 2 * height, height);
    cairo_clip(context);
    // Text and frame are drawn opaque into a group that serves only as a shape. The gradient then
    // shows through it as one run of colour, and its opacity is applied just once.
    cairo_push_group(context);
    DrawTextBlock(context, block, 0xFF000000, left, top);
    SetSourceColor(context, 0xFF000000);
    // At a lane height of 36 the frame reaches 12 pixels beyond the text on both sides. The half
    // pixel at the top lets the thin line fill whole pixels instead of blurring over two.
    AddRoundRect(context, {left - height / 3, top + 0.5f, width + height * 2 / 3, height - 1}, height / 2, height / 2);
    cairo_set_line_width(context, 1);
    cairo_stroke(context);
    cairo_pattern_t* shape = cairo_pop_group(context);
    SetSourceGradient(context, {left, top, left + width, top, {shown.color, shown.endColor}});
    cairo_mask(context, shape);
    // cairo_pop_group hands over the pattern, so it has to be released here.
    cairo_pattern_destroy(shape);
    cairo_restore(context);
}
