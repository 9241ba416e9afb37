/*
 * Plays scenes on a clock that stands still except when a step advances it. Run freezes the clock,
 * applies the client's answers and calls the scene, whose steps create the player on first need.
 * EndScene then lets the screen settle, asks the last awaited condition again and calls the
 * caller's callback. Failures are collected and returned, so a scene goes on after one.
 */
#include "Host/Examples/Stage.h"

#include "Client/Nexa/NotificationHub.h"
#include "Host/Examples/DaemonWindow.h"
#include "Host/PlayerClient.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"

namespace {

constexpr uint32_t kStepMs = 50, kPatienceMs = 10'000;
constexpr uint32_t kStartMs = 1200;                   // some buttons wake up a second after the player
constexpr uint32_t kSettleMs = 400;                   // pictures arrive, animations end
constexpr int64_t kDateOfScenes = 1'749'902'400'000;  // noon of 14 June 2025, so that pictures with a time are the same too

// A static inside a function, because AddScenes constants in other files may be constructed before
// any global of this one.
std::vector<Scene>& AddedScenes() {
    static std::vector<Scene> scenes;
    return scenes;
}

}  // namespace

AddScenes::AddScenes(std::initializer_list<Scene> scenes) {
    AddedScenes().insert(AddedScenes().end(), scenes.begin(), scenes.end());
}

const std::map<std::string, Scene>& GetScenes() {
    // Built at the first call; scenes added later would not appear in it.
    static const std::map<std::string, Scene> scenes = [] {
        std::map<std::string, Scene> byName;
        for (const Scene& scene : AddedScenes())
            if (!byName.emplace(scene.name, scene).second) throw std::logic_error("two scenes are named " + scene.name);
        return byName;
    }();
    return scenes;
}

Stage::Stage(Answers answers) : m_answers(std::move(answers)) {
    BuildExampleWorld();
}

// Defined here, where PlayerClient and DaemonWindow are complete types. Members die in reverse
// order, so the daemon goes before the model it refers to.
Stage::~Stage() = default;

void Stage::SetAnswers() {
    for (const auto& [name, value] : m_answers) Standin::SetAnswer(name, value);
}

IOrvionModel& Stage::Model() {
    if (!m_client) {
        // Applied again although Run did so, because the scene may have changed the same answers
        // since.
        SetAnswers();
        m_client = std::make_unique<PlayerClient>();
        m_daemon = std::make_unique<DaemonWindow>(*m_client->model);
    }
    return *m_client->model;
}

void Stage::Play(const std::wstring& launchText) {
    Model().PlayVideo(CComBSTR(launchText));
    Advance(kStartMs);
}

void Stage::PlayWithPanel(const std::wstring& launchText) {
    Play(launchText);
    Notify(L"ShowRightPanel", L"1");
}

void Stage::Notify(const wchar_t* hubName, const std::wstring& value) {
    CreateSibling<INotificationHub>()->NotifyObservers(hubName, value.c_str());
    Standin::PumpMessages();
}

POINT Stage::VideoPoint() {
    HWND window{};
    Model().GetHwnd(&window);
    RECT rect;
    GetWindowRect(window, &rect);
    return {rect.left + Width(rect) / 3, rect.top + Height(rect) * 2 / 5};
}

bool Stage::IsOnScreen(const wchar_t* name) {
    if (IsAbsent(name)) return false;
    const RECT rect = RectOf(name), desktop = Standin::GetDesktopRect();
    RECT seen;
    return IntersectRect(&seen, &rect, &desktop);
}

void Stage::WaitFor(const std::wstring& elementName) {
    // Captures the name by value, as the condition is kept and asked again after this call.
    WaitUntil(ToUtf8(elementName), [=, this] { return IsOnScreen(elementName.c_str()); });
}

// Asks before the first step, then up to 200 times more, 50 ms apart. After a failure the former
// subject stays.
void Stage::WaitUntil(const std::string& what, std::function<bool()> condition) {
    for (uint32_t waited = 0; !condition(); waited += kStepMs) {
        if (waited >= kPatienceMs) return Fail("waited in vain for " + what);
        Advance(kStepMs);
    }
    m_subject = what;
    m_showsSubject = std::move(condition);
}

void Stage::OpenModal(const std::function<void()>& open, const std::function<void()>& inside) {
    bool entered = false, isInside = false;
    const UINT_PTR watch = SetTimer(nullptr, 0, kStepMs, [&](UINT_PTR) {
        if (isInside || !IsInModalLoop()) return;
        // The first tick inside the modal loop runs the steps. A later tick that still finds the
        // loop means they left the window open, so the scene ends there.
        if (std::exchange(entered, true)) return EndScene();
        isInside = true;
        inside();
        isInside = false;
    });
    open();
    for (uint32_t waited = 0; !entered && waited < kPatienceMs; waited += kStepMs) Advance(kStepMs);
    // The timer's callback refers to locals of this function, so it must not outlive them.
    KillTimer(nullptr, watch);
    if (!entered) Fail("waited in vain for a modal window");
}

void Stage::EndScene() {
    // Emptied first, so that the end runs once, whether the modal timer or Run gets here first.
    const auto atEnd = std::exchange(m_atEnd, nullptr);
    if (!atEnd) return;
    Advance(kSettleMs);
    if (m_failures.empty() && !(m_showsSubject && m_showsSubject())) Fail("the screen does not show " + m_subject);
    atEnd();
}

std::vector<std::string> Stage::Run(const Scene& scene, std::function<void()> atEnd) {
    Standin::FreezeClock();
    Standin::SetUnixTimeMs(kDateOfScenes);
    if (scene.variants == Variants::HighQuality) Standin::SetAnswer(L"UseHighQualityPlayer", true);
    SetAnswers();
    m_atEnd = std::move(atEnd);
    scene.run(*this);
    EndScene();
    return std::exchange(m_failures, {});
}

std::vector<std::string> Stage::LookAt(const Scene& scene, const std::function<void()>& look) {
    return Run(scene, [&] {
        look();
        // Without this the step that opened the window would not return, and neither would Run.
        if (IsInModalLoop()) Standin::QuitMessageLoop(0);
    });
}

std::vector<std::string> Stage::HandToUser(const Scene& scene) {
    const std::vector<std::string> failures = Run(scene, Standin::ReleaseClock);
    Standin::ReleaseClock();  // the step that waited for a modal window may have stopped it again
    return failures;
}
