#include "Client/Scribo/Log.h"
#include "Client/YW/Resources.h"
#include "Host/Gallery.h"
#include "Host/Screen.h"
#include "Windows/Desktop.h"
#include "Windows/Graphics.h"
#include "Windows/Standin.h"
#include "Windows/Text.h"

#include <charconv>
#include <filesystem>
#include <iostream>
#include <stdexcept>
#include <string_view>

namespace {

struct Options {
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
        } else {
            throw std::invalid_argument("unknown option " + name + "; ./run --help lists them");
        }
    }
    return options;
}

// Runs the player on the stopped clock, where a second takes no time.
void RunUnseen(const Options& options) {
    const RECT area{0, 0, options.size.cx, options.size.cy};
    Standin::FreezeClock();
    Standin::SetMonitors({{.area = area, .work = area, .scale = options.scale}});
    ShowGallery();
    Standin::AdvanceClock(options.after);
}

int TakePicture(const Options& options, const std::string& file) {
    RunUnseen(options);
    if (Standin::SaveScreenshot(file)) return 0;
    std::cerr << "cannot write " << file << '\n';
    return 2;
}

int ListMissing(const Options& options) {
    RunUnseen(options);
    Standin::ComposeDesktop();
    for (const std::wstring& picture : GetMissingResources()) std::cout << ToUtf8(picture) << '\n';
    return 0;
}

int Run(const Options& options) {
    if (!IsFontInstalled()) std::cerr << "There is no font for Chinese texts; please install fonts-noto-cjk\n";
    if (options.log) Standin::SetLogReader([](const std::wstring& line) { std::cerr << ToUtf8(line) << '\n'; });
    if (options.listMissing) return ListMissing(options);
    if (!options.screenshot.empty()) return TakePicture(options, options.screenshot);

    const auto screen = Screen::Open(options.size, options.scale);
    if (!screen) {
        const std::string file = std::filesystem::read_symlink("/proc/self/exe").replace_filename("player.png");
        std::cout << "There is no display, so the player is in " << file << '\n';
        return TakePicture(options, file);
    }
    ShowGallery();
    return Standin::RunMessageLoop();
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
