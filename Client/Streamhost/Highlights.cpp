/*
 * Reports the highlights of the video that PlayEngine plays, read afresh from its record at each
 * call.
 */
#include "Client/Streamhost/Highlights.h"

#include "Client/SharedObject.h"
#include "Client/Viduvade/PlayEngine.h"

namespace {

class HighlightMgr final : public IHighlight1408Mgr {
public:
    bool IsEnabled() override { return GetPoint(0).has_value(); }
    bool IsPreviewEnabled() override { return Standin::GetAnswer(L"IsHighlightPreviewEnabled", true); }
    std::optional<HighlightPoint> GetPoint(int index) override {
        const Standin::VideoRecord* video = PlayEngine::Main().GetVideo();
        // The cast turns a negative index into a huge one, which fails too.
        if (!video || static_cast<size_t>(index) >= video->highlights.size()) return std::nullopt;
        const Standin::Highlight& point = video->highlights[index];
        // Second 90 becomes 90000. The unsigned factor keeps the braces from refusing a signed
        // value.
        return HighlightPoint{point.second * 1000u, video->duration * 1000u, point.title, point.pictureUrl};
    }
};

const bool registered = ExportManager<IHighlight1408Mgr, HighlightMgr>(L"Streamhost.dll", "GetHighlight1408Mgr");

}  // namespace
