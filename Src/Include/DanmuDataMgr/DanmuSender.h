// What the framework's bar and the page's bar both do when the user sends a danmu or changes how danmu show.
#pragma once

#include "Client/Viduvade/DanmukuController.h"

struct ICtrl;

// To the live that the media control plays; without one its ids are empty.
void SendLiveDanmu(ICtrl* media, const DanmuSendStyle& style);

// Tells the hub of a danmu for an on-demand video.
void NotifyClickDanmuSend(const std::wstring& text, int position);

// Tells the hub of a use of the danmu switch or the danmu settings.
void NotifyClickDanmuSetting(const CString& type, const CString& status = {});
