/*
 * Puts the media control's interface in front of a PlayEngine, which holds the play state: most
 * methods turn a call into an engine command or copy an engine value out. Keys and the wheel enter
 * through ForwardMessage, which answers 0 for what it took and 1 for what it left. The control's
 * own state is small: the held forward key, the last mouse activity and whether a sink may have
 * been added. The movie theater uses the same methods over a second engine, and both controls are
 * registered by class id at the end.
 */
#include "Client/Viduvade/MediaControl.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Replies.h"
#include "Client/SharedObject.h"
#include "Client/Streamhost/VideoView.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/TestPicture.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"
#include "Windows/KeyRepeat.h"
#include "Windows/Messages.h"

#include <algorithm>

namespace {

constexpr LONG kVolumeStep = 5, kSeekStep = 10, kLongPressTip = 18;
constexpr UINT kKeyMs = 50;

class AdInfo final : public IUnknownImpl<IAdInfo> {
public:
    HRESULT GetAdLogoPath(LONG, BSTR* path) override { return GiveText(Standin::GetAnswer(L"GetAdLogoPath", CString()), path); }
};

// The bases are virtual so that MovieTheaterControl, which reaches ICtrl by two ways, has a single
// ICtrl whose methods are these.
class MediaControl : public virtual ICtrl, public virtual IConnectionPointContainer {
public:
    explicit MediaControl(PlayEngine& engine = PlayEngine::Main()) : m_engine(engine) {}
    virtual ~MediaControl() = default;

    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<ICtrl, IConnectionPointContainer>(this, iid, out);
    }
    // The client's libraries share it until the process ends.
    ULONG AddRef() override { return ++m_references; }
    // Deletes nothing at zero, because the object is a static one in GiveControl.
    ULONG Release() override { return --m_references; }

    HRESULT FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) override {
        // Callers fetch the connection point before they advise a sink, so this request marks that
        // the next StartUp has someone to inform.
        m_hasNewSinks = true;
        return m_engine.MediaEvents().GetEventIid() == eventIid ? CComPtr<IConnectionPoint>(&m_engine.MediaEvents()).CopyTo(out)
                                                                : CONNECT_E_NOCONNECTION;
    }
    HRESULT EnumConnectionPoints(IEnumConnectionPoints**) override { return E_NOTIMPL; }

    HRESULT ConnectPlayCtrl(IPlayerCtrl*) override { return S_OK; }  // the engine drives both
    HRESULT StartUp() override {
        // The mark is cleared before the report. A second StartUp with no new request in between
        // reports nothing, which spares the older sinks a repetition.
        if (std::exchange(m_hasNewSinks, false)) m_engine.ReportCommands();
        return Standin::Keep(L"StartUp");
    }

    LONG ExecuteCommand(CommandId command) override { return m_engine.Execute(command); }
    bool QueryCommandState(CommandId command, CommandState* state) override {
        const std::optional<CommandState> found = m_engine.FindCommand(command);
        if (!found) return false;
        if (state) *state = *found;
        return true;
    }

    LONG ForwardMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        if (message == WM_MOUSEWHEEL) {
            // Both halves are signed: on a monitor left of the main one, a low word of 0xFFF6
            // means x = -10.
            const POINT point{static_cast<SHORT>(lParam), static_cast<SHORT>(lParam >> 16)};
            // Only the sign counts, so one wheel message moves the volume by one step however far
            // the wheel turned.
            const auto way = static_cast<SHORT>(wParam >> 16);
            if (way == 0 || !VideoView::Get().IsAt(point)) return 1;
            m_engine.SetVolume(m_engine.volume + (way > 0 ? kVolumeStep : -kVolumeStep));
            return 0;
        }
        if (message != WM_KEYDOWN) return 1;
        const bool movesPlay = wParam == VK_SPACE || wParam == VK_LEFT || wParam == VK_RIGHT;
        // While the pay mask shows, the keys that would move or start the play are left to others;
        // volume, Enter and Escape still work.
        if (movesPlay && business::GetCommonInfo(L"PaymaskBrowserShow") == L"1") return 1;
        // A held arrow goes on moving; of these keys one press is one change.
        const bool switches = wParam == VK_SPACE || wParam == VK_RETURN || wParam == VK_ESCAPE;
        // Answers 0 although nothing happens, so that the caller does not treat the repeats of a
        // held key as untaken.
        if (switches && IsKeyRepeat(lParam)) return 0;
        switch (wParam) {
            case VK_SPACE: return m_engine.Execute(CommandId::PlayPause);
            case VK_ESCAPE: return m_engine.fullScreen ? m_engine.Execute(CommandId::LeaveFullScreen) : 1;
            case VK_RETURN: return m_engine.Execute(CommandId::FullScreen);
            case VK_LEFT: return SeekBy(-kSeekStep);
            case VK_RIGHT: return PressForward(IsKeyRepeat(lParam));
            case VK_UP: m_engine.SetVolume(m_engine.volume + kVolumeStep); return 0;
            case VK_DOWN: m_engine.SetVolume(m_engine.volume - kVolumeStep); return 0;
            default: return 1;
        }
    }

    HRESULT Pause() override { return ToggleFrom(PlayEngine::State::Playing); }
    HRESULT Play() override { return ToggleFrom(PlayEngine::State::Paused); }
    HRESULT IsNotPlaying(BOOL* notPlaying) override {
        return GiveValue<BOOL>(m_engine.GetState() != PlayEngine::State::Playing, notPlaying);
    }
    HRESULT GetPlayRate(float* rate) override { return GiveValue(m_engine.rate, rate); }
    HRESULT GetCapabilities(LONG* flags) override {
        if (!m_engine.GetVideo()) return E_FAIL;
        return GiveValue(m_engine.GetPlayType() == PLAYTYPE_LIVE ? 0 : CAPABILITY_SPEED, flags);
    }
    HRESULT RefreshLocalPlayNext() override {
        const CString file = base::UrlEncode(Standin::GetAnswer(L"LocalPlayNext", CString()));
        // An empty answer clears the next file. Otherwise the launch text carries the encoded path
        // and says so with pathencoded=1.
        m_engine.SetNext(&PlayEngine::Next::file,
                         file.IsEmpty() ? L"" : L"zelvan://sso/localvideo=" + file.Str() + L"&pathencoded=1");
        return S_OK;
    }

    HRESULT GetPlayerKey(BSTR* key) override { return GiveText(m_engine.playerKey, key); }
    HRESULT SetLaunchText(const wchar_t* text) override {
        m_engine.launchText = text ? text : L"";
        return S_OK;
    }
    HRESULT GetLaunchText(BSTR* text) override { return GiveText(m_engine.launchText.c_str(), text); }
    HRESULT GetPlayType(LONG* type) override { return GiveValue<LONG>(m_engine.GetPlayType(), type); }
    HRESULT GetPlayStatus(LONG* status) override { return GiveValue(static_cast<LONG>(m_engine.GetState()), status); }
    HRESULT GetCid(BSTR* cid) override { return GiveId(&Standin::VideoRecord::cid, cid); }
    HRESULT GetVid(BSTR* vid) override { return GiveId(&Standin::VideoRecord::vid, vid); }
    HRESULT GetPid(BSTR* pid) override { return GiveId(&Standin::VideoRecord::pid, pid); }
    HRESULT GetKloopInfo(BSTR* text, LONG* kind, LONG* positionSeconds) override {
        if (text) GiveText(L"", text);
        if (kind) *kind = Standin::GetAnswer(L"KloopInfoKind", 0);
        if (positionSeconds) *positionSeconds = static_cast<LONG>(m_engine.GetPosition());
        return S_OK;
    }

    HRESULT QueryCid(const wchar_t* cid, BOOL* hasEpisodes) override {
        const Standin::VideoRecord* video = m_engine.GetVideo();
        const auto isEpisode = [&](const Standin::VideoRecord& other) { return other.cid == video->cid; };
        const bool isPresent = video && !video->cid.empty() && CString(cid).Str() == video->cid;
        // isEpisode reads video without a null test, so the search may run only after isPresent
        // has proved true; the && sees to that. The count must exceed one because the present
        // video has this cid too.
        return GiveValue<BOOL>(isPresent && Standin::FindVideos(isEpisode).size() > 1, hasEpisodes);
    }
    HRESULT GetAdObject(IUnknown** object) override { return CComPtr<IUnknown>(&SharedObject<AdInfo>()).CopyTo(object); }
    LONG IsViewerCountOff() override { return m_engine.GetPlayType() != PLAYTYPE_LIVE; }

    HRESULT ShowCameraButton(BOOL show) override {
        m_engine.Offer(CommandId::MultiCamera, show);
        return S_OK;
    }
    HRESULT PlayCamera(const wchar_t* sid, const wchar_t* chid, LONG) override {
        m_engine.PlayCamera(sid ? sid : L"", chid ? chid : L"");
        return S_OK;
    }
    HRESULT SelectOnlySeeHimGroup(LONG index, LONG) override {
        // The index -1, for the whole video, becomes the largest unsigned value here.
        m_engine.SelectStarGroup(static_cast<unsigned>(index));
        return S_OK;
    }

    HRESULT GetDuration(double* seconds) override {
        return GiveValue<double>(m_engine.GetVideo() ? m_engine.GetVideo()->duration : 0, seconds);
    }
    HRESULT GetCurrentPlayTime(LONG* milliseconds) override {
        return GiveValue(static_cast<LONG>(m_engine.GetPosition() * 1000), milliseconds);
    }
    HRESULT Seek(double percent) override {
        // Per cent of the duration: 25 in a video of 1200 seconds seeks to 300. With no video the
        // call does nothing and still succeeds.
        if (const Standin::VideoRecord* video = m_engine.GetVideo()) m_engine.Seek(percent * video->duration / 100);
        return S_OK;
    }
    HRESULT SeekToTime(LONG milliseconds) override {
        m_engine.Seek(milliseconds / 1000.0);
        return S_OK;
    }
    HRESULT SetDragState(LONG state, LONG) override {
        // Any state but DRAGSTATE_NONE begins a drag, not just DRAGSTATE_DRAGGING.
        state == DRAGSTATE_NONE ? m_engine.EndDrag() : m_engine.BeginDrag();
        return S_OK;
    }

    HRESULT GetVolume(LONG* volume) override { return GiveValue(m_engine.volume, volume); }
    HRESULT SetVolume(LONG volume) override {
        m_engine.SetVolume(volume);
        return S_OK;
    }
    HRESULT GetMute(BOOL* muted) override { return GiveValue<BOOL>(m_engine.IsMuted(), muted); }
    HRESULT SetMute(BOOL muted) override {
        // The command is a toggle, so it runs only when the wanted state differs. The comparison
        // with FALSE makes every nonzero BOOL count as true.
        if (m_engine.IsMuted() != (muted != FALSE)) m_engine.Execute(CommandId::Mute);
        return S_OK;
    }
    HRESULT GetVideoScaleMode(LONG* mode) override { return GiveValue(m_engine.scaleMode, mode); }
    HRESULT SetVideoScaleMode(LONG mode) override {
        if (mode < VIDEOSCALE_SOURCE || mode > VIDEOSCALE_4X3) return E_INVALIDARG;
        m_engine.SetScaleMode(mode);
        return S_OK;
    }
    HRESULT GetDefinition(LONG* enhancement, BSTR* name) override {
        if (enhancement) *enhancement = m_engine.enhancement;
        return name ? GiveText(m_engine.definition.c_str(), name) : S_OK;
    }
    HRESULT SetDefinition(const wchar_t* name, LONG enhancement, LONG) override {
        m_engine.SetDefinition(name ? name : L"", enhancement);
        return S_OK;
    }
    HRESULT QueryVideoType(const wchar_t* firstId, const wchar_t* secondId) override {
        // The reply comes after this call has returned, so the ids are copied instead of keeping
        // the caller's pointers. A failed reply fires no event.
        Standin::Reply("QueryVideoType", [this, first = CString(firstId), second = CString(secondId)](bool succeeds) {
            if (!succeeds) return;
            m_engine.Fire(MediaEvent::VideoType,
                          {first.GetString(), second.GetString(), Standin::GetAnswer(L"VideoTypeResult", LONG{0})});
        });
        return S_OK;
    }

    HRESULT IsFullScreen(VARIANT_BOOL* on) override { return GiveValue(m_engine.fullScreen ? VARIANT_TRUE : VARIANT_FALSE, on); }
    HRESULT RequestBars(LONG request) override {
        m_engine.Fire(MediaEvent::BarState, {static_cast<ULONG>(request)});
        return S_OK;
    }
    HRESULT NotifyMouseActivity() override {
        constexpr uint64_t kOnceMs = 1000;
        const uint64_t now = GetTickCount64();
        const bool barsFloat = m_engine.fullScreen || GetMiniModeGStatus() || Standin::GetAnswer(L"UseHighQualityPlayer", false);
        // At most one request a second: activity at 5000, 5600 and 6000 ms asks at the first and
        // the last. The time is kept only when a request goes out; otherwise steady movement would
        // keep pushing the next one away.
        if (barsFloat && (!m_lastActivity || now - *m_lastActivity >= kOnceMs)) {
            m_lastActivity = now;
            RequestBars(BARS_SHOW_FOR_A_WHILE);
        }
        return S_OK;
    }
    HRESULT HidePicture(BOOL hide) override {
        m_engine.pictureHidden = hide;
        Standin::RepaintVideo();
        return S_OK;
    }
    HRESULT ShowTip(LONG type, const wchar_t* text, const VARIANT& first, const VARIANT& second) override {
        m_engine.Fire(MediaEvent::ShowTips, {type, text, CComVariant(first), CComVariant(second)});
        return S_OK;
    }

private:
    HRESULT GiveId(std::wstring Standin::VideoRecord::* id, BSTR* out) {
        const Standin::VideoRecord* video = m_engine.GetVideo();
        return GiveText(video ? (video->*id).c_str() : L"", out);
    }
    // PlayPause switches both ways, so the state is tested first: Pause on a paused video must not
    // start it again.
    HRESULT ToggleFrom(PlayEngine::State state) {
        if (m_engine.GetState() == state) m_engine.Execute(CommandId::PlayPause);
        return S_OK;
    }
    LONG SeekBy(LONG seconds) {
        if (m_engine.GetState() == PlayEngine::State::Stopped) return 1;
        m_engine.Seek(m_engine.GetPosition() + seconds);
        return 0;
    }
    // A held key plays at the speed that the user has chosen for it, so a short press moves only when it has ended.
    LONG PressForward(bool repeats) {
        // A fresh press while the timer still runs means that the key came up and went down again
        // between two ticks. The earlier press is finished first, or its step would be lost.
        if (m_forwardTimer && !repeats) ReleaseForward();
        const float speed = m_engine.GetLongPressSpeed();
        // With no speed chosen each key message seeks at once, so a held key goes on in steps of
        // ten seconds.
        if (!m_forwardTimer && !speed) return SeekBy(kSeekStep);
        if (!m_forwardTimer) {
            // ForwardMessage handles no key-up message, so the release is found by asking every 50
            // ms; GetKeyState is negative while the key is down.
            m_forwardTimer = SetTimer(nullptr, 0, kKeyMs, [this](UINT_PTR) {
                if (GetKeyState(VK_RIGHT) >= 0) ReleaseForward();
            });
        } else if (speed && !m_rateBefore) {
            // Reached at the first repeat. The rate is remembered once; later repeats find
            // m_rateBefore set and change nothing, so the raised speed cannot overwrite it.
            m_rateBefore = m_engine.rate;
            m_engine.SetRate(speed);
            m_engine.Fire(MediaEvent::ShowTips,
                          {kLongPressTip, FormatText(L"%g倍速播放中", speed).c_str(), CComVariant(), CComVariant()});
        }
        return 0;
    }
    // Ends a press in one of two ways. If the speed was never raised, it was a short press and
    // seeks ten seconds. Otherwise the old rate returns: from 1.5 held at 3, it goes back to 1.5,
    // but a rate that has become 1 meanwhile stays. The exchange empties m_rateBefore in both of
    // these cases, ready for the next press.
    void ReleaseForward() {
        KillTimer(nullptr, std::exchange(m_forwardTimer, 0));
        if (!m_rateBefore)
            SeekBy(kSeekStep);
        else if (const float before = *std::exchange(m_rateBefore, {}); m_engine.rate != 1)  // as the next video's
            m_engine.SetRate(before);
    }

    // Chosen at construction and never changed; it must outlive the control.
    PlayEngine& m_engine;
    UINT_PTR m_forwardTimer = 0;  // while the key is down
    std::optional<float> m_rateBefore;
    std::optional<uint64_t> m_lastActivity;
    ULONG m_references = 1;
    bool m_hasNewSinks = false;  // since the last StartUp
};

// Differs from the main control in its engine, which gives it a play state of its own, and in the
// one interface it adds.
class MovieTheaterControl final : public MediaControl, public virtual IMovieTheaterCtrl {
public:
    MovieTheaterControl() : MediaControl(PlayEngine::MovieTheater()) {}
    // Answers its own interface here and leaves the rest to the base, which does not know that id.
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return iid == IMovieTheaterCtrl::Iid ? FindInterface<IMovieTheaterCtrl>(this, iid, out)
                                             : MediaControl::QueryInterface(iid, out);
    }
};

template <class Control>
HRESULT GiveControl(REFIID iid, void** out) {
    // Each Control type gets its own static object, built at the first request; later requests
    // receive the same one.
    static Control control;
    return control.QueryInterface(iid, out);
}

// Runs during static initialisation and ties each class id to its GiveControl; the comma turns the
// result into a value for the constant.
const bool registered = (Standin::RegisterModule(ICtrl::Library, {},
                                                 {{ICtrl::ClassId, GiveControl<MediaControl>},
                                                  {IMovieTheaterCtrl::ClassId, GiveControl<MovieTheaterControl>}}),
                         true);

}  // namespace

CComPtr<ICtrl> ZV_GetMainMediaCtrl() {
    return CreateSibling<ICtrl>();
}
CComPtr<IMovieTheaterCtrl> ZV_GetMovieTheaterMediaCtrl() {
    return CreateSibling<IMovieTheaterCtrl>();
}
