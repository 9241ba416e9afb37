// The detail page as a script page. The hub hears when it begins and ends to load a video's details.
#pragma once

#include "Client/Dossier/Dossier.h"
#include "Src/Include/Events/DownloadStatusRelay.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Src/YWWrapper/QJYWFrame.h"

#include <set>

class IPlayerWindow;

struct DetailPageRequest : dossier::DetailRequest {
    CString taskKey{};  // the page hands it back when it reports its loading time
    CString topicId{};
    int pageNumber1 = 0, pageNumber2 = 0;  // of the brief page
};

class CRightPanelPX final : public PXComponentBase, private CSetupkitEvent, private dossier::IFlyFlowDelegate {
public:
    CRightPanelPX(IPlayerWindow& player, IYWElement* wrapper);
    ~CRightPanelPX() override;

    // These wait for the page.
    void OpenDetails(const DetailPageRequest& request);
    void OpenBriefPage();  // of the video that plays by then
    void ReopenLastBriefPage();
    void ResetHost(HWND window);
    using PXComponentBase::CallWhenReady;

    using PXComponentBase::CallJsFunction;
    void Clear();
    bool IsInVideoListCache(const CString& vid) const { return m_videoListCache.contains(vid); }
    void OnVideoTypeResult(const CString& firstId, const CString& secondId, LONG type);

private:
    struct FollowCheck {
        JsValue onResult, onError;
    };

    void registerJavascriptInterface2(JsBridge& bridge) override;
    void OnPXPageLoaded(int errorCode) override;
    void OnLoginApp(ULONG status) override;
    void OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) override;
    void OnSettingChanged(const CString& key) override { CallJsFunction("onSettingChanged", key); }
    void AddFlyFlowListener(dossier::IFlyFlowListener* listener) override { m_flowListeners.push_back(listener); }

    void BeginOpening();

    // Natives.
    void AskVideoType(const CString& firstId, const CString& secondId, const JsValue& callback);
    void CheckSubscribe(const CString& vcuid, const JsValue& onResult, const JsValue& onError);
    void DeliverFlowData(const CString& text1, const CString& text2, int kind, const CString& text3, bool flag);
    int GetHostWnd() const;

    IPlayerWindow& m_player;
    CQJYWFrame m_frame;
    DownloadStatusRelay m_downloads;
    std::set<CString> m_videoListCache;
    std::map<std::pair<std::wstring, std::wstring>, std::vector<JsValue>> m_videoTypeRequests;
    std::map<CString, std::vector<FollowCheck>> m_followChecks;
    std::vector<dossier::IFlyFlowListener*> m_flowListeners;
    const ClientEntry m_flowDelegate{[] { dossier::SetFlowDelegate(nullptr); }};
    AliveToken m_life;
};
