/*
 * Keeps one system timer for each pair of callback and id. Starting ends any old timer of the pair
 * first, and ending takes the entry from the map and kills its timer.
 */
#include "Client/Fundus/Timer.h"

#include "Windows/Messages.h"

#include <map>

namespace {

// Callbacks are not counted while their timers run: their owners end the timers first.
using Key = std::pair<IQKTimerCallback*, UINT>;
std::map<Key, UINT_PTR> timers;

void End(const Key& key) {
    const auto timer = timers.extract(key);
    if (timer) KillTimer(nullptr, timer.mapped());
}

UINT Start(const Key& key, UINT milliseconds, bool repeats) {
    if (!key.first) return 0;
    End(key);
    timers[key] = SetTimer(nullptr, 0, milliseconds, [=](UINT_PTR) {
        const CComPtr<IQKTimerCallback> callback = key.first;  // it may end its owner
        // A single timer goes before the call, so that OnTimer can start the same id again without
        // losing the new one.
        if (!repeats) End(key);
        callback->OnTimer(key.second);
    });
    return key.second;
}

}  // namespace

namespace QKTimer {

UINT SetTimeout(UINT milliseconds, IQKTimerCallback* callback, UINT id) {
    return Start({callback, id}, milliseconds, false);
}

UINT SetInterval(UINT milliseconds, IQKTimerCallback* callback, UINT id) {
    return Start({callback, id}, milliseconds, true);
}

void EraseTimerCallback(IQKTimerCallback* callback, UINT id) {
    if (id != 0) return End({callback, id});
    // Keys sort by callback, then id, so id 0 finds the first one left. Each round searches afresh
    // because End removes the entry.
    for (auto timer = timers.lower_bound({callback, 0}); timer != timers.end() && timer->first.first == callback;
         timer = timers.lower_bound({callback, 0}))
        End(timer->first);
}

}  // namespace QKTimer
