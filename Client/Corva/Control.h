// What tests and the host program control of the core library.
#pragma once

#include <functional>
#include <string>

namespace Standin {

// The network comes or goes; the command object tells its listeners.
void SetOnline(bool online);

// What the client does later with an application address: play a video or a file, or open something in the player.
// Other addresses only stay in the records of OpenZelvan.
struct ApplicationUrlHandlers {
    std::function<void(const std::wstring& url)> playVideo, openSso;
};
void HandleApplicationUrls(ApplicationUrlHandlers handlers);
bool NamesVideo(const std::wstring& url);

// Advised sinks that were not unadvised yet.
int GetOpenAdvises();

}  // namespace Standin
