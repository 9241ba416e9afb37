// What the windows of the danmu input have in common: looks, reports and the user's level.
#pragma once

#include "Client/YW/Colors.h"
#include "Client/YW/Layout.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/CurrentUser.h"

#define DANMU_PICTURE(file) L"platformres:danmuku\\" file

constexpr DWORD kDanmuCaptionColor = 0xFFEEEEEE, kDanmuNoteColor = 0xFF999999;

// clang-format off
constexpr ElementLayout kDanmuSettingsHint{
    .kind = Kind::StackPanel, .anchor = Anchor::BottomRight, .orientation = Orientation::Horizontal, .children = {
        {.kind = Kind::Static, .anchor = Anchor::Center, .text = L"弹幕展示设置在", .textColor = kDanmuNoteColor},
        {.anchor = Anchor::Center, .size = {16, 16}, .margin = {3, 0, 3, 0},
         .background = {.image = L"platformres:ctrlbar_btn\\player_setting\\icon-setting.svg"}},
        {.kind = Kind::Static, .anchor = Anchor::Center, .text = L"设置选项中", .textColor = kDanmuNoteColor},
    }};
// clang-format on

constexpr ElementLayout DanmuSettingsHint(LONG rightMargin) {
    ElementLayout hint = kDanmuSettingsHint;
    hint.margin = {0, 0, rightMargin, 10};
    return hint;
}

// A level that is left from an ended membership does not count.
inline unsigned GetDanmuVipLevel() {
    return IsUserVip() ? GetUserVipLevel() : 0;
}

// The places that reports name.
constexpr const wchar_t *kDanmuEditBox = L"弹幕编辑框", *kDanmuStyleFloat = L"弹幕样式浮层";

inline void ReportDanmuClick(const wchar_t* element, const wchar_t* place = kDanmuEditBox) {
    ReportClickExposure(L"player", L"player", L"弹幕发送设置", element, kClickEvent, place);
}
