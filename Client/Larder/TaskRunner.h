// The client's data library runs tasks for all modules.
#pragma once

#include "Windows/Com.h"

#include <functional>

enum class TaskThread { UserInterface = 1, Worker = 4 };

struct ITaskRunner : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{4362F162-4D2F-48DB-B720-300D7A5BEF24}"_guid;
    static constexpr CLSID ClassId = "{65868211-28C3-41FB-8116-3F486B05C670}"_guid;

    // Any thread. Runs the task once, later, never inside the call; several workers run at a time.
    virtual HRESULT PostTask(std::function<void()> task, TaskThread thread) = 0;
};
