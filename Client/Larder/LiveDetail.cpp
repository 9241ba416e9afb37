#include "Client/Larder/LiveDetail.h"

#include "Client/SharedObject.h"

#include <map>

namespace {

std::map<std::wstring, std::shared_ptr<const LiveDetailRecord>>& Records() {
    static std::map<std::wstring, std::shared_ptr<const LiveDetailRecord>> records;
    return records;
}

const bool registered = ExportManager<IDetailInfoMgr>(L"Larder.dll", "GetDetailInfoMgr");

}  // namespace

std::shared_ptr<const LiveDetailRecord> IDetailInfoMgr::QueryLiveDetail(const wchar_t* pid) const {
    const auto found = Records().find(pid ? pid : L"");
    return found == Records().end() ? nullptr : found->second;
}

LiveDetailRecord Standin::GetLiveDetail(const std::wstring& pid) {
    return *Records().at(pid);
}

void Standin::SetLiveDetail(const std::wstring& pid, LiveDetailRecord record) {
    Records()[pid] = std::make_shared<const LiveDetailRecord>(std::move(record));
}
