// Opens, places, watches and closes the popups of both bars, each by its row.
#pragma once

#include "Client/Viduvade/MediaControl.h"
#include "Client/YW/Listeners.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/InternalInclude/Helpers/Timer.h"

#include <list>
#include <map>
#include <optional>
#include <vector>

class BarPopups : public IBarPopups {
public:
    // The upper edge of the page bar's seek slider, screen pixels, when a page tells it.
    using ProgressTop = std::function<std::optional<LONG>()>;

    explicit BarPopups(CComPtr<ICtrl> mediaCtrl, ProgressTop progressTop = {});
    virtual ~BarPopups() = default;

    void SetBar(BarSide side, IYWElement* root) { m_bars[side] = root; }  // before its popups come
    void SetOnScreen(bool onScreen);                                      // nothing opens for a player that is not on the screen
    bool KeepsBarShown(BarSide side) const;
    void HideAll(BarSide side);

    void Open(CommandId popup) override;
    void OpenAt(CommandId popup, const RECT& anchor) override;
    void Close(CommandId popup) override;
    void CloseUnlessHovered(CommandId popup) override;
    bool IsOpen(CommandId popup) const override;
    bool HasInputPopup(bool underCursor) const override;
    bool CloseInputPopup() override;
    void CloseOpenPopup() override;

private:
    struct Entry {
        const BarPopupRow& row;
        BarPopup* const popup;
        CComPtr<IYWElement> button{};
        std::optional<RECT> pageRect{};     // when a page asked for it last
        std::optional<LONG> progressTop{};  // the page's last answer since its button came to that place
        CYWEventListenerHelper events{};
        HubTopics topics{};
        Helpers::Timer hover{};

        Entry(const BarPopupRow& itsRow, BarPopup* itsPopup) : row(itsRow), popup(itsPopup) {}
        BarPopupAnchor Anchor() const;
    };

    void Add(BarPopup& popup, const BarPopupRow& row) override;
    void Remove(BarPopup& popup) override;
    void Add(BarCompanion& companion) override { m_companions.push_back(&companion); }
    void Remove(BarCompanion& companion) override { std::erase(m_companions, &companion); }
    const BarPopup* GetOpenPopup() const override { return m_open ? m_open->popup : nullptr; }
    void PlaceOpenPopup() override;
    void OpenIfHovered(BarPopup& popup) override;

    Entry* EntryOf(CommandId command);
    void ListenToButton(Entry& entry);
    void ListenToPage(Entry& entry);
    void AskAtRest(Entry& entry, std::optional<RECT> pageRect);
    void Ask(Entry& entry, std::optional<RECT> pageRect);
    void Show(Entry& entry);
    Entry* ForgetOpenPopup();
    std::optional<LONG> GetProgressTop();
    bool IsHovered();
    void Watch();
    void TellState(const BarPopupRow& row, bool open);
    void TellCompanions(const std::function<void(BarCompanion&)>& tell);

    const CComPtr<ICtrl> m_mediaCtrl;
    const ProgressTop m_progressTop;
    std::map<BarSide, CComPtr<IYWElement>> m_bars;
    std::vector<BarCompanion*> m_companions;
    std::list<Entry> m_entries;
    Entry* m_open = nullptr;
    CQJYWWindow* m_window = nullptr;  // of the open one
    uint64_t m_lastHovered = 0;
    bool m_onScreen = true;
    HubTopics m_topics;
    Helpers::Timer m_watch;
};
