/*
 * Maps progress values to places on the track and back, and runs the drag of the thumb.
 * HandleMessage passes input on while the slider is enabled; StartDrag, FollowPointer and EndDrag
 * then change the progress and raise the events, and Paint draws from the same fields. Painting
 * and hit tests share PlaceOf, and ProgressAt is its reverse. The track's ends depend on the width
 * of the normal thumb's picture, so SetTextures has to run before places mean anything.
 */
#include "Src/Controls/SliderBar.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Desktop.h"

#include <algorithm>

namespace {

constexpr int kHoveredDotSize = 12;
constexpr LONG kLeftEndOfPan = 50, kRightEndOfPan = 200;
constexpr DWORD kDotColor = 0xFFFFFFFF;

// Windows marks the mouse messages that it makes from touch and pen.
bool IsFromTouch() {
    constexpr LPARAM kMark = 0xFF515700;
    return (GetMessageExtraInfo() & kMark) == kMark;
}

// So that nothing stays hovered where the finger was.
void ParkCursor() {
    SetCursorPos(-1, -1);
}

}  // namespace

CQKSliderBar::CQKSliderBar() {
    m_segment.Load(L"platformres:progress_slider\\bg_star.png");
    m_gap.Load(L"platformres:progress_slider\\bg_none.png");
}

HRESULT CQKSliderBar::FindOwnInterface(REFIID iid, void** out) {
    return iid == IQKSliderBar::Iid ? FindInterface<IQKSliderBar>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

void CQKSliderBar::Texture::Load(const wchar_t* path) {
    image = Util::YW::Make<IYWImage>();
    image->SetPath(path);
    image->CalcSize(-1, -1, &size);
}

HRESULT CQKSliderBar::Create(IYWElement* parent, IQKData* attributes) {
    const HRESULT result = Element::Create(parent, attributes);
    return FAILED(result) || !attributes ? E_FAIL : SetTextures(attributes);
}

HRESULT CQKSliderBar::ApplyMetadata(IQKData* values) {
    const HRESULT result = Element::ApplyMetadata(values);
    if (!values) return result;
    constexpr std::pair<const wchar_t*, HRESULT (CQKSliderBar::*)(int)> kNumbers[] = {
        {L"progress", &CQKSliderBar::SetProgress},
        {L"bufferProgress", &CQKSliderBar::SetBufferProgress},
        {L"totalProgress", &CQKSliderBar::SetTotalProgress},
        {L"bufferBoundary", &CQKSliderBar::SetBufferBoundary},
    };
    for (const auto& [key, set] : kNumbers)
        if (int number = 0; values->GetInt(key, &number) == S_OK) (this->*set)(number);
    return result;
}

HRESULT CQKSliderBar::SetTextures(IQKData* paths) {
    if (!paths) return E_POINTER;
    // The order has to match kSliderTextureKeys, since one index serves both.
    Texture* const textures[] = {&m_background, &m_progressPart, &m_bufferPart, &m_thumbs[0],
                                 &m_thumbs[1],  &m_thumbs[2],    &m_thumbs[3]};
    for (size_t i = 0; i < std::size(textures); ++i) {
        CComBSTR path;
        paths->GetString(kSliderTextureKeys[i], &path);
        textures[i]->Load(path.Text());
    }
    // Load makes a new image each time, so this has to be set again after the loop.
    m_thumbs[3].image->SetDisabled(TRUE);
    return Repaint();
}

HRESULT CQKSliderBar::SetTrackMargins(int top, int bottom) {
    m_marginTop = top;
    m_marginBottom = bottom;
    return Repaint();
}

// With the thumb dragged to 40, SetProgress(12) changes m_progress alone; the next MoveThumb
// overwrites the 12 with the pointer's value.
HRESULT CQKSliderBar::SetProgress(int progress) {
    if (m_dragging) return Change(m_progress, progress, Effect::None);
    Change(m_thumbProgress, progress, Effect::Repaint);
    return Change(m_progress, progress, Effect::Repaint);
}

HRESULT CQKSliderBar::TakeDrag() {
    if (!m_enabled) return S_FALSE;
    TakePress();
    StartDrag(PointFromScreen(GetCursorPoint()));
    return S_OK;
}

HRESULT CQKSliderBar::SetEnabled(BOOL enabled) {
    // Comes first: once the slider is disabled, no button-up reaches OnButtonUp to end the drag.
    if (!enabled) EndDrag();
    return Change(m_enabled, enabled != FALSE, Effect::Repaint);
}

// With a total of 100, (30, 30) becomes 30 to 31, (100, 100) becomes 99 to 100 and (40, 20)
// becomes 20 to 40. Shared ends count as touching: beside 10 to 20, a range from 20 is refused and
// one from 21 is taken. SetShowSegments relies on ranges that do not overlap.
HRESULT CQKSliderBar::AddSegment(int start, int end) {
    if (start >= m_total) start = m_total - 1;
    start = std::max(start, 0);
    end = std::max(std::min(end, m_total), 0);
    if (end == start) ++end;
    if (end < start) std::swap(start, end);
    for (const auto& [otherStart, otherEnd] : m_segments)
        if (start <= otherEnd && end >= otherStart) return S_FALSE;
    m_segments[start] = end;
    return Repaint();
}

HRESULT CQKSliderBar::ClearSegments() {
    m_segments.clear();
    m_gaps.clear();
    return Repaint();
}

// With a total of 100 and segments 10 to 20 and 50 to 60, the gaps are 0 to 10, 20 to 50 and 60 to
// 100. AddSegment and SetTotalProgress leave m_gaps alone, so call this again after them.
HRESULT CQKSliderBar::SetShowSegments(BOOL on) {
    m_showSegments = on;
    m_gaps.clear();
    int covered = 0;
    for (const auto& [start, end] : m_segments) {
        if (start > covered) m_gaps[covered] = start;
        covered = end;
    }
    if (covered < m_total) m_gaps[covered] = m_total;
    return Repaint();
}

HRESULT CQKSliderBar::AddDotButton(int position) {
    m_dots.push_back(std::max(position, 0));
    return Repaint();
}

HRESULT CQKSliderBar::ClearDotButtons() {
    m_dots.clear();
    // HoverDot would otherwise raise a leave event for an index that m_dots no longer has.
    m_hoveredDot = -1;
    return Repaint();
}

HRESULT CQKSliderBar::RefreshDotButtonHover() {
    m_hoveredDot = FindDot(PointFromScreen(GetCursorPoint()));
    return Repaint();
}

// A slider 400 wide with a thumb 20 wide has its track from 10 to 390, so 25 of 100 lies at 10 +
// 25 * 380 / 100 = 105. The product needs 64 bits: 7,200,000 * 1000 exceeds an int.
int CQKSliderBar::PlaceOf(int progress) const {
    return TrackLeft() + (m_total > 0 ? static_cast<int>(int64_t{progress} * TrackWidth() / m_total) : 0);
}

RECT CQKSliderBar::TrackPart(int start, int end) const {
    return {PlaceOf(start), m_marginTop, PlaceOf(end), Size().cy - m_marginBottom};
}

RECT CQKSliderBar::ThumbRect() const {
    const SIZE thumb = m_thumbs[0].size;
    // A slider narrower than its thumb gets an empty rectangle, which no point hits.
    if (TrackWidth() < 0) return {};
    const LONG left = PlaceOf(m_thumbProgress) - thumb.cx / 2, top = Size().cy / 2 - thumb.cy / 2;
    return {left, top, left + thumb.cx, top + thumb.cy};
}

// The hovered dot grows around an unmoved centre. With a track 4 high and a top margin of 5, a dot
// at place 100 covers 99 to 103 across and 5 to 9 down; hovered, 95 to 107 and 1 to 13.
RECT CQKSliderBar::DotRect(int dot) const {
    const int trackHeight = Size().cy - m_marginTop - m_marginBottom;
    const int size = dot == m_hoveredDot ? kHoveredDotSize : trackHeight;
    const int growth = size - trackHeight;
    const int left = PlaceOf(m_dots[dot]) - size / 4 - growth / 4, top = m_marginTop - growth / 2;
    return {left, top, left + size, top + size};
}

// In the example of PlaceOf, x = 105 gives 95 * 100 / 380 = 25. Points beyond the track give 0 or
// the total.
int CQKSliderBar::ProgressAt(POINT point) const {
    if (TrackWidth() <= 0 || m_total < 1) return m_progress;
    return static_cast<int>(std::clamp<int64_t>(int64_t{point.x - TrackLeft()} * m_total / TrackWidth(), 0, m_total));
}

POINT CQKSliderBar::PointFromScreen(POINT pixels) {
    Util::YW::ScreenPoint2ClientPoint(&pixels, this);
    return Util::YW::DPI::UnscalePOINT(pixels);
}

bool CQKSliderBar::IsOnThumb(POINT point) const {
    const RECT thumb = ThumbRect();
    return PtInRect(&thumb, point);
}

// The thumb hides dots beneath it, and of overlapping dots the one added first wins. The hit area
// goes one unit beyond the circle, so a hovered dot of 12 reaches 7 units from its centre.
int CQKSliderBar::FindDot(POINT point) const {
    if (m_total < 1 || IsOnThumb(point)) return -1;
    for (int dot = 0; dot < static_cast<int>(m_dots.size()); ++dot) {
        const RECT rect = DotRect(dot);
        const int radius = Width(rect) / 2, dx = rect.left + radius - point.x, dy = rect.top + radius - point.y;
        const RECT upperHalf{rect.left, rect.top, rect.right, rect.bottom - Height(rect) / 2};
        if (PtInRect(&upperHalf, point) || dx * dx + dy * dy <= (radius + 1) * (radius + 1)) return dot;
    }
    return -1;
}

HRESULT CQKSliderBar::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    if (message->id == YWM_MOUSEENTER) RaiseEvent(SLIDERBAR_MOUSEENTER);
    if (message->id == YWM_MOUSELEAVE) OnMouseLeave();
    if (m_enabled) HandleInput(*message);
    return Element::HandleMessage(target, message, a, b, c);
}

void CQKSliderBar::HandleInput(const tagBaseArg& message) {
    switch (message.id) {
        case YWM_MOUSEMOVE: OnMouseMove(PointFrom(message)); break;
        case YWM_MOUSEWHEEL:
            RaiseEvent(SLIDERBAR_WHEEL, {{L"SliderBar_MouseWheel_ZDelta", static_cast<int>(message.arg[2])}});
            break;
        case YWM_LBUTTONDOWN:
            // A press on a dot starts no drag, which leaves the release to count as a click on it.
            if (const POINT point = PointFrom(message); FindDot(point) < 0) StartDrag(point);
            break;
        case YWM_LBUTTONUP: OnButtonUp(PointFrom(message)); break;
        case YWM_POINTERDRAG: OnPan(message); break;
        default: break;
    }
}

void CQKSliderBar::OnMouseMove(POINT point) {
    // Outside a drag, a pointer above the track changes nothing, so a hovered dot stays so, and
    // over a dot no progress is reported.
    if (!m_dragging) {
        if (point.y < m_marginTop) return;
        HoverDot(FindDot(point));
        if (m_hoveredDot >= 0) return;
    }
    FollowPointer(point, !IsFromTouch());
}

// The thumb moves before IsOnThumb looks for it, and both before the events. With the buffer
// boundary at 40 and the pointer at 70, a drag reports a seek progress of 70 and a progress of 40.
void CQKSliderBar::FollowPointer(POINT point, bool tellsHover) {
    m_seekProgress = ProgressAt(point);
    if (m_dragging) MoveThumb(point);
    Change(m_pointerOnThumb, IsOnThumb(point), Effect::Repaint);
    if (tellsHover) RaiseProgressEvent(SLIDERBAR_HOVER);
    if (m_dragging) RaiseProgressEvent(SLIDERBAR_PROGRESS);
}

void CQKSliderBar::OnMouseLeave() {
    HoverDot(-1);
    m_seekProgress = 0;
    if (m_enabled) FireEvent(SLIDERBAR_HOVER, nullptr);
    RaiseEvent(SLIDERBAR_MOUSELEAVE);
    Change(m_pointerOnThumb, false, Effect::Repaint);
    // A drag does not outlast the pointer's leaving; later moves only hover until the next press.
    EndDrag();
}

void CQKSliderBar::OnButtonUp(POINT point) {
    const int dot = FindDot(point);
    const bool parksCursor = m_dragging && dot < 0 && IsFromTouch();  // a tapped dot stays hovered
    if (dot >= 0) RaiseDotEvent(SLIDERBAR_DOTCLICK, dot);
    EndDrag();
    if (parksCursor) ParkCursor();
}

void CQKSliderBar::OnPan(const tagBaseArg& message) {
    if (!business::GetRemoteConfigBoolean(L"pc_sliderbar_gesturepan_action", true)) return;
    constexpr INT_PTR kBegin = 1, kMove = 2, kEnd = 4;
    POINT pixels{static_cast<LONG>(message.arg[1]), static_cast<LONG>(message.arg[2])};
    Util::YW::DPI::ScalePOINT(pixels);
    SetCursorPos(pixels.x, pixels.y);  // what follows the cursor follows the finger
    const POINT point = PointFromScreen(pixels);
    const INT_PTR flags = message.arg[5];
    if (flags & kBegin) StartDrag(point);
    // Flags can come together, so each is tested by itself. Hover is told for this finger, while
    // OnMouseMove keeps quiet about touch.
    if (flags & kMove || flags == 0) FollowPointer(point, true);
    if (flags & kEnd && m_dragging) {
        EndDrag();
        ParkCursor();
    }
    // A finger that leaves the screen there sends no end.
    const auto isWithin = [](LONG distance, LONG most) { return distance >= 0 && distance <= most; };
    // In a slider 1000 wide this is x from 0 to 50 and from 800 to 1000. m_dragging stays as it
    // is, so a finger that comes back drags on, and listeners may get the event repeatedly.
    if (isWithin(point.x, kLeftEndOfPan) || isWithin(Size().cx - point.x, kRightEndOfPan)) RaiseEvent(SLIDERBAR_DRAGENDED);
}

void CQKSliderBar::StartDrag(POINT point) {
    HoverDot(-1);
    // Set before the events, so that a listener that calls SetProgress does not move the thumb.
    m_dragging = true;
    RaiseEvent(SLIDERBAR_DRAGSTARTED);
    MoveThumb(point);
    RaiseProgressEvent(SLIDERBAR_PROGRESS);
}

void CQKSliderBar::MoveThumb(POINT point) {
    m_progress = ProgressAt(point);
    if (m_bufferBoundary) m_progress = std::min(m_progress, m_bufferProgress);
    m_thumbProgress = m_progress;
    m_pointerOnThumb = IsOnThumb(point);
    Repaint();
}

// Button-up, leaving, disabling and the end of a pan may all call this for one drag; only the
// first raises the event.
void CQKSliderBar::EndDrag() {
    if (!m_dragging) return;
    m_dragging = false;
    Repaint();
    RaiseEvent(SLIDERBAR_DRAGENDED);
}

void CQKSliderBar::HoverDot(int dot) {
    if (dot == m_hoveredDot) return;
    // Changes before the events, so HasHoveredDotButton already answers for the new dot in both.
    const int before = std::exchange(m_hoveredDot, dot);
    if (before >= 0) RaiseDotEvent(SLIDERBAR_DOTLEAVE, before);
    if (m_hoveredDot >= 0) RaiseDotEvent(SLIDERBAR_DOTENTER, m_hoveredDot);
    Repaint();
}

void CQKSliderBar::RaiseProgressEvent(LONG event) {
    RaiseEvent(event, {{L"SliderBar_Progress", m_progress},
                       {L"SliderBar_BufferProgress", m_bufferProgress},
                       {L"SliderBar_TotalProgress", m_total},
                       {L"SliderBar_SeekProgress", m_seekProgress}});
}

void CQKSliderBar::RaiseDotEvent(LONG event, int dot) {
    const RECT rect = DotRect(dot);
    RaiseEvent(event, {{L"SliderBar_DotBtnIndex", dot},
                       {L"SliderBar_DotBtnCenterX", (rect.left + rect.right) / 2},
                       {L"SliderBar_DotBtnCenterY", (rect.top + rect.bottom) / 2}});
}

void CQKSliderBar::Paint(Painter& painter) {
    CComBSTR name;
    GetName(&name);
    if (name.IsEmpty()) return;
    const auto draw = [&](const Texture& texture, const RECT& rect) {
        if (texture.image && Width(rect) > 0) texture.image->DrawToTarget(&painter, &rect);
    };
    // Later pictures cover earlier ones: segments lie under the buffered and played parts, gaps
    // over them, and the thumb on top.
    draw(m_background, {TrackLeft(), m_marginTop, TrackLeft() + TrackWidth(), Size().cy - m_marginBottom});
    if (m_total > 0) {
        if (m_showSegments)
            for (const auto& [start, end] : m_segments) draw(m_segment, TrackPart(start, end));
        draw(m_bufferPart, TrackPart(0, m_bufferProgress));
        draw(m_progressPart, TrackPart(0, m_progress));
        if (m_showSegments)
            for (const auto& [start, end] : m_gaps) draw(m_gap, TrackPart(start, end));
        for (int dot = 0; dot < static_cast<int>(m_dots.size()); ++dot)
            painter.FillEllipse(painter.ToPixels(DotRect(dot)), kDotColor);
    }
    // Being off the thumb outweighs dragging: a thumb held back at the buffer boundary looks
    // normal while the pointer is beyond it.
    const int look = !m_enabled || !IsEnabledInTree() ? 3 : !m_pointerOnThumb ? 0 : m_dragging ? 2 : 1;
    draw(m_thumbs[look], ThumbRect());
}
