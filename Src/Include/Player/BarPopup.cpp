#include "Src/Include/Player/BarPopup.h"

#include "Client/Scribo/Log.h"

BarPopup::BarPopup(IBarPopups* bars, const BarPopupRow& row) : m_bars(bars) {
    if (m_bars)
        m_bars->Add(*this, row);
    else
        LogError(L"this popup never opens: its feature must stand below that of the bars' popups");
}

BarPopup::~BarPopup() {
    if (m_bars) m_bars->Remove(*this);
}

bool BarPopup::IsPopupOpen() const {
    return m_bars && m_bars->GetOpenPopup() == this;
}

void BarPopup::ClosePopup() {
    if (IsPopupOpen()) m_bars->CloseOpenPopup();
}

void BarPopup::PlacePopupAgain() {
    if (IsPopupOpen()) m_bars->PlaceOpenPopup();
}

void BarPopup::OpenPopupIfStillWanted() {
    if (m_bars) m_bars->OpenIfHovered(*this);
}

BarCompanion::BarCompanion(IBarPopups* bars) : m_bars(bars) {
    if (m_bars) m_bars->Add(*this);
}

BarCompanion::~BarCompanion() {
    if (m_bars) m_bars->Remove(*this);
}
