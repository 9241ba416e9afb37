/*
 * Puts COM interfaces over the one PlayEngine and the one VideoView of the process. PlayControl
 * keeps no state of its own: calls about the window go to the view, calls about the play go to the
 * engine, and events reach the host through the engine's connection point. The registration at the
 * end ties the class ids to the shared PlayControl and to LiveMedia, so two requests for the
 * control lead to the same play.
 */
#include "Client/Streamhost/PlayControl.h"

#include "Client/SharedObject.h"
#include "Client/Streamhost/VideoView.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Windows/Desktop.h"

namespace {

// Holds a copy of the record, so a host that keeps the object goes on reading the same ids after
// the engine has moved to another video.
class ProgramInfo final : public IUnknownImpl<IProgramInfo> {
public:
    ProgramInfo(PlayType type, Standin::VideoRecord video) : m_type(type), m_video(std::move(video)) {}
    LONG GetType() override { return m_type; }
    HRESULT GetVid(BSTR* vid) override { return GiveText(m_video.vid.c_str(), vid); }
    HRESULT GetCid(BSTR* cid) override { return GiveText(m_video.cid.c_str(), cid); }
    HRESULT GetPid(BSTR* pid) override { return GiveText(m_video.pid.c_str(), pid); }
    HRESULT GetSid(BSTR* sid) override { return GiveText(m_video.sid.c_str(), sid); }

private:
    PlayType m_type;
    Standin::VideoRecord m_video;
};

class PlayControl final : public virtual IPlayerCtrl, public virtual IConnectionPointContainer {
public:
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IPlayerCtrl, IConnectionPointContainer>(this, iid, out);
    }
    // The counts are fixed and nothing is deleted, because the object is a function's static and
    // not on the heap.
    ULONG AddRef() override { return 2; }  // lives as long as the process
    ULONG Release() override { return 1; }
    HRESULT FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) override {
        // There is one connection point, for the engine's events; other ids are refused. The
        // temporary pointer takes a reference and CopyTo gives the caller a further one.
        return m_engine.PlayerEvents().GetEventIid() == eventIid ? CComPtr<IConnectionPoint>(&m_engine.PlayerEvents()).CopyTo(out)
                                                                 : CONNECT_E_NOCONNECTION;
    }
    HRESULT EnumConnectionPoints(IEnumConnectionPoints**) override { return E_NOTIMPL; }

    HRESULT CreateAsChild(HWND parent) override { return m_view.CreateAsChild(parent); }
    HRESULT CreateInFrame(IYWFrame* frame) override { return m_view.CreateInFrame(frame); }
    // The view drops its window or element first, then the engine is told to forget it. Neither
    // step asks whether a window exists.
    HRESULT DestroyPlayerWindow() override {
        m_view.Destroy();
        m_engine.ForgetWindow();
        return S_OK;
    }
    HRESULT GetHwnd(HWND* window) override { return GiveValue(m_view.GetHwnd(), window); }
    HRESULT ShowPlayerWindow(LONG showCommand) override {
        m_view.Show(showCommand != SW_HIDE);
        return S_OK;
    }

    // A null text and a text that the engine turns down give the same error.
    HRESULT Play(const wchar_t* launchText) override { return launchText && m_engine.Play(launchText) ? S_OK : E_INVALIDARG; }
    HRESULT Stop() override {
        m_engine.Stop();
        return S_OK;
    }
    HRESULT GetPlayState(LONG* state) override { return GiveValue(static_cast<LONG>(m_engine.GetState()), state); }
    HRESULT SetSingleLoop(LONG on) override {
        m_engine.singleLoop = on != 0;
        return S_OK;
    }
    HRESULT IsFullScreen(VARIANT_BOOL* on) override { return GiveValue(m_engine.fullScreen ? VARIANT_TRUE : VARIANT_FALSE, on); }
    HRESULT GetVideoWidth(LONG* pixels) override {
        return GiveValue<LONG>(m_engine.GetVideo() ? m_engine.GetVideo()->size.cx : 0, pixels);
    }
    HRESULT GetVideoHeight(LONG* pixels) override {
        return GiveValue<LONG>(m_engine.GetVideo() ? m_engine.GetVideo()->size.cy : 0, pixels);
    }
    HRESULT GetVideoScaleMode(LONG* mode) override { return GiveValue(m_engine.scaleMode, mode); }
    HRESULT GetPlayRate(float* rate) override { return GiveValue(m_engine.rate, rate); }
    HRESULT GetProgramInfo(IProgramInfo** info) override {
        const Standin::VideoRecord* video = m_engine.GetVideo();
        // The call succeeds even with no video, so the caller has to test the pointer and not the
        // result.
        if (info) *info = video ? new ProgramInfo(m_engine.GetPlayType(), *video) : nullptr;
        return S_OK;
    }
    HRESULT SetLoadingFrame(const void* pixels, LONG width, LONG height) override {
        if (!pixels || !IsBitmapSize(width, height)) return E_INVALIDARG;
        const auto* first = static_cast<const uint32_t*>(pixels);
        // The rows must follow each other without padding, as the copy is one run: 320 x 180 takes
        // 57600 values. The cast comes before the multiplication so that the product is worked out
        // as size_t.
        m_view.loadingFrame = {width, height, {first, first + static_cast<size_t>(width) * height}};
        m_view.Repaint();
        return S_OK;
    }
    HRESULT SaveResumeToken(LONG* token) override { return GiveValue(static_cast<LONG>(m_engine.GetPosition()), token); }
    HRESULT RestoreResumeToken(LONG) override { return S_OK; }  // the play has kept its position
    HRESULT GetPlayCtrlValue(LONG* value) override { return GiveValue<LONG>(0, value); }

    static PlayControl& Get() {
        // Made at the first request, which also brings the view and the engine into use through
        // the two references below.
        static PlayControl control;
        return control;
    }

private:
    PlayEngine& m_engine = PlayEngine::Main();
    VideoView& m_view = VideoView::Get();
};

class LiveMedia final : public IUnknownImpl<ILiveMedia, ILiveMediaInfo> {
public:
    // One object has both interfaces, so the info is this object again with a further reference.
    HRESULT GetLiveMediaInfo(ILiveMediaInfo** info) override { return CComPtr<ILiveMediaInfo>(this).CopyTo(info); }
    HRESULT GetDanmuKey(BSTR* key) override { return GiveText(Standin::GetAnswer(L"GetDanmuKey", CString()), key); }
};

// The comma drops the result of the call and yields true, which lets the registration run as an
// initialiser.
const bool registered =
    (Standin::RegisterModule(
         IPlayerCtrl::Library, {},
         {{IPlayerCtrl::ClassId, [](REFIID iid, void** out) { return PlayControl::Get().QueryInterface(iid, out); }},
          {ILiveMedia::ClassId, GiveSharedObject<LiveMedia>}}),
     true);

}  // namespace
