#include "Client/Larder/LiveDetail.h"

#include "Windows/Process.h"

#include <map>

namespace {

std::map<std::wstring, std::shared_ptr<const LiveDetailRecord>>& Records() {
    static std::map<std::wstring, std::shared_ptr<const LiveDetailRecord>> records;
    return records;
}

}  // namespace

std::shared_ptr<const LiveDetailRecord> QueryLiveDetail(const wchar_t* pid) {
    if (!LoadLibraryW(L"Larder.dll")) return nullptr;
    const auto found = Records().find(pid ? pid : L"");
    return found == Records().end() ? nullptr : found->second;
}

void Standin::SetLiveDetail(const std::wstring& pid, LiveDetailRecord record) {
    Records()[pid] = std::make_shared<const LiveDetailRecord>(std::move(record));
}
