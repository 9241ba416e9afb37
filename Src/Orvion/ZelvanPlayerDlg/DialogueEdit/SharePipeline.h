// The way of a composed picture: it is saved and uploaded, its link is shortened, and a copy with a banner is kept.
#pragma once

#include "Client/LQ/Http.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"

namespace Dialogue {

struct ShareResult {
    CString shareUrl{};  // encoded, as a value for another address
    CString pictureUrl{};
    CString savedName{};

    bool IsComplete() const { return !shareUrl.IsEmpty() && !pictureUrl.IsEmpty() && !savedName.IsEmpty(); }
};
using ShareCallback = std::function<void(const ShareResult& result)>;

class SharePipeline {
public:
    SharePipeline(const Edition& edition, ShareCallback onEnd) : m_edition(edition), m_onEnd(std::move(onEnd)) {}

    // Ends with one call of the callback, maybe at once, unless it is cancelled or started anew. A picture without pixels fails.
    void Start(const Picture& picture, UINT firstLineSeconds);
    void Cancel() { m_alive.Renew(); }

private:
    void Post(const wchar_t* serverKey, LQ::Request request, const wchar_t* failure,
              void (SharePipeline::*onReply)(const std::string&));
    void ParsePicUrlInfo(const std::string& reply);
    void ParseShortUrlInfo(const std::string& reply);
    void Fail() { m_onEnd({}); }

    const Edition& m_edition;
    const ShareCallback m_onEnd;
    UINT m_firstLineSeconds = 0;
    CString m_pictureUrl, m_longUrl;
    AliveToken m_alive;
};

}  // namespace Dialogue
