#include "Client/Corva/Control.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Resources.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/DataFolder.h"
#include "Host/Examples/Stage.h"
#include "Host/Monitors.h"
#include "Host/Screen.h"
#include "Windows/Desktop.h"
#include "Windows/Graphics.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <stdexcept>
#include <string_view>

namespace {

struct Options {
    std::string video;
    const Scene* scene = nullptr;
    Stage::Answers answers;
    std::string screenshot;
    bool listScenes = false;
    bool listMissing = false;
    bool log = false;
    std::optional<uint32_t> after;
    SIZE size{1280, 800};
    std::vector<float> scales{1};
};

// The whole text as a number within the limits.
template <class Number>
Number ReadNumber(const std::string& option, std::string_view text, Number least, Number most) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc{} || end != text.data() + text.size() || number < least || number > most)
        throw std::invalid_argument(option + " cannot be \"" + std::string(text) + "\"");
    return number;
}

SIZE ReadSize(const std::string& option, const std::string& text) {
    const size_t cross = text.find('x');
    if (cross == text.npos) throw std::invalid_argument(option + " is written like 1280x800");
    const std::string_view width(text.data(), cross), height(text.data() + cross + 1);
    return {ReadNumber<LONG>(option, width, 300, 8192), ReadNumber<LONG>(option, height, 160, 8192)};
}

std::vector<float> ReadScales(const std::string& option, const std::string& text) {
    const size_t comma = text.find(',');
    const auto read = [&](const std::string& part) { return ReadNumber(option, part, 0.5f, 4.0f); };
    if (comma == text.npos) return {read(text)};
    return {read(text.substr(0, comma)), read(text.substr(comma + 1))};
}

const Scene& ReadScene(const std::string& name) {
    const auto found = GetScenes().find(name);
    if (found == GetScenes().end()) throw std::invalid_argument("there is no scene \"" + name + "\"; ./run --scenes lists them");
    return found->second;
}

void ReadAnswer(const std::string& text, Stage::Answers& answers) {
    const size_t sign = text.find('=');
    if (sign == 0 || sign == text.npos) throw std::invalid_argument("--set is written like UseHighQualityPlayer=1");
    answers[FromUtf8(text.substr(0, sign))] = FromUtf8(text.substr(sign + 1));
}

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string& name = *argument;
        const auto value = [&]() -> const std::string& {
            if (++argument == arguments.end()) throw std::invalid_argument(name + " needs a value");
            return *argument;
        };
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
            options.after = ReadNumber(name, value(), 0u, 86'400'000u);
        } else if (name == "--scale") {
            options.scales = ReadScales(name, value());
        } else if (name == "--size") {
            options.size = ReadSize(name, value());
        } else if (name.starts_with("--")) {
            throw std::invalid_argument("unknown option " + name + "; ./run --help lists them");
        } else {
            options.video = name;
        }
    }
    if (options.scene && !options.video.empty()) throw std::invalid_argument("a scene plays its own video, not " + options.video);
    return options;
}

// A file, or a text such as "zelvan://sso/vid=a0012" or "vid=a0012".
std::wstring MakeLaunchText(const std::string& video) {
    if (video.empty()) return kFirstEpisode;
    if (!std::filesystem::exists(video) && video.find('=') != video.npos) {
        const std::wstring text = FromUtf8(video.find("://") == video.npos ? "zelvan://sso/" + video : video);
        if (!Standin::NamesVideo(text)) throw std::invalid_argument("\"" + video + "\" names no video");
        return text;
    }
    if (std::filesystem::is_directory(video) || !std::ifstream(video)) throw std::invalid_argument("cannot read " + video);
    const std::wstring path = FromUtf8(std::filesystem::absolute(video).string());
    return (L"zelvan://playlocal/file=" + base::UrlEncode(path.c_str()) + L"&pathencoded=1").GetString();
}

int TakePicture(const std::string& file) {
    if (Standin::SaveScreenshot(file)) return 0;
    std::cerr << "cannot write " << file << '\n';
    return 2;
}

int ListMissing() {
    for (const std::wstring& picture : GetMissingResources()) std::cout << ToUtf8(picture) << '\n';
    return 0;
}

int ListScenes() {
    for (const auto& [name, scene] : GetScenes()) {
        const char* const only = scene.variants == Variants::Classic       ? " (classic player)"
                                 : scene.variants == Variants::HighQuality ? " (high-quality player)"
                                                                           : "";
        std::cout << std::left << std::setw(28) << name << ' ' << scene.about << only << '\n';
    }
    return 0;
}

int Look(const Options& options) {
    Standin::AdvanceClock(options.after.value_or(options.scene ? 0 : 1000));
    Standin::ComposeDesktop();  // a picture is decoded only after it was first painted
    Standin::AdvanceClock(1);
    return options.listMissing ? ListMissing() : TakePicture(options.screenshot);
}

int ShowVideo(const Options& options, const std::wstring& launchText, bool hasScreen) {
    Stage stage(options.answers);
    stage.Model().PlayVideo(CComBSTR(launchText));
    return hasScreen ? Standin::RunMessageLoop() : Look(options);
}

int ShowScene(const Options& options, bool hasScreen) {
    const DataFolder folder;
    Stage stage(options.answers);
    int result = 0;
    const std::vector<std::string> failures =
        hasScreen ? stage.HandToUser(*options.scene) : stage.LookAt(*options.scene, [&] { result = Look(options); });
    for (const std::string& failure : failures) std::cerr << "scene " << options.scene->name << ": " << failure << '\n';
    if (hasScreen) result = Standin::RunMessageLoop();
    return result == 0 && !failures.empty() ? 1 : result;
}

int Run(Options options) {
    if (options.listScenes) return ListScenes();
    const std::wstring launchText = MakeLaunchText(options.video);
    if (!IsFontInstalled()) std::cerr << "There is no font for Chinese texts; please install fonts-noto-cjk\n";
    if (options.log) Standin::SetLogReader([](const std::wstring& line) { std::cerr << ToUtf8(line) << '\n'; });

    const bool wantsScreen = !options.listMissing && options.screenshot.empty();
    const auto screen = wantsScreen ? Screen::Open(options.size, options.scales) : nullptr;
    if (wantsScreen && !screen) {
        options.screenshot = std::filesystem::read_symlink("/proc/self/exe").replace_filename("player.png");
        std::cout << "There is no display, so the player is in " << options.screenshot << '\n';
    }
    if (!screen) {  // on the stopped clock a second takes no time
        Standin::FreezeClock();
        DivideDesktop(options.size, options.scales);
    }

    const int result = options.scene ? ShowScene(options, screen != nullptr) : ShowVideo(options, launchText, screen != nullptr);
    for (const auto& [name, value] : options.answers)
        if (!Standin::WasAsked(name)) std::cerr << "nobody asked for \"" << ToUtf8(name) << "\"\n";
    return result;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        return Run(ReadOptions({arguments + 1, arguments + count}));
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << '\n';
        return 2;
    }
}
