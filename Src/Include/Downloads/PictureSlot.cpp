/*
 * Puts a downloaded picture into an element and then calls the handler. Load stores both before it
 * starts the download, because the answer can come while Download is still running. The download's
 * answers go through End.
 */
#include "Src/Include/Downloads/PictureSlot.h"

#include "Client/YW/Framework.h"

namespace {

void ShowPicture(IYWElement* element, const CString& file) {
    if (const auto picture = QueryFor<IYWImageStatic>(element)) {
        picture->SetText(file);
        return;
    }
    const auto image = Util::YW::Make<IYWImage>();
    if (!image) return;
    image->SetPath(file);
    if (const auto button = QueryFor<IYWButton>(element)) {
        button->SetNormalImage(image);
        button->SetHoverImage(image);
        button->SetPressedImage(image);
    } else {
        element->SetBackground(image);
    }
}

}  // namespace

void PictureSlot::Load(IYWElement* element, const CString& url, const CString& fallbackUrl, Handler onEnd) {
    if (url.IsEmpty() && fallbackUrl.IsEmpty()) {
        // This leaves an older download running but takes away its element and handler, so its
        // answer has no effect.
        Cancel();
        if (onEnd) onEnd({});
        return;
    }
    m_element = element;
    m_onEnd = std::move(onEnd);
    if (m_download.Download(url, fallbackUrl) == PicDownloadState::None) End({});  // nobody is there to fetch it
}

void PictureSlot::Retry() {
    // The copy is needed because Download takes a reference and writes to the very member it would
    // refer to.
    m_download.Download(CString(m_download.GetPicUrl()));
}

void PictureSlot::Cancel() {
    m_element.Release();
    m_onEnd = nullptr;
}

void PictureSlot::OnPicDownloadFinished(CPicDownloadMgr*) {
    End(m_download.GetDownloadState() == PicDownloadState::Done ? CString(m_download.GetLocalPicPath()) : CString());
}

void PictureSlot::End(const CString& file) {
    if (m_element && !file.IsEmpty()) ShowPicture(m_element, file);
    if (const Handler onEnd = m_onEnd) onEnd(file);  // it may load another picture
}
