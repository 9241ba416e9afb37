// What only some videos bring: marks on the time line, scenes of stars, fan support.
#include "Client/Corva/Corva.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/SharedObject.h"
#include "Client/Streamhost/PlugInAdvertising.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/TestPicture.h"

namespace {

constexpr unsigned kNoStarGroup = IOnlySeeHimMgr::kNone;

// The fan-support pages ask for their buttons in the bar through the hub.
class FanSupportButtons final : public IUnknownImpl<IObserver> {
public:
    // Observe reads a topic by its beginning and its end alone, so a new name here must keep the
    // pattern: "HideBoostlyEffectBtn" withdraws GiftEffect, "ShowBoostlyBtn" offers Gift.
    static constexpr const wchar_t* kNames[] = {L"ShowBoostlyBtn", L"HideBoostlyBtn", L"ShowBoostlyEffectBtn",
                                                L"HideBoostlyEffectBtn"};

    HRESULT Observe(BSTR topic, BSTR value, VARIANT_BOOL) override {
        PlayEngine& engine = PlayEngine::Main();
        const std::wstring_view name = topic;
        const bool shows = name.starts_with(L"Show");
        const CommandId command = name.ends_with(L"EffectBtn") ? CommandId::GiftEffect : CommandId::Gift;
        engine.Offer(command, shows);
        // The value counts only when a button is shown: for GiftEffect exactly "1" means checked,
        // for Gift it goes out as the button's image.
        if (shows && command == CommandId::GiftEffect) engine.SetChecked(command, CString(value) == L"1");
        if (shows && command == CommandId::Gift)
            engine.Fire(MediaEvent::ButtonImage, {static_cast<LONG>(command), CString(value).GetString()});
        return S_OK;
    }
};

}  // namespace

// Works for the main engine alone, because Observe passes what it hears to Main(). The hub is kept
// between calls, and a failed creation is tried again at the next one.
void PlayEngine::FollowFanSupport(bool on) {
    static CComPtr<INotificationHub> hub;
    if (!hub) hub = CreateSibling<INotificationHub>();
    if (!hub || this != &Main()) return;
    // Adding and removing have to name the same observer, hence the shared object.
    IObserver* const buttons = &SharedObject<FanSupportButtons>();
    if (!on) hub->RemoveObserver(L"*", buttons);
    for (const wchar_t* name : FanSupportButtons::kNames)
        if (on) hub->AddObserver(name, buttons);
}

void PlayEngine::AnnounceExtras() {
    const Extras now{.shape = m_video.size,
                     .highlights = !m_video.highlights.empty(),
                     .hiddenVideos = !m_video.hiddenVideos.empty(),
                     .isHidden = Standin::IsHiddenVideo(m_video.vid)};
    // Leaves this video's extras behind for the next call. Most checks below ask for now or
    // before, so that a video without an extra still sends the notification that takes back its
    // predecessor's.
    const Extras before = std::exchange(m_extras, now);
    // Compares the ratios without dividing: 1920x1080 after 16:9 gives 17280 on both sides and
    // sends nothing.
    if (now.shape.cx * before.shape.cy != now.shape.cy * before.shape.cx)
        NotifyHub(L"VideoScaleChange", FormatText(L"%d_%d", now.shape.cx, now.shape.cy));
    if (now.highlights || before.highlights) NotifyHub(L"UpdateHideHighlight1408Btn");
    if (now.hiddenVideos || before.hiddenVideos) NotifyHub(L"VideoProgressChanged", L"add_btns");
    if (now.isHidden || before.isHidden) NotifyHub(L"303Mode", now.isHidden ? L"1" : L"0");
    if (now.isHidden) NotifyHub(L"303Mode_ShowAllCaidanBtn", L"1");
    if (m_video.viewers > 0) NotifyHub(L"UpdateLiveRotationPeopleCnt", std::to_wstring(m_video.viewers));
    if (!m_video.starGroups.empty()) Fire(MediaEvent::StarGroupsChanged);
}

void PlayEngine::OnSecond(int second) {
    if (!m_video.hiddenVideos.empty()) NotifyHub(L"VideoProgressChanged", L"refresh_btns$$" + std::to_wstring(second));
    if (Standin::HasPlugInAds()) NotifyHub(L"PlayPosChangeForPlugInAd", std::to_wstring(second));
}

// The same group again gives the whole video back.
void PlayEngine::SelectStarGroup(unsigned index) {
    // A duration of 0, as a live has, also ends here, since the ranges below are divided by it.
    if (index == m_starGroup || index >= m_video.starGroups.size() || m_video.duration <= 0) index = kNoStarGroup;
    m_starGroup = index;
    Standin::RepaintVideo();
    // Copied before the first event, because a handler may start another play and replace m_video
    // during the loop.
    const auto segments = index == kNoStarGroup ? std::vector<OnlySeeHimSegment>() : m_video.starGroups[index].segments;
    const double duration = m_video.duration;
    Fire(MediaEvent::StarGroupSelected, {static_cast<ULONG>(index)});
    Fire(MediaEvent::RangesReset);
    // Ranges go out as shares of the whole: a scene from 30 to 60 seconds in a video of 120
    // becomes 0.25 to 0.5.
    for (const OnlySeeHimSegment& segment : segments)
        Fire(MediaEvent::RangeAdded,
             {static_cast<double>(segment.start) / duration, static_cast<double>(segment.end) / duration});
    Fire(MediaEvent::RangesShown, {LONG{index != kNoStarGroup}});
    // Behind the last scene FindStars yields the duration, so the play returns to the first scene
    // instead of ending at once.
    if (index != kNoStarGroup && FindStars(GetPosition()) >= duration) Seek(FindStars(0));
}

// The scene of the chosen group that plays then or follows; behind the last one the video is over.
double PlayEngine::FindStars(double position) const {
    // An index outside the groups returns the position unchanged, and SkipToStars then does
    // nothing.
    if (m_starGroup >= m_video.starGroups.size()) return position;
    double next = m_video.duration;
    // The scenes need no order, and those without length are passed over. With scenes 10-20 and
    // 40-50, position 15 gives 10, 20 gives 40 and 55 gives the duration.
    for (const OnlySeeHimSegment& segment : m_video.starGroups[m_starGroup].segments) {
        if (segment.start < segment.end && position < static_cast<double>(segment.end))
            next = std::min(next, static_cast<double>(segment.start));
    }
    return next;
}

void PlayEngine::SkipToStars() {
    const double position = GetPosition(), duration = m_video.duration, next = FindStars(position);
    // Inside a scene its start is not ahead of the position, so the play just goes on.
    if (next <= position) return;
    MoveTo(next);
    // Reports the jump as shares of the duration, from the position read before the move. A move
    // to the very end is not reported.
    if (next < duration) Fire(MediaEvent::Rocket, {LONG{1}, position / duration, next / duration});
}
