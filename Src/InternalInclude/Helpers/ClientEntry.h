// What its owner has entered at the client, and takes back at its end or at the player's.
#pragma once

#include "Src/InternalInclude/Helpers/ClientTie.h"

#include <functional>
#include <utility>

class ClientEntry final : private ClientTie {
public:
    explicit ClientEntry(std::function<void()> takeBack) : m_takeBack(std::move(takeBack)) {}
    ~ClientEntry() { CutClientTie(); }

private:
    void CutClientTie() override {
        if (const auto takeBack = std::exchange(m_takeBack, nullptr)) takeBack();
    }

    std::function<void()> m_takeBack;
};
