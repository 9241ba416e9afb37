// A picture from the network, shown in an element. Only the answer to the latest Load counts, and none after the slot's end.
#pragma once

#include "Client/YW/Interfaces.h"
#include "Src/Include/Downloads/PicDownloadMgr.h"

#include <functional>

class PictureSlot final : private IPicDownloadMgrCallback {
public:
    // Gets the picture's file after the element has got it, or an empty text when it cannot be had. It may run during Load,
    // and once more when a failed picture arrives after the network has come back.
    using Handler = std::function<void(const CString& file)>;

    // A picture element shows it, a button takes it for its faces, any other element as its background; until then the
    // element keeps its look. With a null element only the handler learns of it. Two empty addresses fail at once.
    void Load(IYWElement* element, const CString& url, Handler onEnd = {}) { Load(element, url, CString(), std::move(onEnd)); }
    void Load(IYWElement* element, const CString& url, const CString& fallbackUrl, Handler onEnd = {});
    void Retry();  // asks again for the picture of the latest Load when it could not be had
    void Cancel();

private:
    void OnPicDownloadFinished(CPicDownloadMgr* manager) override;
    void End(const CString& file);

    CComPtr<IYWElement> m_element;
    Handler m_onEnd;
    CPicDownloadMgr m_download{this};
};
