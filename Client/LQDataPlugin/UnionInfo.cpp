#include "Client/LQDataPlugin/UnionInfo.h"

#include "Client/LQDataPlugin/PluginRequest.h"

namespace {

std::map<CString, std::shared_ptr<const Union::UnionInfoNode>>& Nodes() {
    static std::map<CString, std::shared_ptr<const Union::UnionInfoNode>> nodes;
    return nodes;
}

class UnionInfoRequest final : public PluginRequest<ZVLQLogic::ILQUnionExtraDataFillUnionInfoRequest> {
public:
    int RequestByCids(const std::vector<std::wstring>& ids) override {
        static int lastId = 0;
        Union::UnionInfo found;
        for (const std::wstring& id : ids) {
            if (const auto node = Nodes().find(id); node != Nodes().end()) found.push_back(node->second);
        }
        AnswerLater([found, id = ++lastId](Callback& callback, bool succeeds) {
            callback.OnUnionExtraDataFillUnionInfoRequestFinish(id, succeeds ? 0 : 1, succeeds ? found : Union::UnionInfo());
        });
        return lastId;
    }
};

const bool registered = ExportRequest<ZVLQLogic::ILQUnionExtraDataFillUnionInfoRequest, UnionInfoRequest>();

}  // namespace

void Standin::SetUnionInfo(Union::UnionInfoNode node) {
    const CString id = node.id;
    Nodes()[id] = std::make_shared<const Union::UnionInfoNode>(std::move(node));
}
