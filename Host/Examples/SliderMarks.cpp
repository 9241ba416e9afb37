/*
 * Puts a half-hour film into the example world whose highlights, hidden videos and star scenes
 * mark the seek slider, and adds the scenes that show these marks. The scenes start the film or
 * one of its hidden videos by the launch texts of the header. PointOnSlider turns a second of the
 * film into a screen point, and relies on the film having the length kMarkedFilmSeconds.
 * ChooseFirstStar is a scene of its own and also the first half of another, which then opens the
 * list of stars again.
 */
#include "Host/Examples/SliderMarks.h"

#include "Client/Viduvade/Control.h"
#include "Host/Examples/Pictures.h"
#include "Host/Examples/Stage.h"

namespace {

// Used both for a highlight of the film and for the point that the scene hovers over; the preview
// needs the two to agree.
constexpr int kShownHighlight = 720;

Standin::Highlight Highlight(int second, const wchar_t* scene, const wchar_t* title) {
    return {second, title, CoverUrl(scene, {296, 168})};
}

// It is a video of its own, too.
Standin::HiddenVideo AddHiddenVideo(int number, int start, int seconds, const wchar_t* title) {
    // The number becomes part of the vid: 1 gives summit_view1, which kHiddenVideo plays and the
    // list scene waits for as hidden-summit_view1.
    const std::wstring vid = FormatText(L"summit_view%d", number);
    Standin::AddVideo({.vid = vid, .title = title, .duration = seconds});
    // The span is given as start and end, not as start and length: 90 and 95 seconds become 90 to
    // 185.
    return {start, start + seconds, vid, title, CoverUrl(title, {416, 234})};
}

// The type is the number of stars, so a group of two gets 2. The segments are shared by all names
// in it.
OnlySeeHimStarGroup Group(std::initializer_list<const wchar_t*> names, std::vector<OnlySeeHimSegment> scenes) {
    OnlySeeHimStarGroup group{.type = static_cast<int>(names.size()), .segments = std::move(scenes)};
    for (const wchar_t* name : names)
        group.stars.push_back(std::make_shared<OnlySeeHimStar>(OnlySeeHimStar{name, PortraitUrl(name)}));
    return group;
}

void AddFilm() {
    // The hidden videos are added while this argument is being built, so all five are in the world
    // before the film that refers to them.
    Standin::AddVideo({
        .vid = L"summit_full",
        .cid = L"summit",
        .title = L"向顶峰",
        .duration = kMarkedFilmSeconds,
        .highlights = {Highlight(270, L"大本营", L"队伍在大本营集合"),
                       Highlight(kShownHighlight, L"冰裂缝", L"绳队跨过冰裂缝，向导回头拉住了最后一个人"),
                       Highlight(1170, L"暴风雪", L"暴风雪中的一夜"), Highlight(1620, L"日出", L"顶峰的日出")},
        .hiddenVideos = {AddHiddenVideo(1, 90, 95, L"向导的头盔相机"), AddHiddenVideo(2, 540, 140, L"航拍冰川"),
                         AddHiddenVideo(3, 900, 75, L"帐篷里的晚饭"), AddHiddenVideo(4, 1350, 210, L"大本营的守望"),
                         AddHiddenVideo(5, 1710, 60, L"顶峰环景")},
        .starGroups = {Group({L"林溪"}, {{420, 435}, {780, 960}, {1260, 1440}, {1590, 1780}}),
                       Group({L"石岩"}, {{30, 45}, {300, 510}, {1020, 1230}}),
                       Group({L"林溪", L"石岩"}, {{660, 780}, {1590, 1700}}), Group({L"林溪", L"石岩", L"云生"}, {{1590, 1660}}),
                       Group({L"云生"}, {{150, 260}, {1590, 1660}})},
    });
}

void OpenStars(Stage& stage) {
    stage.Hover(stage.VideoPoint());
    stage.Hover(L"btn_OnlySee");
    stage.WaitFor(L"starname");
}

void ChooseFirstStar(Stage& stage) {
    stage.Play(kMarkedFilm);
    // A narrow bar drops the button; the danmu input gives its room when danmu are off.
    if (!stage.IsShown(L"btn_OnlySee")) stage.Click(L"Btn_BulletCurtain");
    // Asked a second time, because full screen is needed only if switching danmu off did not make
    // enough room.
    if (!stage.IsShown(L"btn_OnlySee")) {
        stage.Click(L"btnFullScreen");
        stage.Advance(6000);  // until the notice of that has gone
    }
    OpenStars(stage);
    stage.Click(L"btn_item_click");
    stage.WaitFor(L"RocketTip");
}

const AddToWorld world(AddFilm);

const AddScenes scenes{
    {"highlights", "dots on the seek slider, and the preview of one",
     [](Stage& stage) {
         stage.Play(kMarkedFilm);
         stage.Hover(stage.VideoPoint());
         stage.Hover(PointOnSlider(stage, kShownHighlight));
         stage.WaitFor(L"Poster");
     }},
    {"hidden-video-marks", "the play reaches a scene that hides another video",
     [](Stage& stage) {
         // One second before the second hidden video's span, which begins at 540, so the play soon
         // runs into it.
         stage.Play(kMarkedFilm + std::wstring(L"&start=539"));
         stage.WaitFor(L"bubble_text_right");
     },
     Variants::Classic},
    {"hidden-video-buttons", "a hidden video, with the ways back and to all others",
     [](Stage& stage) {
         stage.Play(kHiddenVideo);
         stage.WaitFor(L"SwitchToFullVideoButton");
         stage.WaitFor(L"AllHideVideosButton");
     }},
    {"hidden-videos", "the list of all hidden videos",
     [](Stage& stage) {
         stage.Play(kHiddenVideo);
         stage.Click(L"AllHideVideosButton");
         stage.WaitFor(L"hidden-summit_view1");
     }},
    {"only-see-him", "the stars whose scenes may be watched alone, with one chosen",
     [](Stage& stage) {
         ChooseFirstStar(stage);
         stage.Advance(4000);
         // Makes starname the scene's subject in place of RocketTip, which ChooseFirstStar waited
         // for.
         OpenStars(stage);
     },
     Variants::Classic},
    {"only-see-him-rocket", "the play skips to the next scene of the chosen star", ChooseFirstStar, Variants::Classic},
};

}  // namespace

POINT PointOnSlider(User& user, int second) {
    const RECT slider = user.RectOf(L"NewPlayerProgressSliderBar"), video = user.RectOf(L"PlayerContainer");
    // Only the part of the slider that lies within the video counts, as the slider may reach
    // beyond it.
    const LONG left = std::max(slider.left, video.left), right = std::min(slider.right, video.right);
    // Multiplies before dividing, since the integer quotient second / 1800 would be 0 for nearly
    // the whole film. From 100 to 1000, second 720 gives 100 + 900 * 720 / 1800 = 460.
    return {left + (right - left) * second / kMarkedFilmSeconds, (slider.top + slider.bottom) / 2};
}
