// Scenes bring the player into a state that is worth seeing. A scene sets what it needs in the example world and then does
// what a user or the client does; it never reaches into the module.
#pragma once

#include "Host/Examples/User.h"
#include "Host/Examples/World.h"
#include "Src/Orvion/IOrvionModel.h"

class DaemonWindow;
class PlayerClient;
class Stage;

enum class Variants { Both, Classic, HighQuality };

struct Scene {
    std::string name, about;
    std::function<void(Stage& stage)> run;  // what it waits for last is what it is about
    Variants variants = Variants::Both;
};

// A subject's scenes, as a constant in its own file.
struct AddScenes {
    AddScenes(std::initializer_list<Scene> scenes);
};
const std::map<std::string, Scene>& GetScenes();  // by name

class Stage final : public User {
public:
    // Builds the example world. These answers of the client hold over those of the world and of a scene.
    using Answers = std::map<std::wstring, std::wstring>;
    explicit Stage(Answers answers = {});
    ~Stage();  // ends the player

    // The player is made at the first of these, so a scene sets the client's answers before.
    IOrvionModel& Model();
    void Play(const std::wstring& launchText);           // and lets the start pass
    void PlayWithPanel(const std::wstring& launchText);  // also on a narrow screen, which begins without the right panel

    void Notify(const wchar_t* hubName, const std::wstring& value = {});  // as another library of the client
    POINT VideoPoint();                                                   // in the player window, away from its bars

    // Both move the clock, at most ten seconds. The last condition is asked again after the scene has returned.
    void WaitFor(const std::wstring& elementName);
    void WaitUntil(const std::string& what, std::function<bool()> condition);

    // A step that opens a modal window returns only when that is closed, so the steps `inside` are given with it. When they
    // leave the window open, the scene ends there.
    void OpenModal(const std::function<void()>& open, const std::function<void()>& inside);

    // Both play the scene on the stopped clock, and answer what went wrong in it.
    std::vector<std::string> LookAt(const Scene& scene,
                                    const std::function<void()>& look);  // a modal window is closed afterwards
    std::vector<std::string> HandToUser(const Scene& scene);             // the clock then runs

private:
    void Fail(const std::string& reason, std::source_location = {}) override { m_failures.push_back(reason); }
    void SetAnswers();
    bool IsOnScreen(const wchar_t* name);
    std::vector<std::string> Run(const Scene& scene, std::function<void()> atEnd);
    void EndScene();

    const Answers m_answers;
    std::unique_ptr<PlayerClient> m_client;
    std::unique_ptr<DaemonWindow> m_daemon;
    std::string m_subject = "anything that the scene waits for";
    std::function<bool()> m_showsSubject;
    std::function<void()> m_atEnd;  // empty once the scene has ended
    std::vector<std::string> m_failures;
};
