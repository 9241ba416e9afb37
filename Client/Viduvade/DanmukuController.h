// The controller of the danmu renderer: it sends what the user writes, and knows the colours, roles and emoji on offer.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <memory>
#include <vector>

namespace Danmuku {

enum class danmuku_status { ready = 0, loading = 4, failed = 5, expired = 6 };

namespace InterAction {

struct RequireVipDegree {
    unsigned vipDegreeLevel = 0;     // 0: for everyone
    std::wstring vipDegreePicUrl{};  // the badge of that level
};

// Colours are 0xRRGGBB.
struct GradientColor {
    uint32_t startColor = 0xFFFFFF, endColor = 0xFFFFFF;
};

struct ColorDataItem {
    std::wstring colorId{}, colorItemName{}, colorActionInfo{};
    RequireVipDegree requireVipDegree{};
    std::wstring colorLottieInfo{};
    GradientColor gradientColor{};
    uint32_t color = 0xFFFFFF;
    std::wstring animationElementUrl{};
};

struct ColorData {
    std::vector<ColorDataItem> vipOnlyColorData{}, normalColorData{};
};

struct RoleListItem {
    std::wstring roleId{}, roleItemName{}, rolePicUrl{}, roleHeadPicUrl{};
    RequireVipDegree requireVipDegree{};
    std::wstring roleDefaultDanmu{};
    int roleType = 0;  // 1: the role speaks the danmu
    int roleTypeNum = 0;
};

struct RoleData {
    std::wstring roleTitleName{};
    std::vector<RoleListItem> roleListData{};
};

struct EmojiListItem {
    std::wstring emojiName{}, emojiPicUrl{};
    RequireVipDegree requireVipDegree{};
};

struct EmojiData {
    int normalLimitedNum = 0, vipLimitedNum = 0;  // the most emoji in one danmu
    std::vector<EmojiListItem> emojiListData{};
};

// Each may be null.
struct InterActionData {
    std::shared_ptr<ColorData> colorData{};
    std::shared_ptr<RoleData> roleData{};
    std::shared_ptr<EmojiData> emojiData{};
};

}  // namespace InterAction
}  // namespace Danmuku

enum DanmuPosition : int { DANMU_SCROLL = 1, DANMU_TOP = 5, DANMU_BOTTOM = 6 };

struct DanmuSendStyle {
    Danmuku::InterAction::RoleListItem role{};    // without an id: none
    Danmuku::InterAction::ColorDataItem color{};  // the same
    int position = DANMU_SCROLL;
    std::wstring text{};
    int vipLevel = 0, playTime = 0, sequence = 0;
};

struct DanmukuStatusRecord {
    int count = 0;
    Danmuku::danmuku_status state{};  // in all but `ready` the data may be asked for again
};

enum class DanmuRenderState { None, Playing, Paused };

// All on the user-interface thread; callbacks come later, never inside a call.
struct IDanmukuController {
    using StatusCallback = std::function<void(unsigned id, Danmuku::danmuku_status before, Danmuku::danmuku_status now)>;
    using DataCallback =
        std::function<void(unsigned id, bool found, const std::shared_ptr<Danmuku::InterAction::InterActionData>&)>;

    virtual void SendVodDanmu(const std::wstring& vid, const std::wstring& cid, const DanmuSendStyle& style) = 0;
    virtual void SendLiveDanmu(const DanmuSendStyle& style, const std::wstring& pid, const std::wstring& cid,
                               const std::wstring& vid, const CString& vuid) = 0;

    // The style data also comes unasked after the start of each video.
    virtual void RequestInterActionData(unsigned vipLevel) = 0;
    virtual DanmukuStatusRecord GetInterActionStatus() = 0;
    virtual void SetStatusCallback(StatusCallback callback) = 0;
    virtual void SetDataCallback(DataCallback callback) = 0;

    virtual void SetRenderState(DanmuRenderState state) = 0;
    virtual DanmuRenderState GetRenderState() = 0;

protected:
    ~IDanmukuController() = default;  // there is one, and it is never released
};

// Export "ZV_GetDanmukuControllerInstance" of "Viduvade.dll".
using GetDanmukuControllerInstance = IDanmukuController*();

namespace Standin {
// What the controller finds from now on; null: nothing.
void SetDanmuStyleData(std::shared_ptr<Danmuku::InterAction::InterActionData> data);
// As after the start of a video.
void LoadDanmuStyleData();
}  // namespace Standin
