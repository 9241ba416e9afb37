// The videos that the player knows, and which of them a launch text means.
#pragma once

#include "Client/Viduvade/Control.h"

// Of the first of these keys that has a value.
std::wstring ReadLaunchValue(const std::wstring& text, std::initializer_list<const wchar_t*> keys);

struct LaunchedVideo {
    PlayType type;
    Standin::VideoRecord video;
};
LaunchedVideo FindLaunchedVideo(const std::wstring& launchText);
Standin::VideoRecord FindLocalVideo(const std::wstring& path);  // any thread

// What the picture says; each camera of a live has its own.
std::wstring GetPictureTitle(const std::wstring& title, const std::wstring& camera);

// Makes it the current video of both players.
void PublishVideo(const Standin::VideoRecord& video, PlayType type, const std::wstring& definition);
