// What a player must not leave behind.
#pragma once

#include "Client/Answers.h"
#include "Client/Corva/Control.h"
#include "Client/Nexa/Control.h"
#include "Src/Controls/Images/ImageCommonManager.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>

// Of the sanitizers.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

inline size_t CountBytesInUse() {
    for (int i = 0; i < 5000; ++i) Standin::Record(L"");  // pushes out the calls that the client has kept
    return __sanitizer_get_current_allocated_bytes();
}

// Made before a player, it tells afterwards whether that has left a window, a timer, a hub name or an advised sink behind.
class LeftBehindCheck {
public:
    LeftBehindCheck() {
        // What stays until the process ends, once a player has needed it, is not left behind by that player.
        WhitelistUploadLogMgr::GetInstance().CheckUploadLog(UploadLogEvent::AtOnce);
        ZVImageCommonManager::GetInstance();

        m_timers = Standin::GetTimerPeriods();
        m_subscriptions = Standin::GetHubSubscriptions();
        m_advises = Standin::GetOpenAdvises();
    }

    void ExpectNothing() const {
        EXPECT_THAT(Standin::GetWindowOrder(), testing::IsEmpty());
        Standin::AdvanceClock(30'000);  // answers that were on their way
        EXPECT_EQ(Standin::GetTimerPeriods(), m_timers);
        ExpectNothingAtClient();
    }
    void ExpectNothingAtClient() const {
        EXPECT_EQ(Standin::GetHubSubscriptions(), m_subscriptions);
        EXPECT_EQ(Standin::GetOpenAdvises(), m_advises);
    }

private:
    std::vector<uint32_t> m_timers;
    std::vector<std::wstring> m_subscriptions;
    int m_advises;
};
