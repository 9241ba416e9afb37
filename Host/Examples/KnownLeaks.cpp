// Fontconfig's settings and caches live as long as the program, where the leak check cannot see who holds them.
#include <fontconfig/fontconfig.h>

extern "C" {

[[gnu::weak]] void __lsan_disable();
[[gnu::weak]] void __lsan_enable();

const char* __lsan_default_suppressions() {
    return "leak:libfontconfig";
}

const char* __lsan_default_options() {
    return "print_suppressions=0";
}

}  // extern "C"

// To name what it found costs the leak check more than most tests, so what every test would leave is left out of it.
[[maybe_unused]] static const bool settingsAreRead = [] {
    if (!__lsan_disable) return false;
    __lsan_disable();
    FcInit();
    __lsan_enable();
    return true;
}();
