// The page of the popup over the episodes button.
#include "Client/Plexa/ScriptPage.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/PageColors.h"
#include "Host/Examples/Stage.h"

namespace {

// Lays out the episodes of a series as a grid of buttons and sizes the popup around it. The player
// passes a video to UpdateVideoInfo; Show finds the videos with the same cid, rebuilds all cells
// and reports the size it needs. No state is kept between calls, so each update must carry the
// full description of the video.
constexpr LONG kSide = 12, kHeading = 44, kGap = 4, kCellHeight = 36;

struct Grid {
    LONG columns, cellWidth;
};
// With gaps and sides the roomy grid is 3 * 136 - 4 + 24 = 428 wide, the small one 6 * 40 - 4 + 24
// = 260.
constexpr Grid kRoomy{3, 132}, kSmall{6, 36};

// clang-format off
constexpr ElementLayout kPage{.name = L"EpisodesPage", .fillParent = true, .background = {.image = L"platformres:ctrlbar_btn\\wndVolume.gft"}, .children = {
    {.kind = Kind::Static, .name = L"briefTitle", .anchor = Anchor::TopLeftToRight, .size = {0, kHeading}, .margin = {kSide + 2, 0, kSide, 0},
     .textColor = kText, .font = {10.5, L"", 700}, .endEllipsis = true},
    {.name = L"briefEpisodes", .anchor = Anchor::All, .margin = {kSide, kHeading, 0, 0}},
}};

constexpr ElementLayout kCell{.kind = Kind::Button, .background = {.color = 0xFF3A3A44, .corners = {4, 4}}, .textColors = {kText, kAccent, kAccent},
                              .font = {9.5}, .cursor = L"hand"};
// clang-format on

class EpisodesPage final : public ScriptPage {
public:
    EpisodesPage() : ScriptPage(kPage) {}

private:
    void OnOpen() override {
        Define("UpdateVideoInfo", [this](const ScriptValue& arguments) { Show(arguments[0]); });
        Define("ClearVideoAllData", [this] { RemoveChildren(L"briefEpisodes"); });
    }
    void OnNativeReady() override {}

    // A single video, or one without a cid, matches no episodes: the popup then holds only its
    // heading, with the video's title if it is single.
    void Show(const ScriptValue& video) {
        const std::wstring cid = video["cid"].Text().Str();
        const bool isSingle = video["isSingleVideoMode"].Bool(), isSmall = video["isSmallMode"].Bool();
        const auto episodes = Standin::FindVideos(
            [&](const auto& other) { return !isSingle && !cid.empty() && other.cid == cid && !IsExtra(other); });
        const auto [columns, cellWidth] = isSmall ? kSmall : kRoomy;
        SetText(L"briefTitle", isSingle ? video["title"].Text() : CString(FormatText(L"选集（%d）", episodes.size())));
        // Cells are named after their vid, so the old ones must go before the same names are added
        // again.
        RemoveChildren(L"briefEpisodes");
        LONG count = 0;
        for (const Standin::VideoRecord& episode : episodes) {
            const CString name = L"brief-" + episode.vid;
            ElementLayout cell = kCell;
            // The count still starts at 0 here: the fourth episode of the roomy grid has 3 % 3 = 0
            // and 3 / 3 = 1 and lands at 0, 40. It is raised before the label, which counts from
            // 1.
            cell.position = {count % columns * (cellWidth + kGap), count / columns * (kCellHeight + kGap)};
            cell.size = {cellWidth, kCellHeight};
            Add(L"briefEpisodes", cell, name);
            ++count;
            SetText(name, (isSmall ? std::to_wstring(count) : GetLabel(episode, count)).c_str());
            if (episode.vid == video["vid"].Text().Str()) SetTextColor(name, kAccent);
            // Takes copies, because the list of episodes is local to this call and the click comes
            // later.
            OnClick(name, [cid, vid = episode.vid] { ChooseVideo(cid, vid); });
        }
        // Rounds up, so a partly filled last row counts: 13 episodes in 3 columns need 5 rows.
        const LONG rows = (count + columns - 1) / columns;
        // The gap after the last column and row is taken off again. Twelve episodes in the roomy
        // grid need a height of 44 + 4 * 40 - 4 + 12 = 212; without rows only the heading's 44
        // remain.
        Native("setSize", 2 * kSide + columns * (cellWidth + kGap) - kGap,
               kHeading + (rows > 0 ? rows * (kCellHeight + kGap) - kGap + kSide : 0));
    }

    // Tells videos that carry the series' cid but are missing from its episode list. Videos of any
    // other cid are never extras.
    static bool IsExtra(const Standin::VideoRecord& video) {
        return video.cid == kSeriesId && std::ranges::count(GetEpisodes(), video.vid, &Episode::vid) == 0;
    }

    // The number is used only for known episodes; others show their own title.
    static std::wstring GetLabel(const Standin::VideoRecord& video, int number) {
        const auto known = std::ranges::find(GetEpisodes(), video.vid, &Episode::vid);
        return known == GetEpisodes().end() ? video.title : FormatText(L"第%d集 %s", number, known->subtitle);
    }
};

const AddToWorld world([] { Standin::RegisterScriptPage<EpisodesPage>("video-brief"); });

void OpenEpisodes(Stage& stage) {
    stage.Hover(stage.VideoPoint());
    stage.Hover(L"btnVideoBrief");
    stage.WaitFor(L"brief-a0016");
}

const AddScenes scenes{
    {"episodes", "the episodes over their button, after the fifth was chosen",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         OpenEpisodes(stage);
         stage.Click(L"brief-a0016");
         stage.Advance(1000);
         // The popup is opened afresh, so that its cells are coloured for the episode now playing.
         OpenEpisodes(stage);
         stage.WaitUntil("the fifth episode", [&] {
             CComBSTR vid;
             ZV_GetMainMediaCtrl()->GetVid(&vid);
             return vid == CComBSTR(L"a0016") && stage.IsShown(L"brief-a0016");
         });
     }},
};

}  // namespace
