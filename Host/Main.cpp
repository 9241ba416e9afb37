/*
 * Starts the player or a scene from the command line, either on a display or without one to make a
 * picture. ReadOptions checks the arguments, and Run opens a screen or else freezes the clock and
 * divides a desktop in memory. ShowVideo and ShowScene then set up the stage; with a screen they
 * run the message loop, without one Look moves the clock on and records what is there. Bad input
 * is thrown as an exception, which main prints before it returns 2; failures of a scene alone give
 * 1.
 */
#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Resources.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/DataFolder.h"
#include "Host/Examples/Stage.h"
#include "Host/Monitors.h"
#include "Host/Screen.h"
#include "Windows/Desktop.h"
#include "Windows/Files.h"
#include "Windows/Graphics.h"
#include "Windows/MessageQueue.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <unistd.h>
#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <set>
#include <stdexcept>
#include <string_view>

namespace {

struct Options {
    std::optional<std::string> video;
    // Points into the collection that GetScenes returns, and is null when a video is to be played.
    const Scene* scene = nullptr;
    Stage::Answers answers;
    std::string screenshot;
    bool listScenes = false;
    bool listMissing = false;
    bool log = false;
    // Unset is not the same as 0: Look then picks the delay itself, and with a screen any given
    // value is refused.
    std::optional<uint32_t> after;
    std::optional<SIZE> size;
    // One scale for each monitor, so "1,2" means two monitors.
    std::vector<float> scales{1};
};

// The whole text as a number within the limits.
template <class Number>
Number ReadNumber(const std::string& option, std::string_view text, Number least, Number most) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The end must be that of the text, so "800x2" is no number. The limits are written as a
    // negated "within", because a float can be read from "nan", which fails every comparison and
    // would slip past a test for too small or too large.
    if (error != std::errc{} || end != text.data() + text.size() || !(number >= least && number <= most))
        throw std::invalid_argument(option + " cannot be \"" + std::string(text) + "\"");
    return number;
}

SIZE ReadSize(const std::string& option, const std::string& text) {
    const size_t cross = text.find('x');
    if (cross == text.npos) throw std::invalid_argument(option + " is written like 1280x800");
    // The height runs to the end of the text, so a second x becomes part of it and ReadNumber
    // refuses it.
    const std::string_view width(text.data(), cross), height(text.data() + cross + 1);
    return {ReadNumber<LONG>(option, width, 300, 8192), ReadNumber<LONG>(option, height, 160, 8192)};
}

std::vector<float> ReadScales(const std::string& option, const std::string& text) {
    const size_t comma = text.find(',');
    const auto read = [&](const std::string& part) { return ReadNumber(option, part, 0.5f, 4.0f); };
    if (comma == text.npos) return {read(text)};
    // Only the first comma divides. In "1,2,3" the second part is "2,3", which is no number, so
    // more than two monitors are refused.
    return {read(text.substr(0, comma)), read(text.substr(comma + 1))};
}

const Scene& ReadScene(const std::string& name) {
    const auto found = GetScenes().find(name);
    if (found == GetScenes().end()) throw std::invalid_argument("there is no scene \"" + name + "\"; ./run --scenes lists them");
    return found->second;
}

void ReadAnswer(const std::string& text, Stage::Answers& answers) {
    const size_t sign = text.find('=');
    // The first sign divides, so a value may contain further ones: a=b=c sets a to b=c. An empty
    // name is refused.
    if (sign == 0 || sign == text.npos) throw std::invalid_argument("--set is written like UseHighQualityPlayer=1");
    answers[FromUtf8(text.substr(0, sign))] = FromUtf8(text.substr(sign + 1));
}

const char* NameOnlyPlayer(const Scene& scene) {
    return scene.variants == Variants::Classic       ? " (classic player)"
           : scene.variants == Variants::HighQuality ? " (high-quality player)"
                                                     : "";
}

void CheckPlayer(const Scene& scene, const Stage::Answers& answers) {
    const auto set = answers.find(L"UseHighQualityPlayer");
    if (set == answers.end()) return;
    // With UseHighQualityPlayer=1 a scene for the classic player alone is refused, with 0 one for
    // the high-quality player alone. Scenes that run in both pass either way.
    if (scene.variants == (TextToInt64(set->second.c_str()) ? Variants::Classic : Variants::HighQuality))
        throw std::invalid_argument("this player has no scene " + scene.name + NameOnlyPlayer(scene));
}

// Room for the player at its usual size on each monitor.
SIZE UsualSize(const std::vector<float>& scales) {
    // All monitors get the room that the largest scale needs. For "1,2" that is 2560 by 1600 each,
    // so 5120 by 1600 together.
    const float scale = std::ranges::max(scales);
    const LONG width = static_cast<LONG>(1280 * scale), height = static_cast<LONG>(800 * scale);
    return {width * static_cast<LONG>(scales.size()), height};
}

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    std::set<std::string> given;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string& name = *argument;
        // It moves the iterator of the loop on to the value, so the loop does not read that value
        // again as an option. What begins with two dashes counts as the next option and not as a
        // value.
        const auto value = [&]() -> const std::string& {
            if (++argument == arguments.end() || argument->empty() || argument->starts_with("--"))
                throw std::invalid_argument(name + " needs a value");
            return *argument;
        };
        // Only --set may come several times, since each one adds an answer.
        if (name != "--set" && !given.insert(name).second) throw std::invalid_argument(name + " is given twice");
        if (name == "--log") {
            options.log = true;
        } else if (name == "--missing") {
            options.listMissing = true;
        } else if (name == "--scenes") {
            options.listScenes = true;
        } else if (name == "--scene") {
            options.scene = &ReadScene(value());
        } else if (name == "--set") {
            ReadAnswer(value(), options.answers);
        } else if (name == "--screenshot") {
            options.screenshot = value();
        } else if (name == "--after") {
            // The limit is one day in milliseconds.
            options.after = ReadNumber(name, value(), 0u, 86'400'000u);
        } else if (name == "--scale") {
            options.scales = ReadScales(name, value());
        } else if (name == "--size") {
            options.size = ReadSize(name, value());
        } else if (name.starts_with("--")) {
            throw std::invalid_argument(name + " is no option here; ./run --help lists them");
        } else if (options.video) {
            throw std::invalid_argument("the player plays one video, not both " + *options.video + " and " + name);
        } else {
            options.video = name;
        }
    }
    // These checks wait until everything is read, because the arguments may come in any order.
    if (options.scene && options.video) throw std::invalid_argument("a scene plays its own video, not " + *options.video);
    if (options.scene) CheckPlayer(*options.scene, options.answers);
    if (options.listScenes && arguments.size() > 1) throw std::invalid_argument("--scenes only lists them; nothing goes with it");
    return options;
}

// A file, or a text such as "zelvan://sso/vid=a0012" or "vid=a0012".
std::wstring MakeLaunchText(const std::string& video) {
    std::error_code error;
    const std::wstring text = FromUtf8(video.find("://") == video.npos ? "zelvan://sso/" + video : video);
    // A file that exists wins over a text that would name a video. The error code keeps the file
    // checks from throwing.
    if (!std::filesystem::exists(video, error) && Standin::NamesVideo(text)) return text;
    if (!std::filesystem::is_regular_file(video, error) || !std::ifstream(video))
        throw std::invalid_argument("cannot read \"" + video + "\", and it names no video");
    const std::filesystem::path file = std::filesystem::absolute(video);
    const std::wstring path = FromUtf8(file.string());
    // The path is converted there and back, and a name that does not survive this is refused here,
    // since the player would look for a different file.
    if (NativePath(path.c_str()) != file)
        throw std::invalid_argument("cannot play " + file.string() + ": its name has a backslash or is not UTF-8");
    // The encoding keeps characters such as & in a file name from ending the value early.
    return (L"zelvan://playlocal/file=" + base::UrlEncode(path.c_str()) + L"&pathencoded=1").GetString();
}

// Without it covers stay blank and no setting is kept.
void CheckDataFolder() {
    const std::string folder = NativePath(GetAppDataPath());
    std::error_code error;
    // The error is not looked at, because the access check below also fails when the folder could
    // not be made.
    std::filesystem::create_directories(folder, error);
    if (access(folder.c_str(), W_OK) != 0)
        throw std::runtime_error("cannot write to the data folder " + folder + "; XDG_DATA_HOME names another place for it");
}

int TakePicture(const std::string& file) {
    if (Standin::SaveScreenshot(file)) return 0;
    std::cerr << "cannot write " << file << '\n';
    return 2;
}

void ListMissing() {
    for (const std::wstring& picture : GetMissingResources()) std::cout << ToUtf8(picture) << '\n';
}

int ListScenes() {
    for (const auto& [name, scene] : GetScenes()) {
        std::cout << std::left << std::setw(28) << name << ' ' << scene.about << NameOnlyPlayer(scene) << '\n';
    }
    return 0;
}

// A modal window holds up whoever opened it, so the picture is taken inside its loop, which then ends.
int Look(const Options& options) {
    constexpr uint32_t kLongestModal = 300'000;  // no loop goes on for ever on the stopped clock
    const uint32_t after = options.after.value_or(options.scene ? 0 : 1000);
    bool looked = false;
    int result = 0;
    const auto look = [&] {
        // Both the timer and the end of Look come here, and only the first call records anything.
        if (std::exchange(looked, true)) return;
        Standin::ComposeDesktop();  // a picture is decoded only after it was first painted
        Standin::AdvanceClock(1);
        if (options.listMissing) ListMissing();
        if (!options.screenshot.empty()) result = TakePicture(options.screenshot);
    };
    // The timer repeats until it is killed, so it also ends a modal window that opens after the
    // first round. With --after 600000 it fires at 300000, and a modal window open at that moment
    // is recorded then.
    const UINT_PTR watch = SetTimer(nullptr, 0, std::min(after, kLongestModal), [&](UINT_PTR) {
        if (!IsInModalLoop()) return;
        look();
        Standin::QuitMessageLoop(0);
    });
    Standin::AdvanceClock(after);
    look();
    // The callback refers to locals of this function, so the timer must not outlive it.
    KillTimer(nullptr, watch);
    return result;
}

int ShowVideo(const Options& options, const std::wstring& launchText, bool hasScreen) {
    Stage stage(options.answers);
    IOrvionModel& model = stage.Model();
    CheckDataFolder();
    // The play is posted and so begins once the loop or the clock runs. The task refers to locals,
    // which live until this function returns.
    Standin::PostTask([&] { model.PlayVideo(CComBSTR(launchText)); });
    return hasScreen ? Standin::RunMessageLoop() : Look(options);
}

int ShowScene(const Options& options, bool hasScreen) {
    // Declared before the stage, so it is destroyed after it.
    const DataFolder folder;
    Stage stage(options.answers);
    int result = 0;
    const std::vector<std::string> failures =
        hasScreen ? stage.HandToUser(*options.scene) : stage.LookAt(*options.scene, [&] { result = Look(options); });
    for (const std::string& failure : failures) std::cerr << "scene " << options.scene->name << ": " << failure << '\n';
    if (hasScreen) result = Standin::RunMessageLoop();
    // An error code from the loop or the picture goes first; failures of the scene turn only a 0
    // into 1.
    return result == 0 && !failures.empty() ? 1 : result;
}

int Run(Options options) {
    if (options.listScenes) return ListScenes();
    // The video is checked before a screen opens, so a wrong name ends the program without a
    // window.
    const std::wstring launchText = options.video ? MakeLaunchText(*options.video) : kFirstEpisode;
    if (!IsFontInstalled()) std::cerr << "There is no font for Chinese texts; please install fonts-noto-cjk\n";
    if (options.log) Standin::SetLogReader([](const std::wstring& line) { std::cerr << ToUtf8(line) << '\n'; });

    const bool wantsScreen = !options.listMissing && options.screenshot.empty();
    const SIZE size = options.size.value_or(UsualSize(options.scales));
    const auto screen = wantsScreen ? Screen::Open(size, options.scales) : nullptr;
    if (screen && options.after) throw std::invalid_argument("--after is for a picture; --screenshot FILE names it");
    if (wantsScreen && !screen) {
        // The picture goes next to the program itself, whatever the current folder is. Setting the
        // option here makes Look save it as if --screenshot had been given.
        options.screenshot = std::filesystem::read_symlink("/proc/self/exe").replace_filename("player.png");
        std::cout << "There is no display, so the player is in " << options.screenshot << '\n';
    }
    if (!screen) {  // on the stopped clock a second takes no time
        Standin::FreezeClock();
        DivideDesktop(size, options.scales);
    }

    const int result = options.scene ? ShowScene(options, screen != nullptr) : ShowVideo(options, launchText, screen != nullptr);
    for (const auto& [name, value] : options.answers)
        if (!Standin::WasAsked(name)) std::cerr << "nobody asked for \"" << ToUtf8(name) << "\"\n";
    return result;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const int result = Run(ReadOptions({arguments + 1, arguments + count}));
        // Output is buffered, so a failed write, to a full disk for example, may show only at the
        // flush.
        if (!std::cout.flush()) throw std::runtime_error("cannot write to the standard output");
        return result;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
