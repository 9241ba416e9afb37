// When a page that covers the player goes: with its video or the player, and when the video turns out to be free to watch.
#pragma once

#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/VideoInfoHelper.h"

template <class Page>
class CoverPageFeature : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

protected:
    Page m_page{m_player};

private:
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.hidden != before.hidden) m_page.Show(!view.hidden);
    }

    // Without a reason for a preview the whole video may be watched.
    void OnZelvanPlayerGetVInfo() override {
        if (GetCurrentPlayType() != PLAYTYPE_LIVE && zv::detailpage::GetPreviewReason() == 0) m_page.DestroyWindow();
    }
    void OnVideoLeft() override { m_page.DestroyWindow(); }
    void OnHostClose() override { m_page.DestroyWindow(); }
    void OnUserClose() override { m_page.DestroyWindow(); }
};
