// Draws the danmu over the test picture. Where a comment stands follows from the play time alone, so comments stand still in
// a pause and jump with a seek.
#pragma once

#include "Client/Larder/PictureData.h"
#include "Client/Viduvade/DanmukuController.h"
#include "Windows/Graphics.h"

#include <map>
#include <set>
#include <tuple>

class DanmuRenderer final : IPicDataCallback {
public:
    static DanmuRenderer& Get();

    void BeginVideo();
    void SetOpen(bool open);
    void SetState(DanmuRenderState state);
    DanmuRenderState GetState() const { return m_state; }
    void SetSettings(const std::string& json);
    void SetDisplayArea(const std::string& json);

    void AddSegment(const std::string& json);
    void AddLead(const std::string& json);
    void AddOwn(const DanmuSendStyle& style);
    // Its name, such as "[微笑]", shows as the picture in every comment once that has come.
    void LoadEmoji(const Danmuku::InterAction::EmojiListItem& emoji);

    struct Shown {
        std::wstring text;
        RECT rect;  // pixels of the video window
        ARGB color, endColor;
        bool own;
    };
    // What the last picture showed.
    const std::vector<Shown>& GetShown() const { return m_shown; }

private:
    struct Comment {
        std::wstring text;
        uint32_t color = 0xFFFFFF, endColor = 0xFFFFFF;
        int position = DANMU_SCROLL;
        bool own = false;
        int width = 0, lane = 0;
    };
    using Comments = std::map<std::pair<int64_t, std::string>, Comment>;  // by milliseconds and id
    struct Emoji {
        std::wstring url;
        Picture picture;  // of the comments' height; empty until it has come
    };

    using Look = std::tuple<std::wstring, ARGB, ARGB, bool>;  // text, colours, own
    using Grid = std::tuple<LONG, int, int, double, bool>;    // what lanes depend on

    struct Settings {
        int lines = 4, fontSize = 20;
        double lifeMs = 8000;  // to cross the picture
        double opacity = 1, topMargin = 0;
        bool colored = true, vertical = false;
        std::set<int> hiddenPositions;
        std::vector<std::wstring> banWords;
    };

    // Shares of the height that stay free.
    struct Edges {
        double top = 0, bottom = 0;
        bool operator==(const Edges&) const = default;
    };

    DanmuRenderer();
    void Paint(cairo_t* context, SIZE area, double seconds);
    static Comments ReadSegment(const std::string& json);
    void AddNow(Comment comment);
    void Invalidate();

    int PositionOf(const Comment& comment) const;
    bool IsWanted(const Comment& comment) const;
    int Top() const { return static_cast<int>(m_area.cy * std::max(m_settings.topMargin, m_edges.top)); }
    int Bottom() const { return static_cast<int>(m_area.cy * (1 - m_edges.bottom)); }
    int LaneHeight() const { return m_settings.fontSize * 3 / 2; }
    double PixelsPerMs() const { return m_area.cx / m_settings.lifeMs; }
    void AnnounceFittingLines(int lines);
    void Arrange(double nowMs);
    bool IsPlaced(const Comment& comment, double time) const;
    void Measure(Comment& comment) const;
    void CloseCrossedLanes(const Comment& comment, double time, std::vector<double>& times) const;
    int RowOf(const Comment& comment, int lane) const;
    double LongestMs() const;
    void Place(double nowMs);
    void FetchEmoji(const std::wstring& url);
    void OnGetPicDataFinished(int, const wchar_t* url, const wchar_t* file, int) override;
    // Leaves a square in the text for each, by its place there.
    std::map<size_t, const Picture*> TakeEmoji(std::wstring& text) const;
    RECT GetDrawnPlace(const Shown& shown) const;
    Picture DrawAlone(Shown shown) const;
    void Draw(cairo_t* context, const Shown& shown) const;

    Comments m_comments;
    std::multimap<double, Comment*> m_placed;  // those that have found room, by milliseconds
    std::map<std::wstring, Emoji> m_emoji;     // by name
    Settings m_settings;
    Edges m_edges;
    DanmuRenderState m_state = DanmuRenderState::None;
    bool m_open = false;
    unsigned m_video = 0;
    std::string m_lastSegment;
    SIZE m_area{};            // for which the lanes were given out; empty: they must be given anew
    double m_arrangedMs = 0;  // the play time at which they were
    Grid m_grid;              // for which they were
    int m_fittingLines = 0;   // as last announced
    std::vector<Shown> m_shown;
    std::map<Look, Picture> m_drawn;  // what the last picture showed
};
