/*
 * Times QrEncoder against the qrencode library on a short address and on a text of 2000
 * characters, with the same fixed version on both sides.
 */
#include "Benchmarks/Goals.h"
#include "Src/Controls/QrEncoder.h"

#include <qrencode.h>

#include <string>

namespace {

const std::string kAddress = "https://v.example.com/x/cover/abc123def4567/a0012bcd3ef.html";
constexpr int kAddressVersion = 4;

const std::string kText = [] {
    std::string text;
    // The factor scatters the line numbers: 0, 919, 838 and so on. The loop stops once 2000
    // characters are reached, and substr cuts the surplus.
    for (int i = 0; text.size() < 2000; ++i) text += "Line " + std::to_string(i * 7919 % 1000) + " of an ordinary text, ";
    return text.substr(0, 2000);
}();
constexpr int kTextVersion = 33;

template <const std::string& text, int version>
void Encode(benchmark::State& state) {
    QrEncoder code;
    for (auto _ : state) {
        if (!code.EncodeData(text, {.version = version, .autoExtend = false})) return state.SkipWithError("does not fit");
        benchmark::DoNotOptimize(code);
    }
}

template <const std::string& text, int version>
void EncodeWithLibrary(benchmark::State& state) {
    for (auto _ : state) {
        QRcode* code = QRcode_encodeString8bit(text.c_str(), version, QR_ECLEVEL_L);
        // The library takes the version as a minimum and may choose a larger one, which would be a
        // different amount of work.
        if (!code || code->version != version) return state.SkipWithError("does not fit");
        QRcode_free(code);
    }
}

const Goal kAddressGoal("qr-address", Encode<kAddress, kAddressVersion>, EncodeWithLibrary<kAddress, kAddressVersion>, 1);
const Goal kTextGoal("qr-text", Encode<kText, kTextVersion>, EncodeWithLibrary<kText, kTextVersion>, 1);

}  // namespace
