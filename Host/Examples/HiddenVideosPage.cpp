// The list of hidden videos, as a script page: a row of tiles that turns its pages.
#include "Client/Corva/Corva.h"
#include "Client/Plexa/ScriptPage.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/PageColors.h"
#include "Src/Controls/Images/Pictures.h"

namespace {

// Shows hidden videos as a row of tiles, with arrows where they don't all fit. The script calls
// UpdateHideHighlight303Data, Take replaces the stored list, and ShowFrom rebuilds the visible
// part of the row. Arrow clicks and size changes end in ShowFrom too, which alone sets m_first and
// m_fitting after the start and so keeps tiles and arrows in step. A click on a tile opens its
// video, or hides the window if that video is already playing.
constexpr SIZE kCover{208, 117};
constexpr LONG kGap = 16;

// clang-format off
constexpr ElementLayout Arrow(const wchar_t* name, const wchar_t* text, LONG fromRight) {
    // Each arrow is 26 wide, so the one at 34 from the right leaves a gap of 8 beside the one at
    // 0. Both stay hidden until ShowFrom knows whether there is more than one page.
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::TopRight, .size = {26, 26}, .margin = {0, 0, fromRight, 0},
            .background = {.color = 0x33FFFFFF, .corners = {13, 13}}, .text = text, .textColors = {kText, kAccent, kAccent},
            .font = {10.5}, .cursor = L"hand", .hidden = true};
}

constexpr ElementLayout Tag(const wchar_t* name, Anchor anchor, LONG width, DWORD color, const wchar_t* text = nullptr) {
    // A tag lies over the cover and lets the mouse through, so that the tile below still gets
    // hover and click.
    return {.kind = Kind::Button, .name = name, .anchor = anchor, .size = {width, 20}, .margin = {6, 6, 6, 6},
            .background = {.color = color, .corners = {3, 3}}, .text = text, .textColors = {0xFFFFFFFF}, .font = {8},
            .mouseTransparent = true};
}

constexpr ElementLayout kPage{.name = L"HiddenVideosPage", .anchor = Anchor::BottomLeftToRight, .size = {0, 186}, .children = {
    {.kind = Kind::Static, .name = L"hiddenHeading", .textColor = kText, .font = {12, L"", 700}},
    Arrow(L"hiddenEarlier", L"‹", 34),
    Arrow(L"hiddenLater", L"›", 0),
    {.kind = Kind::StackPanel, .name = L"hiddenTiles", .position = {0, 36}, .autoWidth = true, .autoHeight = true,
     .orientation = Orientation::Horizontal},
}};

// The page's height of 186 is the stack's offset of 36 plus this 150, so a change to one needs the
// other. The right margin is the gap that CountFitting reckons with.
constexpr ElementLayout kTile{.size = {kCover.cx, 150}, .margin = {0, 0, kGap, 0}, .background = {.color = 0xFF26262C},
                              .cursor = L"hand", .takesMouse = true, .children = {
    {.size = kCover, .mouseTransparent = true, .children = {
        {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"cover", .size = kCover},
        Tag(L"playing", Anchor::TopLeft, 58, kAccent, L"正在播放"),
        Tag(L"time", Anchor::TopRight, 44, 0x99000000),
    }},
    {.kind = Kind::Static, .name = L"title", .position = {8, 123}, .size = {kCover.cx - 16, 22}, .font = {10.5}, .endEllipsis = true,
     .mouseTransparent = true},
}};
// clang-format on

class HiddenVideosPage final : public ScriptPage {
public:
    HiddenVideosPage() : ScriptPage(kPage) {}

private:
    struct Video {
        CString title, cover, vid, time;
    };

    void OnOpen() override {
        Define("UpdateHideHighlight303Data", [this](const ScriptValue& arguments) { Take(arguments[0]); });
        // The start may fall below 0 here or past the end in the next handler; ShowFrom brings it
        // back into range.
        OnClick(L"hiddenEarlier", [this] { ShowFrom(m_first - m_fitting); });
        OnClick(L"hiddenLater", [this] { ShowFrom(m_first + m_fitting); });
        OnMessage(L"HiddenVideosPage", YWM_SIZECHANGED, [this](const tagBaseArg&) {
            // The row is rebuilt only when another number of tiles fits, and with After, so that
            // tiles are not removed and added in the middle of the size message.
            if (CountFitting() != m_fitting) After(0, [this] { ShowFrom(m_first); });
        });
    }

    void Take(const ScriptValue& data) {
        // This must be set before ShowFrom, because AddTile compares each video with it.
        m_playing = data["cur_play_vid"].Text();
        m_videos.clear();
        for (const ScriptValue& video : data["hide_videos"].Items()) {
            m_videos.push_back({video["video_title"].Text(), video["video_img_url"].Text(), video["video_vid"].Text(),
                                video["video_play_time"].Text()});
        }
        SetText(L"hiddenHeading", FormatText(L"全部隐藏视角（%d）", m_videos.size()).c_str());
        const auto playing = static_cast<int>(std::ranges::find(m_videos, m_playing, &Video::vid) - m_videos.begin());
        // The row starts at the beginning if that already shows the playing video. With 10 videos
        // and room for 4, index 2 gives a start of 0, while index 7 is passed on and limited to 6,
        // which shows 6 to 9.
        ShowFrom(playing < CountFitting() ? 0 : playing);
    }

    int CountFitting() const {
        SIZE size;
        GetRoot()->GetSize(&size);
        // The last tile needs no gap after it, so one gap is added to the width before dividing:
        // 880 gives 896 / 224 = 4, while 879 gives 3. At least one tile is shown, however narrow
        // the page.
        return std::max<int>(1, (size.cx + kGap) / (kCover.cx + kGap));
    }

    void ShowFrom(int first) {
        const int count = static_cast<int>(m_videos.size());
        m_fitting = CountFitting();
        // The last page is filled up rather than left short: going on from 4 with 10 videos and
        // room for 4 asks for 8 and gets 6. With fewer videos than places the inner result is
        // negative, so the limit to 0 has to come last.
        m_first = std::max(0, std::min(first, count - m_fitting));
        // The old tiles go first, as the new ones may carry the same names.
        RemoveChildren(L"hiddenTiles");
        for (int index = m_first; index < std::min(count, m_first + m_fitting); ++index) AddTile(m_videos[index]);
        for (const wchar_t* arrow : {L"hiddenEarlier", L"hiddenLater"}) SetHidden(arrow, count <= m_fitting);
        SetEnabled(L"hiddenEarlier", m_first > 0);
        SetEnabled(L"hiddenLater", m_first + m_fitting < count);
    }

    void AddTile(const Video& video) {
        // The children are reached by paths that begin with this name, so the ids within a row
        // have to differ.
        const CString tile = L"hidden-" + video.vid;
        const bool plays = video.vid == m_playing;
        // The playing video keeps the accent colour when the pointer leaves; the others go back to
        // the plain one.
        const auto light = [=, this](bool on) { SetTextColor(tile + L"/title", on || plays ? kAccent : kText); };
        Add(L"hiddenTiles", kTile, tile);
        SetText(tile + L"/title", video.title);
        SetText(tile + L"/time", video.time);
        SetHidden(tile + L"/playing", !plays);
        light(false);
        if (const auto cover = Find<IYWUrlImageStatic>(tile + L"/cover")) cover->SetUrl(video.cover);
        OnEvent(tile, YWE_MOUSEENTER, [=] { light(true); });
        OnEvent(tile, YWE_MOUSELEAVE, [=] { light(false); });
        // The handler holds its own copy of the video, not a reference into m_videos, which Take
        // clears.
        OnMessage(tile, YWM_CLICK, [=, this](const tagBaseArg&) {
            if (plays)
                Native("OnHideWindow");
            else
                OpenZelvan(L"zelvan://sso/vid=" + base::UrlEncode(video.vid));
        });
    }

    std::vector<Video> m_videos;
    CString m_playing;
    int m_first = 0, m_fitting = 1;
};

const bool registered = Standin::RegisterScriptPage<HiddenVideosPage>("playList-303");

}  // namespace
