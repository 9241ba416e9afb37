// What a player must not leave behind.
#pragma once

#include "Client/Answers.h"
#include "Client/Corva/Control.h"
#include "Client/Keyway/Control.h"
#include "Client/Nexa/Control.h"
#include "Src/Controls/Images/ImageCommonManager.h"
#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"
#include "Src/Orvion/Module.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>

#include <link.h>
#include <sys/mman.h>

// Of the sanitizers.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

inline size_t CountBytesInUse() {
    for (int i = 0; i < 5000; ++i) Standin::Record(L"");  // pushes out the calls that the client has kept
    return __sanitizer_get_current_allocated_bytes();
}

// The module is as good as unloaded while one of these lives: whoever still uses its code or its data crashes.
class UnloadedModule {
public:
    UnloadedModule() {
        dl_iterate_phdr(Collect, &m_parts);
        for (const Part& part : m_parts) mprotect(part.start, part.size, PROT_NONE);
    }
    ~UnloadedModule() {
        for (const Part& part : m_parts) mprotect(part.start, part.size, part.access);
    }
    UnloadedModule(const UnloadedModule&) = delete;
    UnloadedModule& operator=(const UnloadedModule&) = delete;

private:
    struct Part {
        void* start;
        size_t size;
        int access;
    };
    static int Collect(dl_phdr_info* library, size_t, void* parts) {
        constexpr uintptr_t kPage = 4096;
        if (!std::string_view(library->dlpi_name).ends_with("Orvion.dll")) return 0;
        for (const auto& header : std::span(library->dlpi_phdr, library->dlpi_phnum)) {
            if (header.p_type != PT_LOAD) continue;
            const uintptr_t start = library->dlpi_addr + header.p_vaddr, page = start / kPage * kPage;
            static_cast<std::vector<Part>*>(parts)->push_back(
                {reinterpret_cast<void*>(page), start - page + header.p_memsz,
                 PROT_READ | (header.p_flags & PF_W ? PROT_WRITE : 0) | (header.p_flags & PF_X ? PROT_EXEC : 0)});
        }
        return 1;
    }

    std::vector<Part> m_parts;
};

// What the client does once it has unloaded the module.
inline void LiveWithoutModule() {
    const UnloadedModule unloaded;
    Standin::LogIn({});
    Standin::LogOut();
    Standin::AdvanceClock(3'600'000);
}

// Made before a player, it tells afterwards whether that has left a window, a timer, a hub name or an advised sink behind.
class LeftBehindCheck {
public:
    LeftBehindCheck() {
        // What stays until the module is unloaded, once a player has needed it, is not left behind by that player.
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
        ASSERT_EQ(DllCanUnloadNow(), S_OK);
        LiveWithoutModule();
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
