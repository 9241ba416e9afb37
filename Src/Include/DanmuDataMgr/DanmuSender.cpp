/*
 * Hands a live danmu to the renderer with the ids of what is playing, and tells the hub of clicks
 * as small JSON texts. Without a renderer a live danmu is dropped silently.
 */
#include "Src/Include/DanmuDataMgr/DanmuSender.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/Json.h"

#include <algorithm>

void SendLiveDanmu(ICtrl* media, const DanmuSendStyle& style) {
    CComBSTR pid, cid, vid;
    if (media) {
        media->GetPid(&pid);
        media->GetCid(&cid);
        media->GetVid(&vid);
    }
    if (IDanmukuController* const renderer = GetDanmukuController())
        renderer->SendLiveDanmu(style, pid.Text(), cid.Text(), vid.Text(), GetUserVuid());
}

// Where wchar_t has 32 bits, a character above 0xFFFF adds one: a letter and an emoji give 2 + 1,
// sent as "3". With 16 bits the emoji already takes two units and nothing is added.
void NotifyClickDanmuSend(const std::wstring& text, int position) {
    // The receiver counts in UTF-16.
    const size_t length = text.size() + std::ranges::count_if(text, [](wchar_t character) { return character > 0xFFFF; });
    Json::Value click;
    click["word_cnt"] = std::to_string(length);
    // Any position other than DANMU_SCROLL is reported as "top".
    click["barrage_position"] = position == DANMU_SCROLL ? "roll" : "top";
    NotifyHub(L"ClickDanmuSend", FromUtf8(business::GetStringFromJsonNode(click)).c_str());
}

void NotifyClickDanmuSetting(const CString& type, const CString& status) {
    Json::Value click;
    click["setting_type"] = ToJson(type);
    click["setting_status"] = ToJson(status);
    NotifyHub(L"ClickDanmuSetting", FromUtf8(business::GetStringFromJsonNode(click)).c_str());
}
