#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_style_items.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/ColorControl.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"
#include "Windows/Messages.h"

#include <cmath>

namespace Danmuku::ui {
namespace {

// Beside the client's program.
constexpr const wchar_t *kDefaultAvatar = L"SysData\\img\\Avatar.png", *kDefaultBadge = L"SysData\\img\\VIP-normal.png";
constexpr DWORD kOpaque = 0xFF000000, kNoColor = 0xFFFFFF;
constexpr SIZE kColorSize{64, 30}, kBadgeSize{26, 17};
constexpr const wchar_t* kSparkles[] = {L"vip_7_flag", L"vip_7_flag_2"};
constexpr UINT kSparkleStepMs = 40, kSparkleWayMs = 3000;
constexpr LONG kOffItem = -1000;

constexpr ElementLayout UrlPicture(const wchar_t* name, Anchor anchor, SIZE size, RECT margin = {}) {
    return {.kind = Kind::Custom,
            .classId = IYWUrlImageStatic::ClassId,
            .name = name,
            .anchor = anchor,
            .size = size,
            .margin = margin,
            .mouseTransparent = true};
}

void ShowPicture(IYWElement* item, const wchar_t* name, const std::wstring& url, const wchar_t* untilLoaded, bool shown = true) {
    CQJYWPicture<IYWUrlImageStatic> picture;
    picture.Attach(item, name);
    picture.SetHidden(!shown);
    if (!shown) return;
    if (untilLoaded) picture.SetDefaultImage(base::GetExeFolder() + untilLoaded);
    picture.SetUrl(url.c_str());
}

void ShowBadge(IYWElement* item, const InterAction::RequireVipDegree& degree) {
    ShowPicture(item, L"vip_level", degree.vipDegreePicUrl, kDefaultBadge, degree.vipDegreeLevel > 0);
}

}  // namespace

void base_danmuku_interactive_style::SetClickCallback(std::function<void()> onClick) {
    ListenToMessage(YWM_CLICK, [onClick = std::move(onClick)](const tagBaseArg&) {
        onClick();
        return true;
    });
}

emoji_danmu_element::emoji_danmu_element(IYWElement* parent, const InterAction::EmojiListItem& item) {
    // clang-format off
    CreateFromLayout(parent, {.size = {36, 36}, .margin = {10, 10, 0, 0}, .cursor = L"hand", .takesMouse = true, .children = {
        UrlPicture(L"emoji_image", Anchor::Center, {36, 36}),
        UrlPicture(L"vip_level", Anchor::BottomRight, {18, 12}),
    }});
    // clang-format on
    const std::wstring& badge = item.requireVipDegree.vipDegreePicUrl;
    ShowPicture(Get(), L"emoji_image", item.emojiPicUrl, kDefaultAvatar, !item.emojiPicUrl.empty());
    ShowPicture(Get(), L"vip_level", badge, kDefaultBadge, !badge.empty());
}

role_danmu_element::role_danmu_element(IYWElement* parent, const InterAction::RoleListItem& item) {
    const wchar_t* const name = item.roleItemName.c_str();
    // clang-format off
    CreateFromLayout(parent, {.size = {60, 77}, .tooltip = name, .cursor = L"hand", .takesMouse = true, .children = {
        {.anchor = Anchor::TopCenter, .size = {60, 60}, .background = {.image = DANMU_PICTURE(L"kuang-normal.svg")}, .mouseTransparent = true, .children = {
            UrlPicture(L"role_image", Anchor::Center, {58, 58}),
            {.kind = Kind::ImageStatic, .name = L"select_border", .anchor = Anchor::All, .text = DANMU_PICTURE(L"role_select.svg")},
            UrlPicture(L"vip_level", Anchor::BottomRight, kBadgeSize),
        }},
        {.kind = Kind::Static, .name = L"role_name", .anchor = Anchor::TopCenter, .sizeBound = {60, 0}, .margin = {0, 60, 0, 0},
         .style = L"role_name_text", .text = name, .endEllipsis = true, .mouseTransparent = true},
    }});
    // clang-format on
    ShowPicture(Get(), L"role_image", item.rolePicUrl, kDefaultAvatar);
    ShowBadge(Get(), item.requireVipDegree);
}

void role_danmu_element::SetSelected(bool selected) {
    CQJYWImageStatic(Get(), L"select_border").SetHidden(!selected);
    CQJYWStatic(Get(), L"role_name").SetTextColor(selected ? 0xFFFF6427 : 0xFFCCCCCC);
}

color_danmu_element::color_danmu_element(IYWElement* parent, const InterAction::ColorDataItem& item) {
    const bool isVip = item.requireVipDegree.vipDegreeLevel > 0;
    const auto [start, end] = item.gradientColor;
    const LONG nameOffset = isVip ? -kBadgeSize.cx / 2 : 0;  // beside the badge
    const DWORD nameColor = isVip ? kNoColor : start == kNoColor && end == kNoColor ? item.color : start;
    // clang-format off
    CreateFromLayout(parent, {.size = kColorSize, .children = {
        {.kind = Kind::Custom, .classId = IYWColorControl::ClassId, .name = L"color_swatch", .fillParent = true, .cursor = L"hand"},
        {.kind = Kind::Button, .name = L"color_name", .fillParent = true, .style = L"danmuku_color_button", .text = item.colorItemName.c_str(),
         .textColors = {kOpaque | nameColor}, .contentOffset = {nameOffset, 0}, .mouseTransparent = true, .children = {
            {.name = L"select_flag_frame_", .fillParent = true, .children = {
                {.kind = Kind::ImageStatic, .name = L"select_flag_frame_img_", .anchor = Anchor::BottomRight,
                 .text = DANMU_PICTURE(L"danmu_raido_selected.svg")},
            }},
        }},
        UrlPicture(L"vip_level", Anchor::TopRight, kBadgeSize),
    }});
    // clang-format on
    if (const auto swatch = FindElement<IYWColorControl>(Get(), L"color_swatch")) {
        swatch->SetDrawStyle(isVip ? SwatchStyle::Gradient : SwatchStyle::Ring);
        swatch->SetGradientStartColor(kOpaque | start);
        swatch->SetGradientEndColor(kOpaque | end);
        swatch->SetBorderColor(kOpaque | start);
        swatch->SetBorderWidth(2);
        swatch->SetSelectedBorderColor(kAccent);
        swatch->SetSelectedBorderWidth(2);
    }
    ShowBadge(Get(), item.requireVipDegree);
    if (!item.animationElementUrl.empty()) AddSparkles(item.animationElementUrl);
}

void color_danmu_element::SetSelected(bool selected) {
    CQJYWFrame(Get(), L"select_flag_frame_").SetHidden(!selected);
    if (const auto swatch = FindElement<IYWColorControl>(Get(), L"color_swatch")) swatch->SetSelected(selected);
}

void color_danmu_element::AddSparkles(const std::wstring& url) {
    for (const int index : {0, 1}) {
        m_sparkles[index].CreateFromLayout(Get(), UrlPicture(kSparkles[index], Anchor::None, {5, 5}));
        ShowPicture(Get(), kSparkles[index], url, nullptr);
    }
    ListenToMessage(YWM_HIDDENCHANGED, [this](const tagBaseArg&) {
        UpdateSparkles();
        return false;
    });
    UpdateSparkles();
}

// They run only while somebody can see them.
void color_danmu_element::UpdateSparkles() {
    for (CQJYWFrame& sparkle : m_sparkles) sparkle.SetPosition(kOffItem, kOffItem);
    if (IsShown())
        m_sparkleTimer.Repeat(kSparkleStepMs, [this, start = GetTickCount64()] { MoveSparkles(GetTickCount64() - start); });
    else
        m_sparkleTimer.Stop();
}

// From left to right on mirrored waves, half the way apart.
void color_danmu_element::MoveSparkles(uint64_t milliseconds) {
    const auto move = [](CQJYWFrame& sparkle, uint64_t time, int amplitude) {
        const double way = static_cast<double>(time % kSparkleWayMs) / kSparkleWayMs;
        sparkle.SetPosition(static_cast<LONG>(way * kColorSize.cx), static_cast<LONG>(15 + amplitude * std::sin(way * 4 * 3.14)));
    };
    move(m_sparkles[0], milliseconds, -7);
    if (milliseconds >= kSparkleWayMs / 2) move(m_sparkles[1], milliseconds - kSparkleWayMs / 2, 7);
}

void danmuku_edit_role_header_area::SetRole(IYWElement* parent, const InterAction::RoleListItem& role) {
    Destroy();
    m_speaks = role.roleType == 1;
    if (role.roleId.empty()) return;
    const std::wstring name = role.roleItemName + L" : ";
    // clang-format off
    CreateFromLayout(parent, {.kind = Kind::StackPanel, .name = L"role_header", .anchor = Anchor::LeftCenter,
                              .orientation = Orientation::Horizontal, .children = {
        UrlPicture(L"role_header_image", Anchor::LeftCenter, {24, 24}, {0, 0, 2, 0}),
        {.kind = Kind::Static, .name = L"role_header_name", .anchor = Anchor::LeftCenter, .sizeBound = {70, 0}, .margin = {4, 0, 0, 0},
         .style = L"role_name_editarea", .text = name.c_str(), .endEllipsis = true, .hidden = true},
    }});
    // clang-format on
    ShowPicture(Get(), L"role_header_image", role.roleHeadPicUrl, kDefaultAvatar);
}

void danmuku_edit_role_header_area::AllowName(bool allowed) {
    if (Get()) CQJYWStatic(Get(), L"role_header_name").SetHidden(!allowed || !m_speaks);
}

}  // namespace Danmuku::ui
