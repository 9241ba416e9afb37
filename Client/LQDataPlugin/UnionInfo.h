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

namespace ZVLQLogic {

struct ILQUnionExtraDataFillUnionInfoCallback {
    virtual void OnUnionExtraDataFillUnionInfoRequestFinish(int requestId, int error, Union::UnionInfo nodes) = 0;

protected:
    ~ILQUnionExtraDataFillUnionInfoCallback() = default;
};

struct ILQUnionExtraDataFillUnionInfoRequest {
    using Callback = ILQUnionExtraDataFillUnionInfoCallback;
    static constexpr const char *CreateExport = "CreateLQUnionExtraDataFillUnionInfoRequest",
                                *DestroyExport = "DestroyLQUnionExtraDataFillUnionInfoRequest";

    // The id of the request; 0 when none was started.
    virtual int RequestByCids(const std::vector<std::wstring>& ids) = 0;
    virtual void SetCallback(Callback* callback) = 0;

protected:
    ~ILQUnionExtraDataFillUnionInfoRequest() = default;
};

}  // namespace ZVLQLogic

namespace Standin {
void SetUnionInfo(Union::UnionInfoNode node);
}
