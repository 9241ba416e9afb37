/*
 * Hands each detail request to every registered listener, in the order they were added. Flow data
 * comes the other way: a delegate gets one static listener, which records what it is told.
 */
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

void SetFlowDelegate(IFlyFlowDelegate* delegate) {
    static struct Listener final : IFlyFlowListener {
        void OnFlowData(const FlyFlowData& data) override {
            Standin::Record(L"OnFlowData", {data.text1, data.text2, data.kind, data.text3, data.flag});
        }
    } listener;
    Standin::Record(L"SetFlowDelegate", {delegate != nullptr});
    if (delegate) delegate->AddFlyFlowListener(&listener);
}

void ShowDetail(const DetailRequest& request) {
    // Loops over a copy, so that a listener may add or remove listeners during its call without
    // breaking the loop.
    for (IEvent* listener : std::vector(Listeners())) {
        if (UseNewVideoDetail()) listener->OnOpenDetail(request);
        listener->OnPlayVideo(request);
    }
}

}  // namespace dossier
