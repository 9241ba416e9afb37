// Shows the player and plays in it, as the client does.
#pragma once

#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Src/Orvion/IOrvionModel.h"
#include "Windows/Standin.h"

#include <stdexcept>

class PlayerClient {
public:
    PlayerClient() {
        if (!model) throw std::runtime_error("Orvion.dll cannot be loaded");
        model->Create(FALSE, nullptr, FALSE);
        model->InitCorePlayer();
        Standin::SetMessageFilter([this](HWND, UINT message, WPARAM wParam, LPARAM lParam) {
            return model->PreTranslateMessage(message, wParam, lParam) == S_OK;
        });
        Standin::HandleApplicationUrls({.playVideo = [this](const std::wstring& url) { Play(url); }});
    }
    ~PlayerClient() {
        Standin::HandleApplicationUrls({});
        Standin::SetMessageFilter({});
        model->Destroy();
    }
    PlayerClient(const PlayerClient&) = delete;
    PlayerClient& operator=(const PlayerClient&) = delete;

    void Play(const std::wstring& launchText) { model->PlayVideo(CComBSTR(launchText)); }

    const CComPtr<IOrvionModel> model = CreateSibling<IOrvionModel>();
};
