#include "Client/Larder/WatchRecord.h"

#include "Client/SharedObject.h"

namespace {

CString KeyOf(const CString& cid, const CString& vid) {
    return cid.IsEmpty() ? L"vid=" + vid : L"cid=" + cid;
}

class WatchHistory final : public IUnknownImpl<IWatchHistory> {
public:
    std::optional<WatchRecord> GetWatchRecord(const wchar_t* cid, const wchar_t* vid) override {
        const auto found = records.find(KeyOf(cid, vid));
        return found == records.end() ? std::nullopt : std::optional(found->second);
    }

    std::map<CString, WatchRecord> records;
};

const bool registered =
    (Standin::RegisterModule(IWatchHistory::Library, {}, {{IWatchHistory::ClassId, GiveSharedObject<WatchHistory>}}), true);

}  // namespace

void Standin::SetWatchRecord(const CString& cid, WatchRecord record) {
    SharedObject<WatchHistory>().records[KeyOf(cid, record.vid)] = record;
}
