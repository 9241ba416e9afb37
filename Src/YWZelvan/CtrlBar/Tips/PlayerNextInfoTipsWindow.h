// The card of the video that plays next. It learns of that video from the detail page's manager.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Player/OverlayWnd.h"

class CPlayerNextInfoTipsWindow final : public COverlayWnd, public CPlayerPageDetailInfoMgrEvent {
public:
    static constexpr SIZE kSize{390, 80};

    CPlayerNextInfoTipsWindow(IPlayerWindow& player, Place place);

    void Show(bool show);  // only a video that is known in full shows

private:
    void OnNextPlayInfo(const CString& playerKey, const CString& cid, const CString& vid, const CString& title,
                        const CString& pictureUrl, const CString& task) override;
    void OnCreate() override { Fill(); }
    void Fill();

    bool m_isComplete = false, m_isAskedFor = false;
    CString m_title, m_pictureFile;
    PictureSlot m_download;
};
