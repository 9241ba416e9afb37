#include "Client/Larder/LiveCameras.h"

#include "Client/Answers.h"
#include "Client/Replies.h"
#include "Windows/Standin.h"

namespace {

class LiveCameraInfoMgr final : public ILiveCameraInfoMgr {
public:
    int RequestCameras(LiveCamerasCallback done, const wchar_t* dataKey, bool useCache) override {
        Standin::Record(L"RequestCameras", {dataKey, useCache});
        const auto found = programmes.find(dataKey);
        const auto info = found == programmes.end() ? nullptr : std::make_shared<LiveCameraInfo>(found->second);
        Standin::Reply("RequestCameras", [done = std::move(done), id = ++m_lastId, info](bool succeeds) {
            const bool found = succeeds && info;
            done(id, found ? 0 : 1, found ? info : nullptr);
        });
        return m_lastId;
    }

    std::map<CString, LiveCameraInfo> programmes;

private:
    int m_lastId = 0;
};

LiveCameraInfoMgr manager;

}  // namespace

ILiveCameraInfoMgr* GetLiveCamaraInfoMgr() {
    return Standin::GetAnswer(L"GetLiveCamaraInfoMgr", true) ? &manager : nullptr;
}

void Standin::SetLiveCameras(const CString& dataKey, LiveCameraInfo info) {
    manager.programmes[dataKey] = std::move(info);
}
