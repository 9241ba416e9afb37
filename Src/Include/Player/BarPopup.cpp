#include "Src/Include/Player/BarPopup.h"

BarPopup::BarPopup(IBarPopups& bars, const BarPopupRow& row) : m_bars(bars) {
    m_bars.Add(*this, row);
}

BarPopup::~BarPopup() {
    m_bars.Remove(*this);
}

bool BarPopup::IsPopupOpen() const {
    return m_bars.GetOpenPopup() == this;
}

void BarPopup::ClosePopup() {
    if (IsPopupOpen()) m_bars.CloseOpenPopup();
}

void BarPopup::PlacePopupAgain() {
    if (IsPopupOpen()) m_bars.PlaceOpenPopup();
}

void BarPopup::OpenPopupIfStillWanted() {
    m_bars.OpenIfHovered(*this);
}

BarCompanion::BarCompanion(IBarPopups& bars) : m_bars(bars) {
    m_bars.Add(*this);
}

BarCompanion::~BarCompanion() {
    m_bars.Remove(*this);
}
