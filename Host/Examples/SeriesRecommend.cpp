// The page that recommends a further series. Its data is the text that it shows.
#include "Client/Plexa/ScriptPage.h"
#include "Host/Examples/Stage.h"

namespace {

// clang-format off
const ElementLayout kLayout{.fillParent = true, .children = {
    {.kind = Kind::Static, .position = {16, 12}, .text = L"接下来可以看", .textColor = 0xFFAAAAB4},
    {.kind = Kind::Button, .name = L"SeriesClose", .anchor = Anchor::TopRight, .size = {16, 16}, .margin = {0, 12, 12, 0},
     .images = {L"platformres:Common\\web_close.svg"}, .cursor = L"hand"},
    {.anchor = Anchor::All, .margin = {16, 40, 16, 16}, .background = {.color = 0xFF2B5C8A, .gradientTo = 0xFF15303F, .corners = {4, 4}}, .children = {
        {.kind = Kind::Static, .name = L"SeriesText", .anchor = Anchor::LeftCenterToRight, .margin = {12, 0, 12, 0},
         .textColor = 0xFFFFFFFF, .font = {14}, .textAlign = 1, .endEllipsis = true},
    }},
}};
// clang-format on

class SeriesPage final : public ScriptPage {
public:
    SeriesPage() : ScriptPage(kLayout) {}

private:
    void OnOpen() override {
        // The caller passes the series text as the first argument. It goes into the label
        // unchanged, and the layout's endEllipsis cuts one that is too long for the row.
        Define("showRecommend", [this](const ScriptValue& arguments) { SetText(L"SeriesText", arguments[0].Text()); });
        // The click is only reported to the player; nothing on this page hides it.
        OnClick(L"SeriesClose", [this] { Native("onClose"); });
    }
};

// The constant exists for its initialiser, which registers the page before any scene plays. The
// key is independent of the scene's name below.
const bool registered = Standin::RegisterScriptPage<SeriesPage>("series-recommand");

const AddScenes scenes{
    {"series-recommendation", "the float that recommends a further series",
     [](Stage& stage) {
         // Order matters here: the player must exist before it can be notified, and the wait comes
         // last because the last awaited element is what the scene is checked for at its end.
         stage.Play(kFirstEpisode + std::wstring(L"&command=11201"));  // maximised, as the float needs a large video
         stage.Notify(L"ShowRightPanel", L"0");
         stage.Notify(L"OpenSeriesRecommend", L"大河上下 全10集");
         stage.WaitFor(L"SeriesText");
     }},
};

}  // namespace
