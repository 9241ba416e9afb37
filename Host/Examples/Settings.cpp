// The settings popup and a film in three languages.
#include "Client/Corva/Corva.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Stage.h"

namespace {

constexpr const wchar_t *kFilmId = L"riverfilm", *kFilm = L"zelvan://sso/cid=riverfilm&vid=river_zh";

// Adds one video per language. All share the cid and carry the same list of versions, so whichever
// is played, the other two are on offer.
void AddFilm() {
    constexpr struct {
        const wchar_t *name, *vid;
    } kVersions[] = {{L"普通话", L"river_zh"}, {L"英语", L"river_en"}, {L"粤语", L"river_yue"}};
    // Grows to {"name":"普通话",...},{"name":"英语",...},{"name":"粤语",...}: the first entry finds the
    // list empty and gets no comma before it.
    std::wstring list;
    for (const auto& [name, vid] : kVersions)
        list += FormatText(LR"(%s{"name":"%s","cid":"%s","vid":"%s"})", list.empty() ? L"" : L",", name, kFilmId, vid);
    // A second loop, since each video needs the finished list and not the part built so far.
    for (const auto& [name, vid] : kVersions) {
        Standin::AddVideo({.vid = vid,
                           .cid = kFilmId,
                           .title = FormatText(L"大河（%s）", name),
                           .duration = 5400,
                           .enhancedDefinitions = {L"shd", L"fhd"},
                           .languages = LR"({"languages":[)" + list + L"]}"});
    }
}

const AddToWorld world([] {
    AddFilm();
    Standin::SetAnswer(L"GetCacheEnableD2D", 1);  // the highest speeds
});

// The pointer goes to the video before the button is looked for, so that the bar is up when its
// absence is judged.
void OpenSettings(Stage& stage, const wchar_t* video) {
    stage.Play(video);
    stage.Hover(stage.VideoPoint());
    if (stage.IsAbsent(L"Btn_PlayConfig")) stage.Notify(L"ShowRightPanel", L"0");  // it leaves a narrow bar no room
    stage.Hover(L"Btn_PlayConfig");
    stage.WaitFor(L"rbgScale");
}

const AddScenes scenes{
    {"settings", "the settings popup", [](Stage& stage) { OpenSettings(stage, kFirstEpisode); }},
    {"audio-language", "the settings of a film in three languages",
     [](Stage& stage) {
         OpenSettings(stage, kFilm);
         stage.Hover(L"rbgLanguage");
         // Replaces rbgScale as the scene's subject, so both halves of this condition are asked
         // again once the scene has settled.
         stage.WaitUntil("a choice of languages",
                         [&] { return stage.IsShown(L"rbgLanguage") && stage.IsEnabled(L"rbgLanguage"); });
     }},
    {"danmu-settings", "the danmu page of the settings",
     [](Stage& stage) {
         OpenSettings(stage, kFirstEpisode);
         stage.Click(L"btnShowDanmuSetting");
         stage.Advance(8000);  // until comments cross the video
         stage.WaitFor(L"sliderFontNumber");
     },
     Variants::Classic},
};

}  // namespace
