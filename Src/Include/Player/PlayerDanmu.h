// A feature that offers danmu styles of its own hears here what the renderer has on offer for the video.
#pragma once

#include "Client/Viduvade/DanmukuController.h"

// Each pointer may be empty.
class IBulletCurtainFrameCallback {
public:
    virtual void OnDanmuEmojiData(const std::shared_ptr<Danmuku::InterAction::EmojiData>& emoji) = 0;
    virtual void OnDanmuEffectData(const std::shared_ptr<Danmuku::InterAction::ColorData>& colors,
                                   const std::shared_ptr<Danmuku::InterAction::RoleData>& roles) = 0;

protected:
    ~IBulletCurtainFrameCallback() = default;
};
