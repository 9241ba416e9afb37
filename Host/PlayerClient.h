// Shows the player and plays in it, as the client does.
#pragma once

#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Windows/Standin.h"

#include <stdexcept>

// Owns one player model and keeps it reachable from the application's messages and URLs. Both
// hooks capture this object, which is why it can't be copied.
class PlayerClient {
public:
    PlayerClient() {
        if (!model) throw std::runtime_error("Orvion.dll cannot be loaded");
        Create();
        // S_FALSE is a success code too, so only an exact S_OK counts as the model having taken
        // the message.
        Standin::SetMessageFilter([this](HWND, UINT message, WPARAM wParam, LPARAM lParam) {
            return model->PreTranslateMessage(message, wParam, lParam) == S_OK;
        });
        Standin::HandleApplicationUrls({.playVideo = [this](const std::wstring& url) { Play(url); },
                                        .openSso = [this](const std::wstring& url) { model->OpenSSO(CComBSTR(url)); }});
    }
    ~PlayerClient() {
        // The hooks go first: they call into the model, which must not be reached once it is
        // destroyed.
        Standin::HandleApplicationUrls({});
        Standin::SetMessageFilter({});
        model->Destroy();
    }
    PlayerClient(const PlayerClient&) = delete;
    PlayerClient& operator=(const PlayerClient&) = delete;

    // A new player, which asks the client's answers anew.
    void Recreate() {
        // The same COM object is set up again, so the hooks stay valid.
        model->Destroy();
        Create();
    }
    void Play(const std::wstring& launchText) { model->PlayVideo(CComBSTR(launchText)); }

    const CComPtr<IOrvionModel> model = CreateSibling<IOrvionModel>();

private:
    void Create() {
        model->Create(0, FALSE, nullptr, FALSE);
        model->InitCorePlayer();
    }
};
