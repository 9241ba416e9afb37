/*
 * Keeps the answers by name and the recorded calls in one shared object behind one mutex. Answers
 * are stored as text, which GetAnswer turns back into the type it is asked for. Records queue up
 * in order until TakeRecords removes those of one name. Values are formatted before the lock is
 * taken, so it covers only the work on the containers.
 */
#include "Client/Answers.h"

#include <deque>
#include <map>
#include <mutex>

namespace Standin {
namespace {

struct Call {
    std::wstring name, values;
};

struct Answer {
    std::wstring text;
    bool asked = false;
};

struct Client {
    std::mutex lock;
    std::map<std::wstring, Answer> answers;
    std::deque<Call> calls;
};

Client& TheClient() {
    static Client client;
    return client;
}

}  // namespace

void SetAnswer(const std::wstring& name, const FormatArgument& value) {
    std::wstring text = FormatTextWith(L"{}", {value});
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    // Replaces only the text: `asked` stays true when an answer that was already read gets a new
    // value.
    client.answers[name].text = std::move(text);
}

void SetAnswer(const std::wstring& name, HWND window) {
    SetAnswer(name, reinterpret_cast<intptr_t>(window));
}

std::optional<std::wstring> FindAnswer(const std::wstring& name) {
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    const auto found = client.answers.find(name);
    // Looking up an unset name leaves no entry, so WasAsked stays false for it.
    if (found == client.answers.end()) return std::nullopt;
    found->second.asked = true;
    return found->second.text;
}

void ForgetAnswers() {
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    client.answers.clear();
}

bool WasAsked(const std::wstring& name) {
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    const auto found = client.answers.find(name);
    return found != client.answers.end() && found->second.asked;
}

void Record(const wchar_t* name, std::initializer_list<FormatArgument> values) {
    constexpr size_t kMostCalls = 5000;
    Call call{name, {}};
    for (const FormatArgument& value : values) {
        // Comparing addresses, not contents, finds the first value, so equal values are still
        // separated: {3, 3} becomes "3|3".
        if (&value != values.begin()) call.values += L'|';
        call.values += FormatTextWith(L"{}", {value});
    }
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    client.calls.push_back(std::move(call));
    // Drops the oldest call whatever its name, so call 5001 pushes out the first.
    if (client.calls.size() > kMostCalls) client.calls.pop_front();
}

std::vector<std::wstring> TakeRecords(const wchar_t* name) {
    std::vector<std::wstring> taken;
    Client& client = TheClient();
    const std::lock_guard guard(client.lock);
    for (const Call& call : client.calls) {
        if (call.name == name) taken.push_back(call.values);
    }
    std::erase_if(client.calls, [&](const Call& call) { return call.name == name; });
    return taken;
}

}  // namespace Standin
