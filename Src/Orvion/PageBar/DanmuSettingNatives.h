// How the page of the danmu settings reads and changes them.
#pragma once

class JsBridge;

void AddDanmuSettingNatives(JsBridge& bridge);
