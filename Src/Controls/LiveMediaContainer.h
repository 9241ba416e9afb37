#pragma once

#include "Client/Streamhost/PlayControl.h"
#include "Client/YW/Element.h"

// The place of the video in a window: it makes the client's play control and keeps its native window on its own rectangle.
struct IQKZVPYWContainer : virtual IYWControl {
    static constexpr IID Iid = "{F0AA90F4-5D2A-448C-975B-ED3800E7E2CC}"_guid;
    static constexpr CLSID ClassId = "{05A00016-FECD-42A1-A22F-10230F30144E}"_guid;
    // Before Create, which makes the play control: TRUE lets it paint into the element's frame, without a native window.
    virtual HRESULT SetHostInElementTree(BOOL on) = 0;
    virtual HRESULT QueryPlayControl(REFIID iid, void** out) = 0;
    // Lifts the native window over the whole monitor and puts it back. S_FALSE without one.
    virtual HRESULT SetFullScreen(BOOL on) = 0;
};

class CQKZVPYWContainer final : public Element, public virtual IQKZVPYWContainer {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT Destroy() override;
    HRESULT CalcSize(LONG cx, LONG cy, SIZE* size) override;
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

    HRESULT SetHostInElementTree(BOOL on) override;
    HRESULT QueryPlayControl(REFIID iid, void** out) override;
    HRESULT SetFullScreen(BOOL on) override;

private:
    void PlaceWindow();

    CComPtr<IPlayerCtrl> m_playControl;
    HWND m_window = nullptr;  // the play control's; null when it paints into the frame
    BOOL m_isFullScreen = FALSE;
    BOOL m_hostsInElementTree = FALSE;
};
