// What the plug-in's kinds of requests have in common. Each names its callback and the exports that make and end it.
#pragma once

#include "Client/Answers.h"
#include "Client/Replies.h"
#include "Windows/Standin.h"

#include <memory>

// Its answers come later, on the user-interface thread, to the callback of that time, and not after its end.
template <class Interface>
class PluginRequest : public Interface {
public:
    using Callback = typename Interface::Callback;

    void SetCallback(Callback* callback) final { *m_callback = callback; }

protected:
    template <class Answer>
    void AnswerLater(Answer answer) {
        Standin::Reply(Interface::CreateExport,
                       [answer = std::move(answer), callback = std::weak_ptr(m_callback)](bool succeeds) {
                           const auto place = callback.lock();
                           if (place && *place) answer(**place, succeeds);
                       });
    }

private:
    const std::shared_ptr<Callback*> m_callback = std::make_shared<Callback*>();
};

// Ends are recorded under the name of their export.
template <class Interface, class Request>
bool ExportRequest() {
    Interface* (*const create)() = []() -> Interface* { return new Request; };
    void (*const destroy)(Interface*) = [](Interface* request) {
        Standin::Record(FromUtf8(Interface::DestroyExport).c_str());
        delete static_cast<Request*>(request);
    };
    Standin::RegisterModule(L"LQDataPlugin.dll",
                            {{Interface::CreateExport, reinterpret_cast<void*>(create)},
                             {Interface::DestroyExport, reinterpret_cast<void*>(destroy)}},
                            {});
    return true;
}
