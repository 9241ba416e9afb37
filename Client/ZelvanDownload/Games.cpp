/*
 * Keeps a list of game tasks in memory and registers the manager that serves it under the download
 * library's name. Callers change states through the interface, while Standin::SetGameTask writes a
 * whole task into the shared manager. Every lookup goes through Find, and additions check it
 * first, so an id has at most one entry.
 */
#include "Client/ZelvanDownload/Games.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

constexpr unsigned kPaused = 1, kRunning = 2;

class Games final : public IUnknownImpl<IDownloadManager> {
public:
    std::vector<GameTask> GetTasks() override { return m_tasks; }
    std::optional<GameTask> GetTask(const wchar_t* gameId, int) override {
        const GameTask* task = Find(gameId);
        return task ? std::optional(*task) : std::nullopt;
    }

    HRESULT AddGame(const GameDownloadInfo& info) override {
        // A known game keeps its info and state; UpdateGame is the way to change its info. The
        // request is recorded in either case.
        if (!Find(info.gameId)) Set({.info = info, .stateCode = kRunning});
        return Standin::Keep(L"AddGame", {info.gameId});
    }
    HRESULT UpdateGame(const GameDownloadInfo& info) override {
        if (GameTask* task = Find(info.gameId)) task->info = info;
        return Standin::Keep(L"UpdateGame", {info.gameId});
    }
    HRESULT Pause(const wchar_t* gameId) override { return SetState(gameId, kPaused); }
    HRESULT Resume(const wchar_t* gameId) override { return SetState(gameId, kRunning); }
    HRESULT Cancel(const wchar_t* gameId, int removeTask, int) override {
        // After removal SetState finds no task and returns S_FALSE, which still passes SUCCEEDED.
        // Without removal the task stays listed with state 0.
        if (removeTask) std::erase_if(m_tasks, [=](const GameTask& task) { return task.info.gameId == gameId; });
        return SetState(gameId, 0);
    }
    HRESULT Install(const wchar_t* gameId) override { return Standin::Keep(L"InstallGame", {gameId}); }
    HRESULT OpenGame(const wchar_t* gameId) override { return Standin::Keep(L"OpenGame", {gameId}); }

    void Set(const GameTask& task) {
        GameTask* known = Find(task.info.gameId);
        (known ? *known : m_tasks.emplace_back()) = task;
    }

private:
    // The pointer leads into m_tasks, so it is valid just until a task is added or erased. Use it
    // at once and do not store it.
    GameTask* Find(const wchar_t* gameId) {
        const auto found = std::ranges::find_if(m_tasks, [=](const GameTask& task) { return task.info.gameId == gameId; });
        return found == m_tasks.end() ? nullptr : &*found;
    }
    HRESULT SetState(const wchar_t* gameId, unsigned stateCode) {
        GameTask* task = Find(gameId);
        if (task) task->stateCode = stateCode;
        return task ? S_OK : S_FALSE;
    }

    std::vector<GameTask> m_tasks;
};

// The comma operator turns the registration call into a value for this constant, so registration
// runs during static initialization.
const bool registered =
    (Standin::RegisterModule(IDownloadManager::Library, {}, {{IDownloadManager::ClassId, GiveSharedObject<Games>}}), true);

}  // namespace

void Standin::SetGameTask(const GameTask& task) {
    SharedObject<Games>().Set(task);
}
