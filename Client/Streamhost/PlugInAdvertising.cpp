/*
 * Keeps the list of advertisements within the video and answers from it where they lie.
 * SetPlugInAds replaces the whole list, and the exported manager reads that same list, so its
 * answers follow the latest one.
 */
#include "Client/Streamhost/PlugInAdvertising.h"

#include "Windows/Standin.h"

namespace {

class PlugInAdvertisingMgr final : public IPlugInAdvertisingMgr {
public:
    bool IsPositionInAd(int second) override {
        return std::any_of(ads.begin(), ads.end(),
                           [=](const auto& ad) { return second >= ad.start && second < ad.start + ad.length; });
    }
    int GetAdOffset(int second) override {
        int offset = 0;
        // For that ad, second 50 adds 0, 70 adds 10 and 100 adds the full 15.
        for (const auto& ad : ads) offset += std::clamp(second - ad.start, 0, ad.length);
        return offset;
    }

    std::vector<Standin::PlugInAd> ads;
};

PlugInAdvertisingMgr manager;

IPlugInAdvertisingMgr* GetManager() {
    return &manager;
}

const bool registered =
    (Standin::RegisterModule(L"Streamhost.dll", {{"GetPlugInAdvertisingMgr", reinterpret_cast<void*>(&GetManager)}}, {}), true);

}  // namespace

void Standin::SetPlugInAds(std::vector<PlugInAd> ads) {
    manager.ads = std::move(ads);
}

bool Standin::HasPlugInAds() {
    return !manager.ads.empty();
}
