// Union information: what the client knows about albums, videos and fan boards, by their ids.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

namespace Union {

struct UnionInfoNode {
    CString id;
    int retcode = 0;  // 0: found
    std::map<std::string, int> numbers{};
    std::map<std::string, std::vector<int>> numberLists{};
    std::map<std::string, CString> texts{};
    std::map<std::string, std::vector<CString>> textLists{};
};
using UnionInfo = std::vector<std::shared_ptr<const UnionInfoNode>>;

}  // namespace Union

// One request. Its answer comes later, on the user-interface thread, and not after its end.
struct IUnionInfoRequest {
    virtual ~IUnionInfoRequest() = default;
    // The id of the request; 0 when none was started.
    virtual int RequestByCids(const std::vector<CString>& ids) = 0;
};

using UnionInfoFinished = std::function<void(int requestId, int error, const Union::UnionInfo& nodes)>;

// Export "CreateLQUnionExtraDataFillUnionInfoRequest" of "LQDataPlugin.dll"; may answer null.
using CreateUnionInfoRequest = std::unique_ptr<IUnionInfoRequest>(UnionInfoFinished finished);

namespace Standin {
void SetUnionInfo(Union::UnionInfoNode node);
}
