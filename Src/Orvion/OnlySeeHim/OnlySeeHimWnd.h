// The popup over the bottom bar's "btn_OnlySee". A row asks the media control to play only the scenes of its stars.
#pragma once

#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Src/Orvion/OnlySeeHim/OnlySeeHimListCtrl.h"
#include "Src/YWWrapper/QJYWWindow.h"

class COnlySeeHimWnd final : private BarPopup, private CQJYWWindow {
public:
    explicit COnlySeeHimWnd(IPlayerWindow& player);

    void MarkListDirty();
    void UpdateSelectState(unsigned index) { m_list.SelectItemByIndex(index); }
    using BarPopup::ClosePopup;

private:
    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override;
    RECT PlacePopup(const RECT& place, const RECT& anchor) override;
    void OnPopupOpened() override;

    bool Create();
    void Reload();

    IPlayerWindow& m_player;
    COnlySeeHimListCtrl m_list;
    bool m_listDirty = true;
};
