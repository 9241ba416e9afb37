// The player window in its two variants.
#pragma once

#include "Client/YW/Layout.h"

// clang-format off
constexpr FaceColors kWhiteText{0xFFFFFFFF, 0xFFFFFFFF, 0xFFFFFFFF};

// The video with all that may stand in its place.
constexpr ElementLayout kMiddlePanel{.name = L"MiddlePanelWrapper", .dock = Dock::Fill, .fillParent = true, .background = {.color = 0xFF000000}, .children = {
    {.kind = Kind::StackPanel, .name = L"LoadingWrapper", .anchor = Anchor::Center, .autoWidth = true, .autoHeight = true,
     .zOrder = 7, .hidden = true, .children = {
        {.kind = Kind::ImageStatic, .name = L"LoadingImage", .anchor = Anchor::Center, .size = {48, 48},
         .text = L"platformres:player_loading\\playerloading_0.png", .mouseTransparent = true},
        {.kind = Kind::Static, .name = L"LoadingText", .size = {260, 38}, .sizeBound = {160, 50}, .margin = {0, 8, 0, 0},
         .autoWidth = true, .autoHeight = true, .text = L"0KB/s", .textColor = 0xFFEDEDED,
         .font = {13, L"MicrosoftYaHei"}, .textAlign = 1, .wrapWidth = 160, .endEllipsis = true, .cursor = L"hand"},
    }},
    {.name = L"EndPanel", .fillParent = true, .zOrder = 1, .background = {.color = 0xFF000000}, .hidden = true, .children = {
        {.anchor = Anchor::Center, .size = {350, 220}, .children = {
            {.kind = Kind::Static, .name = L"EndPanelTitle", .anchor = Anchor::TopCenter, .size = {200, 20},
             .margin = {0, 35, 0, 0}, .autoWidth = true, .autoHeight = true, .zOrder = 1,
             .text = L"打开Zelvan片库，观看更多精彩内容", .textColor = 0xFFEEEEEE, .font = {14.5}},
            {.kind = Kind::Button, .name = L"Btn_GoHome", .anchor = Anchor::TopCenter, .margin = {0, 75, 0, 0},
             .autoWidth = true, .autoHeight = true, .zOrder = 1, .text = L"去Zelvan找片", .textColors = kWhiteText,
             .images = {L"platformres:player_wnd\\GoHome_normal.svg", L"platformres:player_wnd\\GoHome_hover.svg",
                        L"platformres:player_wnd\\GoHome_click.svg"}},
            {.kind = Kind::Button, .name = L"Btn_LocalVideoList", .anchor = Anchor::TopCenter, .margin = {0, 135, 0, 0},
             .autoWidth = true, .autoHeight = true, .zOrder = 1, .text = L"打开本地视频列表", .textColors = kWhiteText,
             .images = {L"platformres:player_wnd\\OpenLocalList_normal.svg", L"platformres:player_wnd\\OpenLocalList_hover.svg",
                        L"platformres:player_wnd\\OpenLocalList_click.svg"}},
        }},
    }},
    {.kind = Kind::DockPanel, .name = L"PlayerMainContainerWrapper", .fillParent = true, .children = {
        {.name = L"RecommendContainer", .dock = Dock::Bottom, .size = {1000, 300}, .background = {.color = 0xFF000000}, .hidden = true},
        {.dock = Dock::Fill, .fillParent = true, .background = {.color = 0xFF000000}, .children = {
            {.kind = Kind::DockPanel, .name = L"PlayerAreaContainer", .fillParent = true, .children = {
                {.name = L"BlooperWrapper", .dock = Dock::Right, .size = {300, 0}, .background = {.color = 0xFF000000}, .hidden = true},
                {.name = L"PlayerWrapper", .dock = Dock::Fill, .fillParent = true, .background = {.color = 0xFF000000}, .children = {
                    {.name = L"playerBG", .anchor = Anchor::Center, .size = {317, 85}, .zOrder = 1, .mouseTransparent = true, .children = {
                        {.kind = Kind::ImageStatic, .name = L"BG_Large", .anchor = Anchor::Center, .size = {317, 85},
                         .text = L"sysres:Common/playerHomePage.svg", .mouseTransparent = true},
                        {.kind = Kind::ImageStatic, .name = L"BG_Small", .anchor = Anchor::Center, .size = {182, 50},
                         .text = L"sysres:Common/playerHomePage_small.svg", .hidden = true, .mouseTransparent = true},
                    }},
                    {.name = L"frmLiveLoadingContainer", .anchor = Anchor::All, .zOrder = 1, .hidden = true, .takesMouse = true},
                    {.kind = Kind::Button, .name = L"PlayerContainer", .fillParent = true},
                }},
            }},
        }},
    }},
}};

// PlayerGeometry::Bind finds elements by these names, so a renamed one must change there too. The
// right panel's width of 300 equals kClassicPanel, which shop mode takes off the full screen;
// change both together. The minSize here holds only until Bind calls SetMode, which sets 720 by
// 415 for the normal window. At that size the bars take 40 and 60 of the height and an open right
// panel 300 of the width, which leaves kMiddlePanel 420 by 315. In mini mode and full screen both
// bars are hidden and the video gets their 100 units.
constexpr ElementLayout kPlayerLayout{
    .kind = Kind::Window, .name = L"ZelvanPlayerDlg", .size = {300, 160}, .minSize = {300, 160}, .style = L"ZelvanThickFrameWindow",
    .children = {
        {.name = L"PlayerDlgWrapper", .fillParent = true, .children = {
            {.kind = Kind::DockPanel, .name = L"MainContainer", .fillParent = true, .children = {
                {.name = L"TopCtrlContainer", .dock = Dock::Top, .size = {1000, 40}, .background = {.color = 0xFF373742}},
                {.name = L"RightPanelWrapper", .dock = Dock::Right, .size = {300, 0}, .background = {.color = 0xFF26262B}, .children = {
                    {.anchor = Anchor::TopLeftToBottom, .size = {1, 0}, .background = {.color = 0xFF1F1F1F}},
                }},
                {.name = L"BottomCtrlContainer", .dock = Dock::Bottom, .size = {700, 60}, .background = {.color = 0xFF373742}},
                kMiddlePanel,
            }},
        }},
    }};

// Its bars float over the video in windows of their own.
constexpr ElementLayout kHighQualityPlayerLayout{
    .kind = Kind::Window, .name = L"ZelvanHighQualityPlayerDlg", .size = {600, 160}, .minSize = {300, 160}, .style = L"ZelvanThickFrameWindow",
    .children = {
        {.kind = Kind::DockPanel, .name = L"PlayerDlgWrapper", .fillParent = true, .children = {
            {.name = L"RightPanelWrapper", .dock = Dock::Right, .size = {350, 0}, .background = {.color = 0xFF26262B}},
            {.name = L"BottomPanelWrapper", .dock = Dock::Bottom, .background = {.color = 0xFF000000}, .hidden = true, .children = {
                {.name = L"PlayListFrame", .fillParent = true},
            }},
            kMiddlePanel,
        }},
    }};
// clang-format on
