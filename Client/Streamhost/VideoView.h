// Where the main player's video is seen: in a native window of its own, or as an element of the player's window.
#pragma once

#include "Client/Viduvade/TestPicture.h"
#include "Client/YW/Interfaces.h"

class VideoView {
public:
    static VideoView& Get();

    HRESULT CreateAsChild(HWND parent);
    HRESULT CreateInFrame(IYWFrame* frame);
    void Destroy();

    bool Exists() const { return m_window || m_element; }
    HWND GetHwnd() const { return m_window; }
    bool IsAt(POINT screenPoint) const;  // and nothing covers it there
    void Show(bool show);
    void Repaint();

    Picture loadingFrame;
    Standin::VideoOverlay overlay;

private:
    class VideoElement;

    // What the black borders follow from.
    struct Borders {
        SIZE area, source;
        int mode = 0;
        bool operator==(const Borders&) const = default;
    };

    LRESULT HandleMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    bool HandleMouse(UINT message);
    void TakePlayer();
    void PaintWindow();
    void AnnounceBlackBorders(SIZE area);
    void Draw(cairo_t* context, SIZE area);

    HWND m_window = nullptr;
    CComPtr<IYWFrame> m_element;
    POINT m_cursor{-1, -1};
    std::optional<POINT> m_grip;  // where the user holds the player's window, from its corner
    Borders m_borders;            // as last announced
};
