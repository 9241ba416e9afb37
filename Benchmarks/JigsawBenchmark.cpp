/*
 * Times composing a jigsaw of 20 screenshots and saving it. ComposeAndSave reads the pieces
 * through their paths and writes the result to a working file. The reference decodes the same
 * JPEGs from memory and encodes one finished jigsaw, the codec work alone. Screenshots prepares
 * both forms before the timed loops, and the goal allows 1.4 times the reference.
 */
#include "Benchmarks/DecodeJpeg.h"
#include "Benchmarks/Goals.h"
#include "Client/Viduvade/TestPicture.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/JigsawPicture.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"
#include "Windows/Files.h"

using namespace Dialogue;

namespace {

constexpr SIZE kTile{512, 288};
constexpr double kSubtitleRatio = 0.85;

// As many as the editor takes, on the disk; the first one is expanded.
struct Screenshots {
    Screenshots() {
        for (int index = 0; index < 20; ++index) {
            const CString path = PrepareWorkingFile(std::to_wstring(index).c_str());
            // Each picture gets its own time, from 0 to 76 seconds. The bytes are kept for the
            // reference, while the pieces know only the path.
            files.push_back(
                EncodeJpeg(Standin::MakeTestPicture({1280, 720}, {.title = L"群山之间", .seconds = index * 4.0}), 85));
            ReplaceWholeFile(path, files.back());
            const DialogueItemInfo line{.picture = RemotePicture{L"", path.Str()}, .pictureKind = PictureKind::Remote};
            pieces.push_back({std::make_shared<DialogueItemInfo>(line), index == 0});
        }
    }
    std::vector<std::string> files;
    std::vector<JigsawPiece> pieces;
};

void ComposeAndSave(benchmark::State& state) {
    const Screenshots screenshots;
    for (auto _ : state)
        if (!SaveWorkingFile(ComposeJigsaw(screenshots.pieces, kTile, kSubtitleRatio), kJigsaw.format, kJigsaw.pictureFile))
            return state.SkipWithError("not saved");
}

void DecodeAndEncodeWithLibraryAlone(benchmark::State& state) {
    const Screenshots screenshots;
    // Composed once outside the loop, so that the reference pays for encoding but not for
    // composing.
    const Picture jigsaw = ComposeJigsaw(screenshots.pieces, kTile, kSubtitleRatio);
    for (auto _ : state) {
        for (const std::string& file : screenshots.files) benchmark::DoNotOptimize(DecodeJpeg(file));
        benchmark::DoNotOptimize(EncodeJpeg(jigsaw, 75));
    }
}

const Goal kCompose("compose-jigsaw", ComposeAndSave, DecodeAndEncodeWithLibraryAlone, 1.4);

}  // namespace
