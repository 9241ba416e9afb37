// The slider of volume and settings.
#pragma once

#include "Client/YW/Element.h"

class SliderElement final : public Element, public virtual IYWSlider {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    // Without a picture for it, the filled part is cut out of the background.
    HRESULT SetBackground(IUnknown* background) override;

    HRESULT GetPos(int* pos) override { return Give(m_pos, pos); }
    HRESULT SetPos(int pos) override;
    HRESULT SetRange(int min, int max) override;
    HRESULT SetFilledValue(int pos) override { return Change(m_filled, std::clamp(pos, m_min, m_max), Effect::Repaint); }
    HRESULT SetVertical(LONG on) override { return Change(m_vertical, on != 0, Effect::Repaint); }
    HRESULT SetTrackImage(IYWImage* image) override { return ChangeObject(m_track, image, Effect::Repaint); }
    HRESULT SetFillImage(IYWImage* image) override;
    HRESULT SetThumbImage(IYWImage* image) override { return ChangeObject(m_thumb, image, Effect::Repaint); }

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

protected:
    void Paint(Painter& painter) override;
    bool HasOwnInput() const override { return true; }

private:
    bool IsVertical() const { return m_vertical || Size().cy > Size().cx; }
    LONG GetLength() const { return IsVertical() ? Size().cy : Size().cx; }
    SIZE GetThumbSize() const;
    RECT GetThumbRect() const;
    // The middle of the thumb, from the end with the smallest value.
    LONG PlaceOf(int value) const;
    int ValueAt(LONG place) const;
    LONG PlaceFrom(const tagBaseArg& point) const;
    void MoveThumb(LONG place);
    void MoveByUser(int value);

    int m_min = 0, m_max = 100, m_pos = 0, m_filled = 0;
    bool m_vertical = false;
    LONG m_grip = 0;  // from the middle of the thumb to the pointer that drags it
    CComPtr<IYWImage> m_track, m_thumb;
    CComPtr<IYWBackground> m_fill, m_behind;
};
