#include "Client/Keyway/Control.h"
#include "Client/Scribo/Log.h"
#include "Client/Viduvade/Control.h"
#include "Client/YW/Resources.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/PlayerClient.h"
#include "Host/Screen.h"
#include "Windows/Desktop.h"
#include "Windows/Graphics.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string_view>

namespace {

struct Options {
    std::string video;
    std::string screenshot;
    bool listMissing = false;
    bool log = false;
    uint32_t after = 1000;
    SIZE size{1280, 800};
    float scale = 1;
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
        } else if (name == "--screenshot") {
            options.screenshot = value();
        } else if (name == "--after") {
            options.after = ReadNumber(name, value(), 0u, 86'400'000u);
        } else if (name == "--scale") {
            options.scale = ReadNumber(name, value(), 0.5f, 4.0f);
        } else if (name == "--size") {
            options.size = ReadSize(name, value());
        } else if (name.starts_with("--")) {
            throw std::invalid_argument("unknown option " + name + "; ./run --help lists them");
        } else {
            options.video = name;
        }
    }
    return options;
}

// What plays when nothing is named.
std::wstring AddExample() {
    Standin::AddVideo({.vid = L"a0012", .cid = L"mountains", .title = L"群山之间 第1集", .duration = 2700});
    Standin::AddVideo({.vid = L"a0013", .cid = L"mountains", .title = L"群山之间 第2集", .duration = 2640});
    Standin::SetNextVideo(L"zelvan://sso/cid=mountains&vid=a0013");
    return L"zelvan://sso/cid=mountains&vid=a0012";
}

// A file, or a text such as "zelvan://sso/vid=a0012" or "vid=a0012".
std::wstring MakeLaunchText(const std::string& video) {
    if (video.empty()) return AddExample();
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
    Standin::ComposeDesktop();
    for (const std::wstring& picture : GetMissingResources()) std::cout << ToUtf8(picture) << '\n';
    return 0;
}

int Run(Options options) {
    const std::wstring launchText = MakeLaunchText(options.video);
    if (!IsFontInstalled()) std::cerr << "There is no font for Chinese texts; please install fonts-noto-cjk\n";
    if (options.log) Standin::SetLogReader([](const std::wstring& line) { std::cerr << ToUtf8(line) << '\n'; });

    const bool wantsScreen = !options.listMissing && options.screenshot.empty();
    const auto screen = wantsScreen ? Screen::Open(options.size, options.scale) : nullptr;
    if (wantsScreen && !screen) {
        options.screenshot = std::filesystem::read_symlink("/proc/self/exe").replace_filename("player.png");
        std::cout << "There is no display, so the player is in " << options.screenshot << '\n';
    }
    if (!screen) {  // on the stopped clock a second takes no time
        const RECT area{0, 0, options.size.cx, options.size.cy};
        Standin::FreezeClock();
        Standin::SetMonitors({{.area = area, .work = area, .scale = options.scale}});
    }

    Standin::LogIn({.vuid = L"1000"});  // favourites need a user
    PlayerClient client;
    client.Play(launchText);
    if (screen) return Standin::RunMessageLoop();
    Standin::AdvanceClock(options.after);
    return options.listMissing ? ListMissing() : TakePicture(options.screenshot);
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
