#include "Client/LQDataPlugin/UnionInfo.h"

#include "Windows/Standin.h"

namespace {

std::map<CString, std::shared_ptr<const Union::UnionInfoNode>>& Nodes() {
    static std::map<CString, std::shared_ptr<const Union::UnionInfoNode>> nodes;
    return nodes;
}

class UnionInfoRequest final : public IUnionInfoRequest {
public:
    explicit UnionInfoRequest(UnionInfoFinished finished)
        : m_finished(std::make_shared<UnionInfoFinished>(std::move(finished))) {}

    int RequestByCids(const std::vector<CString>& ids) override {
        static int lastId = 0;
        const int requestId = ++lastId;
        Union::UnionInfo found;
        for (const CString& id : ids) {
            if (const auto node = Nodes().find(id); node != Nodes().end()) found.push_back(node->second);
        }
        Standin::PostTask([=, finished = std::weak_ptr(m_finished)] {
            if (const auto stillWanted = finished.lock()) (*stillWanted)(requestId, 0, found);
        });
        return requestId;
    }

private:
    std::shared_ptr<UnionInfoFinished> m_finished;
};

std::unique_ptr<IUnionInfoRequest> CreateRequest(UnionInfoFinished finished) {
    return std::make_unique<UnionInfoRequest>(std::move(finished));
}

const bool registered =
    (Standin::RegisterModule(L"LQDataPlugin.dll",
                             {{"CreateLQUnionExtraDataFillUnionInfoRequest", reinterpret_cast<void*>(&CreateRequest)}}, {}),
     true);

}  // namespace

void Standin::SetUnionInfo(Union::UnionInfoNode node) {
    const CString id = node.id;
    Nodes()[id] = std::make_shared<const Union::UnionInfoNode>(std::move(node));
}
