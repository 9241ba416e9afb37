// The creators and the series that the user follows.
#pragma once

#include "Windows/Text.h"

#include <optional>
#include <vector>

// Each operation is answered later by an event. They end with the code in the answer "SubscriptionError", else with 0.
struct ISubscriptionMgr : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{3B237576-0010-4E93-B89D-8CC6D61AC336}"_guid;
    static constexpr CLSID ClassId = "{14D27900-45A0-43EC-B3C5-E1EE94BDFF89}"_guid;
    static constexpr IID EventIid = "{FBF3692F-4A89-4B5A-BBA2-86FB2E731111}"_guid;

    virtual HRESULT Subscribe(const wchar_t* vcuid) = 0;
    virtual HRESULT Unsubscribe(const wchar_t* vcuid) = 0;
    virtual HRESULT CheckVcuid(const wchar_t* vcuid, int value = 0) = 0;
};

// The player only listens to it.
struct IChasingMgr : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{0712B1C5-10E5-405C-B4D3-D8F04A8FDB6D}"_guid;
    static constexpr CLSID ClassId = "{E8917E06-6908-43DB-852A-B74D898958D1}"_guid;
    static constexpr IID EventIid = "{446357B9-2551-4E4E-8674-38A9AAAED339}"_guid;
};

// An event carries it as its IDispatch; it has no id of its own.
struct IChasingStatusList : IDispatch {
    virtual HRESULT GetCount(int* count) = 0;
    virtual HRESULT GetEntry(int index, BSTR* videoId, int* status) = 0;
};

namespace Standin {

// The user follows a series elsewhere in the client, or stops; `done` is false when the server refused.
void Chase(const wchar_t* videoId, bool follow, bool done = true);
// Ids with their status; an entry with a negative one cannot be read.
void TellChasingStatus(LONG request, std::optional<std::vector<std::pair<CString, int>>> list);

}  // namespace Standin
