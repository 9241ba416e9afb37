#include "Src/InternalInclude/Helpers/ClientTie.h"

#include <unordered_set>
#include <vector>

namespace {

// Never destroyed: ties may end with the process.
auto& Ties() {
    static auto& ties = *new std::unordered_set<ClientTie*>;
    return ties;
}

}  // namespace

ClientTie::ClientTie() {
    Ties().insert(this);
}

ClientTie::~ClientTie() {
    OutlivePlayer();
}

void ClientTie::OutlivePlayer() {
    Ties().erase(this);
}

void ClientTie::CutAll() {
    for (ClientTie* tie : std::vector(Ties().begin(), Ties().end()))
        if (Ties().contains(tie)) tie->CutClientTie();
}
