// The share of the built-in bottom bar that works with other pages: the danmu input, the speed and the episodes panel.
#pragma once

#include "Host/Examples/BarPage.h"

class DanmuBarPage : public BarPage {
public:
    using BarPage::BarPage;

protected:
    void OnOpen() override;
    void Refresh() override;  // after the bar's own buttons
    virtual double GetSecond() const = 0;

    // The panel is away while the player fills the screen.
    bool AreEpisodesShown() const { return m_episodesUnfolded && !m_maximized && !m_fullScreen; }
    void SetFullScreen(bool fullScreen);

private:
    struct Popup;

    void OpenPopups();
    void OpenPopup(const Popup& popup, std::function<ScriptValue()> makeValue);
    void OpenInput();
    void OpenEpisodes();
    void MarkEpisodes();
    ScriptValue Offer(const ScriptValue& offer, void (DanmuBarPage::*choose)(const ScriptValue&));

    void FitInput();
    CString GetTyped() const;
    void ShowTyped();
    void ClearTyped();
    void InsertEmoji(const ScriptValue& emoji);
    ScriptValue GetRole() const;
    void SetStyle(const ScriptValue& style);
    void Send();

    ScriptValue m_emojiOffer, m_styleOffer, m_style;
    LONG m_room = 0;
    bool m_writes = false, m_followsSpeed = false;
    bool m_episodesUnfolded = false, m_maximized = false, m_fullScreen = false;
};
