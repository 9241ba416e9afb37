#include "Src/Orvion/PageBar/PageDanmuStyles.h"

#include <json/value.h>

#include <algorithm>

using namespace Danmuku::InterAction;

namespace {

// The page's name for each field of a record, for both directions.
template <class Record, class Visit>
void VisitFields(Record& record, Visit visit) {
    using Type = std::remove_const_t<Record>;
    if constexpr (std::is_same_v<Type, RequireVipDegree>) {
        visit("vipDegreeLevel", record.vipDegreeLevel);
        visit("vipDegreePicUrl", record.vipDegreePicUrl);
    } else if constexpr (std::is_same_v<Type, GradientColor>) {
        visit("startColor", record.startColor);
        visit("endColor", record.endColor);
    } else if constexpr (std::is_same_v<Type, ColorDataItem>) {
        visit("colorId", record.colorId);
        visit("colorItemName", record.colorItemName);
        visit("colorActionInfo", record.colorActionInfo);
        visit("requireVipDegree", record.requireVipDegree);
        visit("colorLottieInfo", record.colorLottieInfo);
        visit("gradientColor", record.gradientColor);
        visit("color", record.color);
        visit("animationElementUrl", record.animationElementUrl);
    } else if constexpr (std::is_same_v<Type, RoleListItem>) {
        visit("roleId", record.roleId);
        visit("roleItemName", record.roleItemName);
        visit("rolePicUrl", record.rolePicUrl);
        visit("roleHeadPicUrl", record.roleHeadPicUrl);
        visit("requireVipDegree", record.requireVipDegree);
        visit("roleDefaultDanmu", record.roleDefaultDanmu);
        visit("roleType", record.roleType);
        visit("roleTypeNum", record.roleTypeNum);
    } else if constexpr (std::is_same_v<Type, EmojiListItem>) {
        visit("emojiName", record.emojiName);
        visit("emojiPicUrl", record.emojiPicUrl);
        visit("requireVipDegree", record.requireVipDegree);
    } else if constexpr (std::is_same_v<Type, ColorData>) {
        visit("vipOnlyColorData", record.vipOnlyColorData);
        visit("normalColorData", record.normalColorData);
    } else if constexpr (std::is_same_v<Type, RoleData>) {
        visit("roleTitleName", record.roleTitleName);
        visit("roleListData", record.roleListData);
    } else {
        static_assert(std::is_same_v<Type, EmojiData>);
        visit("normalLimitedNum", record.normalLimitedNum);
        visit("vipLimitedNum", record.vipLimitedNum);
        visit("emojiListData", record.emojiListData);
    }
}

template <class T>
Json::Value Describe(const T& value) {
    if constexpr (std::is_integral_v<T>) {
        return static_cast<int>(value);
    } else if constexpr (std::is_same_v<T, std::wstring>) {
        return ToUtf8(value);
    } else if constexpr (std::ranges::range<T>) {
        Json::Value items(Json::arrayValue);
        for (const auto& item : value) items.append(Describe(item));
        return items;
    } else {
        Json::Value object;
        VisitFields(value, [&](const char* name, const auto& field) { object[name] = Describe(field); });
        return object;
    }
}

template <class T>
void Read(const JsValue& value, T& out) {
    if constexpr (std::is_integral_v<T>) {
        // A colour fills 32 bits, with or without a sign.
        if (const auto number = value.As<double>())
            out = static_cast<T>(static_cast<int64_t>(std::clamp<double>(*number, INT32_MIN, UINT32_MAX)));
    } else if constexpr (std::is_same_v<T, std::wstring>) {
        if (const auto text = value.As<CString>()) out = text->Str();
    } else {
        VisitFields(out, [&](const char* name, auto& field) { Read(value[name], field); });
    }
}

}  // namespace

JsArgument DescribeDanmuEffect(const ColorData* colors, const RoleData* roles) {
    Json::Value effect(Json::objectValue);
    if (colors) effect["colorData"] = Describe(*colors);
    if (roles) effect["roleData"] = Describe(*roles);
    return effect;
}

JsArgument DescribeDanmuEmoji(const EmojiData* emoji) {
    return emoji ? JsArgument(Describe(*emoji)) : JsArgument();
}

DanmuSendStyle ReadDanmuStyle(const JsValue& role, const JsValue& color) {
    DanmuSendStyle style;
    Read(role, style.role);
    Read(color, style.color);
    if (const auto digits = color["color"].As<CString>()) style.color.color = static_cast<uint32_t>(TextToInt64(*digits));
    return style;
}
