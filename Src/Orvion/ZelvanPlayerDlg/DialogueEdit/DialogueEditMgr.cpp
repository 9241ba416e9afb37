#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditMgr.h"

namespace Dialogue {

CDialogueEditMgr::CDialogueEditMgr(std::function<void()> onClosed)
    : m_window({.onClosed =
                    [this, onClosed] {
                        m_opening.Renew();
                        onClosed();
                    },
                .onRetry = [this] { Retry(); }}) {}

bool CDialogueEditMgr::Open(const Video& video) {
    if (!m_window.Init()) return false;
    m_opening.Renew();
    m_window.ResetData();
    m_window.SetVideo(video.size, video.positionMs);
    if (m_details) Request(video);
    m_window.Show();
    return true;
}

void CDialogueEditMgr::Request(const Video& video) {
    constexpr int kMostPhotos = 100;
    m_window.ResetTextLoading();
    m_details->Request(video.vid.Str(), video.cid.Str(), video.captionKey.Str(), video.positionMs, video.durationMs,
                       m_opening.Guard([this](bool ok, const std::shared_ptr<DialogueInfoData>& data) {
                           const bool hasLines = ok && data && data->items && !data->items->empty();
                           if (m_window.GetWnd()) m_window.SetDialogueInfo(hasLines ? data : nullptr);
                       }));
    if (!m_posters) return;
    m_posters->Request(1, video.vid.Str(), 0, 0, 0, 1, kMostPhotos, video.cid.Str(), L"", L"",
                       m_opening.Guard([this](bool ok, const std::shared_ptr<DialoguePosterPhotoInfo>& data) {
                           const bool hasPhotos = ok && data && data->photos && !data->photos->empty();
                           if (m_window.GetWnd() && hasPhotos) m_window.SetPosterPhotoInfo(*data);
                       }));
}

void CDialogueEditMgr::Retry() {
    m_window.ResetTextLoading();
    if (m_details) m_details->Retry();
}

}  // namespace Dialogue
