#include "Client/LQDataPlugin/AccessorAccess.h"

#include "Client/Answers.h"
#include "Windows/Standin.h"

namespace {

AccessorAccess slot;

class AccessorAccessRequest final : public IAccessorAccessRequest {
public:
    explicit AccessorAccessRequest(AccessorAccessFinished finished)
        : m_finished(std::make_shared<AccessorAccessFinished>(std::move(finished))) {}

    int Start(const CString& vid, const CString& cid, const CString& pid, const CString& extraId, const CString& positionIds,
              const CString& pagePosition) override {
        static int lastId = 0;
        if (!Standin::GetAnswer(L"AccessorAccess", true)) return 0;
        Standin::Record(L"AccessorAccess", {vid, cid, pid, extraId, positionIds, pagePosition});
        Standin::PostTask([id = ++lastId, answer = slot, finished = std::weak_ptr(m_finished)] {
            if (const auto stillWanted = finished.lock()) (*stillWanted)(id, answer);
        });
        return lastId;
    }

private:
    std::shared_ptr<AccessorAccessFinished> m_finished;
};

std::unique_ptr<IAccessorAccessRequest> CreateRequest(AccessorAccessFinished finished) {
    return std::make_unique<AccessorAccessRequest>(std::move(finished));
}

const bool registered =
    (Standin::RegisterModule(L"LQDataPlugin.dll", {{"CreateLQAccessorAccessRequest", reinterpret_cast<void*>(&CreateRequest)}},
                             {}),
     true);

}  // namespace

void Standin::SetAccessorAccess(AccessorAccess answer) {
    slot = std::move(answer);
}
