#include "Client/LQDataPlugin/AccessorAccess.h"

#include "Client/LQDataPlugin/PluginRequest.h"

using namespace ZVLQLogic;

namespace {

Standin::AccessorAccess slot;

class AccessorAccessRequest final : public PluginRequest<ILQAccessorAccessRequest> {
public:
    int Start(const std::wstring* vid, const std::wstring* cid, const std::wstring* pid, const std::wstring* extraId,
              const std::wstring* positionIds, const std::wstring* pagePosition) override {
        static int lastId = 0;
        if (!Standin::GetAnswer(L"AccessorAccess", true)) return 0;
        Standin::Record(L"AccessorAccess", {*vid, *cid, *pid, *extraId, *positionIds, *pagePosition});
        AnswerLater([id = ++lastId, answer = slot](Callback& callback, bool succeeds) {
            const auto& [r1, r2, r3, r4, r5] = answer.reportTexts;
            callback.OnAccessorAccessFinish(id, succeeds ? answer.error : 1, &answer.text.Str(), &answer.action.Str(), &r1.Str(),
                                            &r2.Str(), &r3.Str(), &r4.Str(), &r5.Str());
        });
        return lastId;
    }
};

const bool registered = ExportRequest<ILQAccessorAccessRequest, AccessorAccessRequest>();

}  // namespace

void Standin::SetAccessorAccess(AccessorAccess answer) {
    slot = std::move(answer);
}
