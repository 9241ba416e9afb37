/*
 * Implements the danmu controller as one object for the process and registers the function that
 * hands it out for Viduvade.dll. A sent comment is recorded, then given to DanmuRenderer. Style
 * data take another path: Load asks for a reply, and that reply reports two status changes and
 * then the data through the stored callbacks. The Standin functions at the end replace what the
 * reply will find and start a load that nobody requested.
 */
#include "Client/Viduvade/DanmukuController.h"

#include "Client/Answers.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Replies.h"
#include "Client/Viduvade/DanmuRenderer.h"
#include "Windows/Standin.h"

namespace {

using Danmuku::danmuku_status;

class DanmukuController final : public IDanmukuController {
public:
    void SendVodDanmu(const std::wstring& vid, const std::wstring& cid, const DanmuSendStyle& style) override {
        Standin::Record(L"SendVodDanmu", {vid, cid, Describe(style)});
        Show(style);
    }
    void SendLiveDanmu(const DanmuSendStyle& style, const std::wstring& pid, const std::wstring& cid, const std::wstring& vid,
                       const CString& vuid) override {
        Standin::Record(L"SendLiveDanmu", {pid, cid, vid, vuid, Describe(style)});
        Show(style);
    }

    void RequestInterActionData(unsigned vipLevel) override {
        Standin::Record(L"RequestInterActionData", {vipLevel});
        Load();
    }
    DanmukuStatusRecord GetInterActionStatus() override { return {1, m_status}; }
    void SetStatusCallback(StatusCallback callback) override { m_onStatus = std::move(callback); }
    void SetDataCallback(DataCallback callback) override { m_onData = std::move(callback); }

    void SetRenderState(DanmuRenderState state) override {
        Standin::Record(L"SetRenderState", {state});
        DanmuRenderer::Get().SetState(state);
    }
    DanmuRenderState GetRenderState() override { return DanmuRenderer::Get().GetState(); }

    // Only the newest load reports: after two quick calls with ids 1 and 2, the reply to 1 sees
    // m_lastId 2 and returns. The data are looked up when the reply runs, so a set made in between
    // still counts.
    void Load() {
        Standin::Reply("RequestInterActionData", [this, id = ++m_lastId](bool succeeds) {
            if (id != m_lastId) return;
            const bool found = succeeds && data;
            SetStatus(id, danmuku_status::loading);
            SetStatus(id, found ? danmuku_status::ready : danmuku_status::failed);
            // The callback is copied first, as it may replace m_onData while it runs. A failure
            // passes false with null data.
            if (const DataCallback callback = m_onData) callback(id, found, found ? GetOffer() : nullptr);
        });
    }

    std::shared_ptr<Danmuku::InterAction::InterActionData> data;

private:
    // Roles are the characters of a film or series; a live has none.
    std::shared_ptr<Danmuku::InterAction::InterActionData> GetOffer() const {
        // With a pid the offer is a new object with an empty, non-null role list. It shares
        // colours and emoji with the stored data, whose roles stay untouched for a later video.
        if (!data || business::ZV_GetIDFromIAllVideoInfo(L"pid").IsEmpty()) return data;
        return std::make_shared<Danmuku::InterAction::InterActionData>(
            data->colorData, std::make_shared<Danmuku::InterAction::RoleData>(), data->emojiData);
    }

    // Emoji pictures are requested before the comment is added. A text that holds several known
    // names requests each of them.
    void Show(const DanmuSendStyle& style) const {
        if (data && data->emojiData) {
            for (const auto& emoji : data->emojiData->emojiListData)
                if (style.text.find(emoji.emojiName) != std::wstring::npos) DanmuRenderer::Get().LoadEmoji(emoji);
        }
        DanmuRenderer::Get().AddOwn(style);
    }

    static std::wstring Describe(const DanmuSendStyle& style) {
        return FormatText(L"{}|{}|{}|{}|{}|{}|{}", style.text, style.role.roleId, style.color.colorId, style.position,
                          style.vipLevel, style.playTime, style.sequence);
    }

    // The new status is stored before the callback runs, so a query from inside it already gets
    // the new value.
    void SetStatus(unsigned id, danmuku_status status) {
        const danmuku_status before = std::exchange(m_status, status);
        if (const StatusCallback callback = m_onStatus) callback(id, before, status);
    }

    StatusCallback m_onStatus;
    DataCallback m_onData;
    danmuku_status m_status = danmuku_status::loading;
    unsigned m_lastId = 0;
};

// Built at the first call, so callers do not depend on the order in which files are initialised.
DanmukuController& TheController() {
    static DanmukuController controller;
    return controller;
}

IDanmukuController* GetInstance() {
    return &TheController();
}

// The comma expression exists to run the registration during static initialisation; the value
// itself is just true.
const bool registered =
    (Standin::RegisterModule(L"Viduvade.dll", {{"ZV_GetDanmukuControllerInstance", reinterpret_cast<void*>(&GetInstance)}}, {}),
     true);

}  // namespace

// Tells no one by itself: a listener hears of the new data with the next load.
void Standin::SetDanmuStyleData(std::shared_ptr<Danmuku::InterAction::InterActionData> data) {
    TheController().data = std::move(data);
}

void Standin::LoadDanmuStyleData() {
    TheController().Load();
}
