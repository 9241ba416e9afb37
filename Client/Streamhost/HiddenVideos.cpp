/*
 * Answers questions about the hidden videos of whatever PlayEngine plays at the moment. The
 * manager keeps no list: each question about the list looks up the full video anew through
 * GetFullVideo, so the answers change as soon as another video plays. What it does keep is the
 * return addresses, filed by full video.
 */
#include "Client/Streamhost/HiddenVideos.h"

#include "Client/SharedObject.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/ZelvanBase/ZelvanBase.h"

namespace {

using Standin::VideoRecord;

std::vector<VideoRecord> FindVideosThatHide(const CString& vid) {
    return Standin::FindVideos(
        [&](const VideoRecord& video) { return std::ranges::count(video.hiddenVideos, vid, &Standin::HiddenVideo::vid) > 0; });
}

// The one that plays, or the one that it is hidden in.
VideoRecord GetFullVideo() {
    const VideoRecord* video = PlayEngine::Main().GetVideo();
    if (!video) return {};
    // If A lists B as hidden, this gives A while either A or B plays. When several videos list B,
    // the first one found counts.
    const std::vector<VideoRecord> found = FindVideosThatHide(video->vid);
    return found.empty() ? *video : found.front();
}

class HiddenVideosMgr final : public IHideHighlight303Mgr {
public:
    int GetCount() override { return static_cast<int>(GetFullVideo().hiddenVideos.size()); }
    std::optional<HideHighlight303Point> GetPoint(int index) override {
        const VideoRecord video = GetFullVideo();
        // A negative index becomes a huge unsigned number, so this one test covers both ends.
        if (static_cast<size_t>(index) >= video.hiddenVideos.size()) return std::nullopt;
        const Standin::HiddenVideo& hidden = video.hiddenVideos[index];
        return HideHighlight303Point{hidden.start, hidden.end, video.duration, {{hidden.title, hidden.vid}}};
    }
    std::optional<HideHighlight303VideoItem> GetItem(int index) override {
        const VideoRecord video = GetFullVideo();
        if (static_cast<size_t>(index) >= video.hiddenVideos.size()) return std::nullopt;
        const Standin::HiddenVideo& hidden = video.hiddenVideos[index];
        return HideHighlight303VideoItem{hidden.title, hidden.pictureUrl, hidden.vid, hidden.end - hidden.start};
    }
    // Filed under the full video, so an address set while one hidden video plays also serves its
    // siblings.
    void SetReturnUrl(const wchar_t* url) override { m_returnUrls[GetFullVideo().vid] = url; }
    CString GetFullVideoLaunchText() override {
        const VideoRecord video = GetFullVideo();
        // An address that was set goes before the one built below. The test comes first because
        // the brackets alone would insert an empty entry.
        if (m_returnUrls.contains(video.vid)) return m_returnUrls[video.vid];
        if (video.hiddenVideos.empty()) return {};
        return L"zelvan://sso/cid=" + base::UrlEncode(video.cid.c_str()) + L"&vid=" + base::UrlEncode(video.vid.c_str());
    }
    bool IsHideHighlightVid(const wchar_t* vid) override { return Standin::IsHiddenVideo(vid); }
    bool MustDisableButtons() override {
        const VideoRecord* video = PlayEngine::Main().GetVideo();
        return Standin::GetAnswer(L"MustDisableButtons", video && Standin::IsHiddenVideo(video->vid));
    }

private:
    std::map<std::wstring, CString> m_returnUrls;  // by the vid of the full video
};

// Nothing reads the constant; its initialiser makes the call while the program's static objects
// are set up.
const bool registered = ExportManager<IHideHighlight303Mgr, HiddenVideosMgr>(L"Streamhost.dll", "GetHideHighlight303Mgr");

}  // namespace

bool Standin::IsHiddenVideo(const CString& vid) {
    return !FindVideosThatHide(vid).empty();
}
