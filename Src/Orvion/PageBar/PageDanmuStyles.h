// Colours, roles and emoji on their way to the bar's page, and back with a danmu that is sent.
#pragma once

#include "Client/Viduvade/DanmukuController.h"
#include "Src/Include/Pages/JsValue.h"

// Each may be null.
JsArgument DescribeDanmuEffect(const Danmuku::InterAction::ColorData* colors, const Danmuku::InterAction::RoleData* roles);
JsArgument DescribeDanmuEmoji(const Danmuku::InterAction::EmojiData* emoji);

// What is missing or of another kind keeps its default.
DanmuSendStyle ReadDanmuStyle(const JsValue& role, const JsValue& color);
