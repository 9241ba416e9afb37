// The example world that the program, the scenes and the tests share: a series, a live, a user who is logged in, and
// servers that answer inside the process. An address that no server knows is answered with 404.
#pragma once

#include "Client/Answers.h"
#include "Client/LQ/Servers.h"

constexpr const wchar_t *kSeriesId = L"mountains", *kSeriesTitle = L"群山之间";
constexpr const wchar_t *kLiveId = L"live1", *kLiveTitle = L"雪山日出 慢直播";
// Launch texts.
constexpr const wchar_t *kFirstEpisode = L"zelvan://sso/cid=mountains&vid=a0012", *kLive = L"zelvan://sso/pid=live1";

struct Episode {
    std::wstring vid, title, subtitle;
    int duration;  // seconds
    std::wstring cover, launchText;
};
const std::vector<Episode>& GetEpisodes();
// What a click in a list of videos does. The one that plays goes on.
void ChooseVideo(const std::wstring& cid, const std::wstring& vid);

void BuildExampleWorld();

// A subject's share of the world, as a constant in its own file. It runs after the series and the live are there.
struct AddToWorld {
    explicit AddToWorld(void (*build)());
};

// What GetLiveServerUrl gives for the key. The server takes what begins as the address does up to its first place or query.
void AddServerKey(const std::wstring& key, const std::string& address, Standin::Server server = nullptr);

// The module serves the calls of pages from these domains, which commas separate.
void AddToWhiteList(const std::wstring& domains);
