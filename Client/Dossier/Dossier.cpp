#include "Client/Dossier/Dossier.h"

#include <algorithm>

namespace dossier {
namespace {

std::vector<IEvent*>& Listeners() {
    static std::vector<IEvent*> listeners;
    return listeners;
}

}  // namespace

void AddEvent(IEvent* listener) {
    Listeners().push_back(listener);
}
void RemoveEvent(IEvent* listener) {
    std::erase(Listeners(), listener);
}

void ShowDetail(const DetailRequest& request) {
    for (IEvent* listener : std::vector(Listeners())) {
        if (UseNewVideoDetail()) listener->OnOpenDetail(request);
        listener->OnPlayVideo(request);
    }
}

}  // namespace dossier
