#include "Client/Viduvade/DanmuRenderer.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/LQ/Http.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/TestPicture.h"
#include "Windows/Standin.h"

#include <cairo.h>
#include <json/json.h>

#include <cmath>
#include <limits>

namespace {

constexpr double kStandingMs = 4000;  // of comments at the top and at the bottom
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

// Measuring thousands of comments would hold up the picture; a guess serves to keep them apart.
int GuessWidth(const std::wstring& text, int fontSize) {
    int tenths = 0;
    for (const wchar_t character : text) tenths += character < 0x2000 ? 6 : 10;
    return tenths * fontSize / 10;
}

}  // namespace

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
    if (std::exchange(m_area, area) != area) Arrange();
    Place(seconds * 1000);
    for (const Shown& shown : m_shown) Draw(context, shown);
}

void DanmuRenderer::Invalidate() {
    m_area = {};
    Standin::RepaintVideo();
}

void DanmuRenderer::BeginVideo() {
    ++m_video;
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
    const double lifeMs = settings["default_life_time"].asDouble() / settings["danmu_speed"].asDouble();
    m_settings = {.lines = settings["max_line"].asInt(),
                  .fontSize = std::max(1, settings["font_size"].asInt()),
                  .lifeMs = std::isfinite(lifeMs) ? std::max(lifeMs, 500.0) : 500.0,
                  .opacity = settings["opacity"].asDouble(),
                  .topMargin = std::clamp(settings["line_top_margin"].asDouble(), 0.0, 1.0),
                  .colored = settings["is_color_danmu"].asBool(),
                  .vertical = settings["is_vertical_danmu"].asBool()};
    for (const Json::Value& word : settings["ban_words"]) {
        if (word != "") m_settings.banWords.push_back(FromUtf8(word.asString()));
    }
    // Which kinds show is told only to the client at large.
    const Json::Value shared = ReadObject(ToUtf8(business::GetCommonInfo(L"DanmukuProperty").Str()));
    for (const auto& [name, position] :
         {std::pair("flowShow", DANMU_SCROLL), {"topShow", DANMU_TOP}, {"bottomShow", DANMU_BOTTOM}}) {
        if (shared[name] == false) m_settings.hiddenPositions.insert(position);
    }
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
        Comment comment{.text = FromUtf8(item["content"].asString())};
        if (item["content_style"] != "") {
            const Json::Value style = ReadObject(item["content_style"].asString());
            if (style["color"].isString())
                comment.color = comment.endColor = std::strtoul(style["color"].asCString(), nullptr, 16) & kWhite;
            if (style["position"].isInt()) comment.position = style["position"].asInt();
        }
        comments[{item["time_offset"].asInt(), item["id"].asString() + item["content"].asString()}] = std::move(comment);
    }
    return comments;
}

// A segment may come again and again, and may be long.
void DanmuRenderer::AddSegment(const std::string& json) {
    if (json == m_lastSegment) return;
    m_lastSegment = json;
    LQ_WorkThread_Dispatch([this, json, video = m_video] {
        Standin::PostTask([this, video, comments = ReadSegment(json)]() mutable {
            if (video != m_video) return;
            m_comments.merge(comments);
            Invalidate();
        });
    });
}

void DanmuRenderer::AddLead(const std::string& json) {
    AddNow({.text = FromUtf8(ReadObject(json)["content"].asString()), .color = kLeadColor, .endColor = kLeadColor});
}

void DanmuRenderer::AddOwn(const DanmuSendStyle& style) {
    const auto [start, end] = style.color.gradientColor;
    const bool plain = start == kWhite && end == kWhite;
    AddNow({.text = style.text,
            .color = plain ? style.color.color : start,
            .endColor = plain ? style.color.color : end,
            .position = style.position,
            .own = true});
}

void DanmuRenderer::LoadEmoji(const Danmuku::InterAction::EmojiListItem& emoji) {
    if (m_emoji.contains(emoji.emojiName)) return;
    LQ::StartRequest({.url = ToUtf8(emoji.emojiPicUrl)}, [this, name = emoji.emojiName](const LQ::Response& response) {
        Picture picture;
        if (!DecodePicture(response.body.data(), response.body.size(), 1, &picture)) return;
        Standin::PostTask([this, name, picture = std::move(picture)] {
            m_emoji[name] = picture;
            Invalidate();
        });
    });
}

void DanmuRenderer::AddNow(Comment comment) {
    const auto now = static_cast<int64_t>(PlayEngine::Main().GetPosition() * 1000);
    m_comments[{now, std::to_string(m_comments.size())}] = std::move(comment);
    Invalidate();
}

int DanmuRenderer::PositionOf(const Comment& comment) const {
    const bool stands = comment.position == DANMU_TOP || comment.position == DANMU_BOTTOM;
    return stands && (m_settings.vertical || comment.own) ? comment.position : DANMU_SCROLL;
}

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
void DanmuRenderer::Arrange() {
    const int fitting = std::max(1, (Bottom() - Top()) / LaneHeight());
    AnnounceFittingLines(fitting);
    const int lanes = std::clamp(m_settings.lines, 1, fitting);
    std::map<int, std::vector<double>> freeFrom;  // by position and lane
    Standing standing;
    for (const bool runs : {false, true}) {
        for (auto& [key, comment] : m_comments) {
            const int position = PositionOf(comment);
            if ((position == DANMU_SCROLL) != runs) continue;
            comment.lane = -1;
            if (!IsWanted(comment)) continue;
            const double time = static_cast<double>(key.first);
            std::wstring text = comment.text;
            TakeEmoji(text);
            comment.width = std::min<int>(GuessWidth(text, m_settings.fontSize), m_area.cx);
            std::vector<double>& laneTimes = freeFrom.try_emplace(position, lanes, 0.0).first->second;
            std::vector<double> times = laneTimes;
            if (runs) CloseCrossedLanes(standing, comment, time, times);
            if (std::ranges::min(times) > time) times = laneTimes;  // rather crossed than not there
            const auto firstFree = std::ranges::find_if(times, [&](double from) { return from <= time; });
            if (firstFree == times.end() && !comment.own) continue;
            const auto lane = runs || firstFree == times.end() ? std::ranges::min_element(times) : firstFree;
            comment.lane = static_cast<int>(lane - times.begin());
            laneTimes[comment.lane] = time + (runs ? (comment.width + 2 * m_settings.fontSize) / PixelsPerMs() : kStandingMs);
            // One that the user sends moves no other.
            if (position == DANMU_TOP && !comment.own) standing.emplace(time, &comment);
        }
    }
}

// Those in which the running comment would cross one that stands at the top.
void DanmuRenderer::CloseCrossedLanes(const Standing& standing, const Comment& running, double start,
                                      std::vector<double>& times) const {
    const auto last = standing.upper_bound(start + 2 * m_settings.lifeMs);
    for (auto each = standing.lower_bound(start - kStandingMs); each != last; ++each) {
        const auto& [from, other] = *each;
        const double headArrives = start + (m_area.cx - other->width) / 2 / PixelsPerMs();
        const double tailLeaves = start + (running.width + (m_area.cx + other->width) / 2) / PixelsPerMs();
        if (headArrives < from + kStandingMs && tailLeaves > from) times[other->lane] = std::numeric_limits<double>::max();
    }
}

void DanmuRenderer::Place(double nowMs) {
    const double oldest = nowMs - std::max(2 * m_settings.lifeMs, kStandingMs);  // none is wider than the picture
    const auto alpha = static_cast<ARGB>(std::lround(std::clamp(m_settings.opacity, 0.0, 1.0) * 255)) << 24;
    const int top = Top() + m_settings.fontSize / 4;
    for (auto each = m_comments.lower_bound({static_cast<int64_t>(oldest), ""}); each != m_comments.end(); ++each) {
        const double age = nowMs - static_cast<double>(each->first.first);
        if (age < 0) break;
        const Comment& comment = each->second;
        const int position = PositionOf(comment);
        const int x =
            position == DANMU_SCROLL ? m_area.cx - static_cast<int>(age * PixelsPerMs()) : (m_area.cx - comment.width) / 2;
        const int y = position == DANMU_BOTTOM ? Bottom() - (comment.lane + 3) * LaneHeight()  // above the subtitles
                                               : top + comment.lane * LaneHeight();
        if (comment.lane < 0 || (position == DANMU_SCROLL ? x + comment.width <= 0 : age >= kStandingMs)) continue;
        const bool colored = m_settings.colored || comment.own;
        m_shown.push_back({comment.text,
                           {x, y, x + comment.width, y + LaneHeight()},
                           alpha | (colored ? comment.color : kWhite),
                           alpha | (colored ? comment.endColor : kWhite),
                           comment.own});
    }
}

std::map<size_t, const Picture*> DanmuRenderer::TakeEmoji(std::wstring& text) const {
    std::map<size_t, const Picture*> places;
    for (size_t start = text.find(L'['); start != std::wstring::npos; start = text.find(L'[', start + 1)) {
        const auto emoji = m_emoji.find(text.substr(start, text.find(L']', start) - start + 1));
        if (emoji == m_emoji.end()) continue;
        text.replace(start, emoji->first.size(), 1, L'\u3000');
        places[start] = &emoji->second;
    }
    return places;
}

void DanmuRenderer::Draw(cairo_t* context, const Shown& shown) const {
    const auto size = static_cast<float>(m_settings.fontSize), height = static_cast<float>(LaneHeight());
    const auto left = static_cast<float>(shown.rect.left), top = static_cast<float>(shown.rect.top);
    const ARGB black = shown.color & 0xFF000000;
    std::wstring text = shown.text;
    const auto emoji = TakeEmoji(text);
    const TextBlock block{.font = {.pixels = size, .weight = 700}, .text = text};
    for (const auto& [place, picture] : emoji) {
        const SIZE pixels{picture->width, picture->height};
        const RectF square{left + MeasureCarets(block.font, text)[place], top + (height - size) / 2, size, size};
        DrawPixels(context, picture->pixels.data(), pixels, WholeArea(pixels), square, (black >> 24) / 255.0);
    }
    DrawTextBlock(context, block, black, left + 1, top + 1);
    if (!shown.own) return DrawTextBlock(context, block, shown.color, left, top);

    // The user's own have a frame, and may run from one colour to another.
    const auto width = static_cast<float>(MeasureTextBlock(block).cx);
    cairo_save(context);
    cairo_rectangle(context, left - height, top, width + 2 * height, height);
    cairo_clip(context);
    cairo_push_group(context);
    DrawTextBlock(context, block, 0xFF000000, left, top);
    SetSourceColor(context, 0xFF000000);
    AddRoundRect(context, {left - height / 3, top + 0.5f, width + height * 2 / 3, height - 1}, height / 2, height / 2);
    cairo_set_line_width(context, 1);
    cairo_stroke(context);
    cairo_pattern_t* shape = cairo_pop_group(context);
    SetSourceGradient(context, {left, top, left + width, top, {shown.color, shown.endColor}});
    cairo_mask(context, shape);
    cairo_pattern_destroy(shape);
    cairo_restore(context);
}
