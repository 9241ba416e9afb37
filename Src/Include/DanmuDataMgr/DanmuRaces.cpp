/*
 * Keeps, by key, the requests that run for the same thing and ends them together when one wins,
 * all have failed or everything is reset. Add begins a race and must come before PlanSecond, whose
 * lookup throws for an unknown key. Second requests and retries both wait in one map by timer
 * number, so erasing an entry there calls the work off.
 */
#include "Src/Include/DanmuDataMgr/DanmuRaces.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"

namespace {

int NumberOf(Horse horse) {
    return horse == Horse::First ? 1 : 2;
}

// The clamp comes before the multiplication: a day gives 86,400,000, which fits an int, and a
// negative wait gives 0.
int ToMilliseconds(int64_t seconds) {
    constexpr int64_t kDay = 24 * 60 * 60;
    return static_cast<int>(std::clamp<int64_t>(seconds, 0, kDay) * 1000);
}

}  // namespace

void DanmuRaces::Add(int key, DanmuServer::Task task, std::shared_ptr<DanmuSegmentInfo> segment) {
    Race& race = m_races[key];
    race.tasks.push_back(std::move(task));
    if (segment) race.segments.push_back(std::move(segment));
}

void DanmuRaces::PlanSecond(int key, std::function<void(int waitedMs)> send) {
    Race& race = m_races.at(key);
    if (!business::IsRaceHorseEnable() || race.secondTimer != 0) return;
    const int ms = ToMilliseconds(business::GetRaceHorseTimeout());
    race.secondTimer = After(ms, [send = std::move(send), ms] { send(ms); });
}

void DanmuRaces::Win(int key, Horse horse) {
    LogInfo(L"{}, race horse_{} win, {}", m_name, NumberOf(horse), m_describe(key));
    End(key);
}

void DanmuRaces::Lose(int key, Horse horse, std::function<void()> retry) {
    LogInfo(L"{}, race horse_{} fail, {}", m_name, NumberOf(horse), m_describe(key));
    const auto race = m_races.find(key);
    // A failure that comes after the race has ended finds nothing and is ignored. With two tasks
    // the first failure (1 < 2) waits for the other; with one task it ends the race and drops a
    // second still planned.
    if (race == m_races.end() || ++race->second.failures < race->second.tasks.size()) return;
    LogInfo(L"{}, all horses finished, {}", m_name, m_describe(key));
    End(key);

    if (!business::IsDanmuRetryTimerEnable()) return LogInfo(L"danmu retry timer not enable");
    if (m_waitSeconds > business::GetDanmuRetryMaxIntervalTime()) return LogInfo(L"interval time not enable");
    After(ToMilliseconds(m_waitSeconds), std::move(retry));
    // All keys share this wait, and a win leaves it as it is. With growth 2 and a maximum of 4 the
    // waits are 1, 2 and 4; then 8 stops retries until Reset.
    m_waitSeconds *= m_waitGrowth;
}

void DanmuRaces::Reset() {
    while (!m_races.empty()) End(m_races.begin()->first);
    m_planned.clear();
    m_waitSeconds = 1;
}

void DanmuRaces::End(int key) {
    // The race leaves the map before its tasks are cancelled, so a Win or Lose set off by that
    // would find no race.
    const auto race = m_races.extract(key);
    if (!race) return;
    m_planned.erase(race.mapped().secondTimer);
    for (DanmuServer::Task& task : race.mapped().tasks) task.Cancel();
    for (const auto& segment : race.mapped().segments) {
        if (segment->state == DanmuSegmentInfo::State::Requesting) segment->state = DanmuSegmentInfo::State::Idle;
    }
}

UINT DanmuRaces::After(int ms, std::function<void()> work) {
    m_planned[++m_lastTimer] = std::move(work);
    m_timers.SetTimeout(m_lastTimer, static_cast<UINT>(ms));
    return m_lastTimer;
}

void DanmuRaces::OnTimer(UINT id) {
    // Taken out before it runs, since the work may itself plan more or reset the map.
    if (const auto planned = m_planned.extract(id)) planned.mapped()();
}
