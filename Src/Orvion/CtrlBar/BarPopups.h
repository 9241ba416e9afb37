// Opens, places, watches and closes the popups of both bars, each by its row.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Listeners.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/BarPopup.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

struct BarPopupRow {
    CommandId command;
    std::unique_ptr<BarPopup> (*make)();

    BarSide side = BarSide::Bottom;   // it opens above the bottom bar and below the top bar
    const wchar_t* button = nullptr;  // of the framework's bar
    UINT hoverMs = 0;                 // how long the pointer has to rest on it
    LONG gap = 0;                     // to the anchor, layout units; the pointer may cross it
    bool standsOnProgress = false;    // at the high-quality player's page bar: on its seek slider, whatever the gap

    UINT watchMs = 200;
    bool checksOnLeave = false;  // does not wait for the watch when the pointer leaves the button

    const wchar_t* state = L"PopWnd";  // under which the media control learns that it is open; may be null
    const wchar_t* report = nullptr;   // the element of a click report when it opens
    DWORD actionId = 0;

    // A page bar's names in the hub. Rectangles travel as "left,top,right,bottom".
    struct Topics {
        const wchar_t* open = nullptr;    // with its button's rectangle
        const wchar_t* leave = nullptr;   // closes the popup unless the pointer is in it
        const wchar_t* close = nullptr;   // a page that has this name watches the pointer itself
        const wchar_t* answer = nullptr;  // tells the page the popup's rectangle
    } topics{};
};

std::span<const BarPopupRow> GetBarPopupTable();

class BarPopups final : public IBarPopups {
public:
    // The upper edge of the page bar's seek slider, screen pixels, when a page tells it.
    using ProgressTop = std::function<std::optional<LONG>()>;

    BarPopups(std::span<const BarPopupRow> table, CComPtr<ICtrl> mediaCtrl, ProgressTop progressTop = {});
    ~BarPopups();

    void BindButtons(BarSide side, IYWElement* bar);
    void SetSkin(bool fanCommunity);
    // Nothing opens for a player that is not on the screen.
    void SetOnScreen(bool onScreen);
    bool KeepsBarShown(BarSide side) const;
    void CloseOpenPopup();
    void HideAll(BarSide side);

    void Open(CommandId popup) override;
    void OpenAt(CommandId popup, const RECT& anchor) override;
    void Close(CommandId popup) override;
    void CloseUnlessHovered(CommandId popup) override;
    bool IsOpen(CommandId popup) const override;
    void AddCompanion(BarCompanion& companion) override { m_companions.push_back(&companion); }
    void RemoveCompanion(BarCompanion& companion) override { std::erase(m_companions, &companion); }

private:
    friend class BarPopup;
    friend class CQKTimerCallback<BarPopups>;

    struct Entry {
        const BarPopupRow& row;
        std::unique_ptr<BarPopup> popup;
        CComPtr<IYWElement> button{};
        std::optional<RECT> pageRect{};  // when a page asked for it last

        BarPopupAnchor Anchor() const;
    };

    BarPopup* FindIf(bool (*matches)(BarPopup*)) const override;
    Entry* EntryOf(CommandId command);
    void Subscribe(Entry& entry);
    void Ask(Entry& entry, std::optional<RECT> pageRect);
    void Show(Entry& entry);
    std::optional<LONG> GetProgressTop() const;
    void Place();
    bool IsHovered() const;
    void Watch();
    void TellState(const BarPopupRow& row, bool open);
    void TellCompanions(const std::function<void(BarCompanion&)>& tell);
    HRESULT OnTimer(UINT id);

    const CComPtr<ICtrl> m_mediaCtrl;
    const ProgressTop m_progressTop;
    std::vector<BarCompanion*> m_companions;
    std::vector<Entry> m_entries;
    Entry *m_open = nullptr, *m_hovered = nullptr;
    CQJYWWindow* m_window = nullptr;  // of the open one
    bool m_onScreen = true;
    CYWEventListenerHelper m_events;
    HubTopics m_topics;
    CQKTimerCallbackPtr<BarPopups> m_timers{this};
};
