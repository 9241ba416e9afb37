// What the built-in pages of both control bars share: coming and going, and popups under the pointer.
#pragma once

#include "Client/Plexa/ScriptPage.h"

#define BAR_PICTURE(file) L"platformres:ctrlbar_btn\\" file

class BarPage : public ScriptPage {
public:
    using ScriptPage::ScriptPage;
    void ServeClassicPlayer() { m_classic = true; }

protected:
    // The two pages speak to each other through the hub. Only the title bar has natives for sound and full screen.
    static constexpr const char *kAskTitleBar = "PageBarAsks", *kTitleBarState = "PageBarState";

    enum Mode { TINY = 1, NARROW, MEDIUM, WIDE, FULL_SCREEN };

    void OnOpen() override;
    void OnNativeReady() override;
    virtual void Refresh() = 0;  // asks the player for all that the bar shows
    virtual bool IsInUse();      // the bar then stays

    // A click, after which the bar shows what the player says; a toggle button does not change by itself.
    void OnPress(const wchar_t* button, std::function<void()> handler);
    // For popups of the player that leave it to the page to watch the pointer. The player names their place in `placed`.
    void OpenOnHover(const wchar_t* button, const char* open, const char* placed, const char* close);
    void OpenAt(const wchar_t* button, const char* open);
    void KeepBarsShown();  // both, for as long as after the pointer has moved
    void Notify(const char* topic, const std::string& value = {}) { Native("notifyObservers", topic, value); }

    bool Ask(const std::string& native) { return Native(native).Bool(); }
    bool IsBarShown() const;
    LONG GetWidth() const;  // Refresh follows it
    static POINT GetPointer();
    static bool HasCaretIn(const RECT& place);  // pixels

    int m_mode = TINY;
    bool m_classic = false;

private:
    struct HoverPopup {
        const wchar_t* button;
        const char* close;
        RECT place;
    };

    void HideLater();
    void Hide();
    void WatchPopup(int turn, bool passes = false);

    int m_hideTurn = 0, m_popupTurn = 0;  // a later start ends the earlier wait
    std::optional<HoverPopup> m_popup;
};

namespace Standin {

// For the packages of both players.
template <class Page>
bool RegisterBarPage(int type) {
    RegisterScriptPage("mini-player-controlbar-old", type, [] {
        const auto page = std::make_shared<Page>();
        page->ServeClassicPlayer();
        return page;
    });
    return RegisterScriptPage<Page>("mini-player-controlbar", type);
}

}  // namespace Standin
