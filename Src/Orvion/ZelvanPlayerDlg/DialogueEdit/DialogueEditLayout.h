// The editor's window: the composition with its head and share bar at the left, the subtitle lines at the right.
#pragma once

#include "Client/YW/Colors.h"
#include "Client/YW/Layout.h"

// The editor's pictures, by their file name or by the stem of their three faces.
#define DIALOGUE_PICTURE(file) L"platformres:DialogueEdit\\" file
#define DIALOGUE_FACES(stem, normal) \
    {DIALOGUE_PICTURE(stem normal L".svg"), DIALOGUE_PICTURE(stem L"_hover.svg"), DIALOGUE_PICTURE(stem L"_click.svg")}

namespace Dialogue {

constexpr SIZE kEditorSize{1100, 700};  // where the screen has room for it
constexpr LONG kPosterSide = 330;
constexpr RECT kLineListMargin{66, 17, 0, 37};
constexpr DWORD kWhite = 0xFFFFFFFF, kLight = 0xFFEEEEEE, kGrey = 0xFF999999;
constexpr const wchar_t* kFace = L"Microsoft YaHei";
constexpr const wchar_t* kLoadFailedText = L"图片加载失败，右侧对台词已取消勾选";
constexpr const wchar_t* kCaptureFailedText = L"生成截图失败，请检查您的网络连接";

extern const ElementLayout kEditorLayout;

}  // namespace Dialogue
