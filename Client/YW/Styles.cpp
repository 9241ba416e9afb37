/*
 * Keeps a constant table of named looks for elements and hands out entries by name. An entry names
 * only the fields it needs; the rest keep the defaults from Style, so a text style has no pictures
 * and a scroll bar no font size. FindStyle returns a pointer into the table itself, which exists
 * for the whole run: callers must not free it, and equal names give equal pointers.
 */
#include "Client/YW/Styles.h"

#include "Client/YW/Colors.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace {

// Takes string literals only, because the folder is joined by literal concatenation and the L
// prefix then applies to the joined text: "min_normal.svg" becomes
// L"platformres:ctrlbar_btn\\min_normal.svg". The order of the three arguments must match
// FaceImages.
#define FACES(normal, hover, pressed) \
    {L"platformres:ctrlbar_btn\\" normal, L"platformres:ctrlbar_btn\\" hover, L"platformres:ctrlbar_btn\\" pressed}

// This set and the ones below have names because a full-size entry and its mini twin share them; a
// change here alters both.
constexpr FaceImages kChasing = FACES("chasing_normal.svg", "chasing_hover.svg", "chasing_click.svg");
constexpr FaceImages kChased = FACES("chasing2_normal.svg", "chasing2_hover.svg", "chasing2_click.svg");
constexpr FaceImages kFavorite = FACES("favorite_normal.svg", "favorite_hover.svg", "favorite_click.svg");
constexpr FaceImages kFavored = FACES("favorite2_normal.svg", "favorite2_hover.svg", "favorite2_click.svg");
constexpr FaceImages kDownload = FACES("download_normal.svg", "download_hover.svg", "download_click.svg");
constexpr FaceImages kPhoneWatch = FACES("phone_watch_normal.svg", "phone_watch_hover.svg", "phone_watch_click.svg");
constexpr FaceImages kPhoneWatched = FACES("phone_watch2_normal.svg", "phone_watch2_hover.svg", "phone_watch2_click.svg");
// Replaces the picture's own size, so the mini entries can use the same files as the large ones.
constexpr SIZE kMini{20, 20};
// Written out because these pictures lie in another folder than the one FACES puts in front.
constexpr FaceImages kYes{L"platformres:msgbox\\yes_normal.gft", L"platformres:msgbox\\yes_hover.gft",
                          L"platformres:msgbox\\yes_click.gft"};

// clang-format off
constexpr Style kStyles[] = {
    {.name = L"ctrlbar_min", .images = FACES("min_normal.svg", "min_hover.svg", "min_down.svg")},
    {.name = L"ctrlbar_max", .images = FACES("max_normal.svg", "max_hover.svg", "max_click.svg"),
     .checkedImages = FACES("max2_normal.svg", "max2_hover.svg", "max2_click.svg")},
    {.name = L"ctrlbar_close", .images = FACES("close_normal.svg", "close_hover.svg", "close_click.svg")},
    {.name = L"normal_chasing_button", .images = kChasing, .checkedImages = kChased},
    {.name = L"normal_chasing_button_mini", .images = kChasing, .checkedImages = kChased, .size = kMini},
    {.name = L"normalfavoritebutton", .images = kFavorite, .checkedImages = kFavored},
    {.name = L"normalfavoritebutton_mini", .images = kFavorite, .checkedImages = kFavored, .size = kMini},
    {.name = L"normaldownloadbutton", .images = kDownload},
    {.name = L"normaldownloadbutton_mini", .images = kDownload, .size = kMini},
    {.name = L"normal_phone_watch_button", .images = kPhoneWatch, .checkedImages = kPhoneWatched},
    {.name = L"normal_phone_watch_button_mini", .images = kPhoneWatch, .checkedImages = kPhoneWatched, .size = kMini},
    {.name = L"BulletCurtain", .images = FACES("bg_dangmu_normal.svg", "bg_dangmu_hover.svg", "bg_dangmu_click.svg"),
     .checkedImages = FACES("bg_dangmu_normal.svg", "bg_dangmu_hover.svg", "bg_dangmu_normal.svg"),
     .icons = FACES("dot_normal.svg", "dot_hover.svg", "dot_active.svg"),
     .checkedIcons = FACES("dot_active.svg", "dot_active.svg", "dot_active.svg")},
    {.name = L"buttonYesNew", .images = kYes},
    {.name = L"TextTitle", .textColor = 0xFFEEEEEE, .font = {.points = 10.5}},
    {.name = L"TextSubTitle", .textColor = 0xFF999999, .font = {.points = 9}},
    {.name = L"danmuku_color_button", .font = {.points = 9}},
    {.name = L"role_name_text", .textColor = 0xFFCCCCCC, .font = {.points = 9}},
    {.name = L"role_name_editarea", .textColor = 0xFFEEEEEE, .font = {.points = 9}},
    {.name = L"ZVDialogueText", .textColor = 0xFFFFFFFF, .font = {.points = 12}},
    {.name = L"Button_Title", .textColor = 0xFFDDDDDD, .hoverColor = kAccent},
    {.name = L"Button_DialogueText", .textColor = 0xFFDDDDDD, .hoverColor = kAccent},
    {.name = L"WebkitBrowserButtonRetry", .images = kYes, .size = {88, 30}, .textColor = 0xFFFFFFFF, .font = {.points = 10.5}},
    {.name = L"channel_scrollbar", .hoverColor = 0x80FFFFFF, .thumbColor = 0x4DFFFFFF, .thumbWidth = 6},
    {.name = L"channeltab_scrollbar", .hoverColor = 0x66FFFFFF, .thumbColor = 0x33FFFFFF, .thumbWidth = 4},
    {.name = L"seeone_scrollbar", .hoverColor = 0x99FFFFFF, .thumbColor = 0x66FFFFFF, .thumbWidth = 4},
    {.name = L"DialogueText_scrollbar", .hoverColor = 0xFF77777F, .thumbColor = 0xFF55555D, .thumbWidth = 6},
};
// clang-format on

}  // namespace

// Compares whole texts and respects case: "buttonYesNew" is found, "ButtonYesNew" is not. The view
// makes this a comparison of characters; two plain pointers would be compared by address. If a
// name stood in the table twice, the first entry would win.
const Style* FindStyle(const wchar_t* name) {
    // A null name is replaced first, since building a wstring_view from null is undefined.
    const auto style = std::ranges::find(kStyles, std::wstring_view(name ? name : L""), &Style::name);
    return style == std::end(kStyles) ? nullptr : style;
}
