// For work that comes back later, when the object that asked for it may be gone. The object holds one as a member. Work for a
// player that the host has ended is dropped, too.
#pragma once

#include "Src/InternalInclude/Helpers/ClientTie.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"

#include <memory>
#include <utility>

class AliveToken : private ClientTie {
public:
    // Expires with the token. Other threads may carry it, but only the owner's thread may rely on it.
    std::weak_ptr<void> Watch() const { return m_life; }

    // The function, made to do nothing once the token has ended or was renewed.
    template <class Function>
    auto Guard(Function function) const {
        return HoldingModule(
            [life = Watch(), function = std::move(function)]<class... Arguments>(Arguments&&... arguments) mutable {
                if (!life.expired()) function(std::forward<Arguments>(arguments)...);
            });
    }

    // Drops all work that is under way.
    void Renew() { m_life = std::make_shared<char>(); }

private:
    void CutClientTie() override { Renew(); }

    std::shared_ptr<void> m_life = std::make_shared<char>();
};
