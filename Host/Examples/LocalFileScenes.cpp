// A folder of the user's own videos.
#include "Client/Corva/Corva.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Host/Examples/Stage.h"
#include "Windows/Standin.h"

namespace {

// Builds a folder of small placeholder files and plays one of them, so that each scene starts from
// the same list. AddFile writes the file, registers its length under the same path, and returns
// that path so the call can stand inside another. PlayFromFolder must run first in a scene, as the
// list, the end panel and the question about clearing all come after it.
CString AddFile(const CString& path, int seconds) {
    base::CreateFileDirectory(path);
    base::WriteFileToString(path, "video");
    Standin::AddVideo({.vid = path.Str(), .duration = seconds});
    return path;
}

// No file dialog shows here: the first one that is opened answers with a file of another folder.
void PlayFromFolder(Stage& stage) {
    // The names try an ampersand, a long title and a sound file, and 3725 seconds is 1:02:05, a
    // length that needs hours.
    constexpr std::pair<const wchar_t*, int> kFiles[] = {
        {L"01 出发.mp4", 95},          {L"02 海边的早晨.mp4", 754},
        {L"03 渔港 & 灯塔.mkv", 1312}, {L"04 夜市，还有一路吃回旅馆的那些小吃.mov", 3725},
        {L"05 回家.mp4", 208},         {L"海浪声.mp3", 5400},
    };
    const CString folder = GetAppDataPath() + L"假期\\";
    for (const auto& [name, seconds] : kFiles) AddFile(folder + name, seconds);
    Standin::AnswerDialog({.path = AddFile(GetAppDataPath() + L"家里\\生日.mp4", 312).Str()});
    // The second file is played, so the list has entries before and after it. Its path is encoded
    // to keep its characters apart from the link's own.
    stage.PlayWithPanel(L"zelvan://playlocal/pathencoded=1&file=" + base::UrlEncode(folder + kFiles[1].first).Str());
}

const AddScenes scenes{
    {"local-playlist", "a file, with the list of its folder",
     [](Stage& stage) {
         PlayFromFolder(stage);
         stage.Hover(L"local_play_list_item");
         stage.WaitFor(L"list_item_btn_delete");
     }},
    {"end-panel", "two ways to go on after a file",
     [](Stage& stage) {
         PlayFromFolder(stage);
         ZV_GetMainMediaCtrl()->ExecuteCommand(CommandId::Stop);
         stage.WaitFor(L"Btn_LocalVideoList");
     }},
    {"local-playlist-clear", "the question whether to clear that list",
     [](Stage& stage) {
         PlayFromFolder(stage);
         stage.OpenModal([&] { stage.Click(L"btn_Clear"); }, [&] { stage.WaitFor(L"static_confirm_content"); });
     }},
};

}  // namespace
