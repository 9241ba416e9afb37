/*
 * Times FormatText against std::swprintf on one command text; the library side also builds a
 * std::wstring from its buffer.
 */
#include "Benchmarks/Goals.h"
#include "Windows/Text.h"

#include <cwchar>

namespace {

constexpr wchar_t kVideo[] = L"a0012abcd";

void FormatCommand(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FormatText(L"cmd=%d&vid=%s&time=%02d:%02d", 123, kVideo, 5, 7));
}

void FormatWithLibrary(benchmark::State& state) {
    for (auto _ : state) {
        wchar_t text[128];
        // Standard swprintf needs %ls for wide text, where FormatText is given %s.
        const int length = std::swprintf(text, std::size(text), L"cmd=%d&vid=%ls&time=%02d:%02d", 123, kVideo, 5, 7);
        benchmark::DoNotOptimize(std::wstring(text, static_cast<size_t>(length)));
    }
}

const Goal kFormat("format-text", FormatCommand, FormatWithLibrary, 1);

}  // namespace
