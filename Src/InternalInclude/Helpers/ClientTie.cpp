#include "Src/InternalInclude/Helpers/ClientTie.h"

#include <algorithm>
#include <vector>

namespace {

// The latest last. Never destroyed: ties may end with the process.
auto& Ties() {
    static auto& ties = *new std::vector<ClientTie*>;
    return ties;
}

}  // namespace

ClientTie::ClientTie() {
    Ties().push_back(this);
}

ClientTie::~ClientTie() {
    OutlivePlayer();
}

void ClientTie::OutlivePlayer() {
    std::erase(Ties(), this);
}

void ClientTie::CutAll() {
    for (ClientTie* tie : std::vector(Ties().rbegin(), Ties().rend()))
        if (std::ranges::count(Ties(), tie)) tie->CutClientTie();
}
