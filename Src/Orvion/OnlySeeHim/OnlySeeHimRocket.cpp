/*
 * Moves a small tip above the seek slider from one position to another, lets it rest for kRestMs
 * and hides it. The window is created by the first Fly, so UpdateStars may come earlier and its
 * group is kept until then.
 */
#include "Src/Orvion/OnlySeeHim/OnlySeeHimRocket.h"

#include "Client/YW/Framework.h"

namespace {

constexpr UINT kRestTimer = 1, kRestMs = 2200;
constexpr LONG kAboveSlider = 5, kStepLength = 10;

// A flight that would cross a side of the video is moved inside, and shortened by half the tip when it is long enough.
void KeepInside(LONG& from, LONG& to, LONG width, const RECT& video) {
    // With a video from 0, a tip 60 wide and a flight from -20 to 200, both ends move by 20 to 0
    // and 220, and the end is then cut to 190.
    if (from <= video.left) {
        to += video.left - from;
        from = video.left;
        if (to - from > width) to -= width / 2;
    }
    if (to + width >= video.right) {
        from += video.right - to - width;
        if (video.right - from > width) from += width / 2;
        to = video.right - width;
    }
}

}  // namespace

bool COnlySeeHimRocket::Create(HWND owner) {
    if (!owner || !CreateFromXml(owner, L"platformxtml:ZelvanControlWnd.xml|RocketTip")) return false;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_portraits.Attach(m_pWnd, 2, PortraitMode::Small);
    m_portraits.Show(m_group);
    return true;
}

void COnlySeeHimRocket::UpdateStars(const std::optional<OnlySeeHimStarGroup>& group) {
    m_group = group;
    m_portraits.Show(group);
    if (!group) Hide();
}

void COnlySeeHimRocket::Fly(HWND owner, RECT slider, RECT video, double start, double end) {
    if (!m_pWnd && !Create(owner)) return;
    // A rest timer left from the last flight would hide the tip in the middle of this one.
    KillTimer(kRestTimer);
    Util::YW::DPI::UnscaleRECT(slider);
    Util::YW::DPI::UnscaleRECT(video);
    const SIZE size = GetSize();
    const auto leftAt = [&](double fraction) {
        // Centres the tip on the point: a slider at 100, 400 wide, with a tip of 60 and a fraction
        // of 0.5 gives 270.
        return slider.left + static_cast<LONG>(Width(slider) * (fraction > 0 ? std::min(fraction, 1.0) : 0)) - size.cx / 2;
    };
    LONG from = leftAt(start), to = leftAt(end);
    const LONG top = slider.top - size.cy - kAboveSlider, steps = std::max<LONG>(std::abs(to - from) / kStepLength, 1);
    KeepInside(from, to, size.cx, video);
    m_flight.Move(m_pWnd, {from, top}, {to, top}, steps, [this] { SetTimeout(kRestTimer, kRestMs); });
    ShowWindow(SW_SHOWNOACTIVATE);
}

void COnlySeeHimRocket::Hide() {
    KillTimer(kRestTimer);
    m_flight.Stop();
    ShowWindow(SW_HIDE);
}
