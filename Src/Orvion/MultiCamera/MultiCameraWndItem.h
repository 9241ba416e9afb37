// One tile of the camera strip.
#pragma once

#include "Client/Larder/LiveCameras.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

class IMultiCameraItemCallback {
public:
    virtual void OnItemSelected(LiveCameraRecord camera) = 0;  // never for the one that plays
    virtual void OnPicReady(int index) = 0;

protected:
    ~IMultiCameraItemCallback() = default;
};

class CMultiCameraWndItem {
public:
    static constexpr LONG kStep = 166;  // from one tile to the next

    // It becomes the last child of the panel, until its end. `number` counts from 1.
    CMultiCameraWndItem(IYWElement* panel, size_t number, IMultiCameraItemCallback& owner);

    // The former picture stays until the new one is there.
    void SetData(int index, const LiveCameraRecord& camera);
    void SetSelected(bool selected);
    void SetHidden(bool hidden) { m_root.SetHidden(hidden); }

private:
    enum class LoadState { Loading, Failed, Picture };
    void SetLoadState(LoadState state);
    void UpdateTitleColor();

    IMultiCameraItemCallback& m_owner;
    LiveCameraRecord m_camera;
    int m_index = 0;
    LoadState m_loadState = LoadState::Loading;
    bool m_selected = false, m_hovered = false;
    CQJYWFrame m_root, m_body;
    CQJYWStatic m_title;
    CQJYWImageStatic m_thumbnail, m_corner;
    PictureSlot m_thumbnailSlot, m_cornerSlot;
};
