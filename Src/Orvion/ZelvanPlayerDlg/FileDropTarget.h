// Plays a file that the user drops on the player.
#pragma once

#include "Windows/ComObject.h"
#include "Windows/Dialogs.h"

class CZelvanPlayerDlg;

// Keeps no state between the calls of a drag, so each one judges the window afresh.
class FileDropTarget final : public IUnknownImpl<IDropTarget> {
public:
    explicit FileDropTarget(CZelvanPlayerDlg& player) : m_player(player) {}

private:
    HRESULT DragEnter(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;
    HRESULT DragOver(DWORD keys, POINTL point, DWORD* effect) override;
    // Nothing to undo, as DragEnter only sets the effect.
    HRESULT DragLeave() override { return S_OK; }
    HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override;

    // Not owned; the player has to outlive this object's use as a drop target.
    CZelvanPlayerDlg& m_player;
};
