// Pages offer games and drive the client's download manager through one handler.
#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanDownload/Games.h"
#include "Src/Include/ScriptBridge/Handlers.h"
#include "Src/Include/Services/UrlText.h"

namespace webinterface {
namespace {

// The manager runs games of the first type in stages, and the others in one piece.
constexpr int kStagedGame = 2, kPlainGame = 3;
constexpr unsigned kStatePaused = 1, kStateInstalled = 7;

enum class DownloadState { None, Waiting, Working, Paused, Stopped };
enum class InstallState { None, Installed, Working };

bool IsOneOf(unsigned code, std::initializer_list<unsigned> codes) {
    return std::ranges::count(codes, code) > 0;
}

DownloadState DownloadStateOf(const GameTask& task) {
    if (task.working) return DownloadState::Working;
    if (task.notDownloaded) return DownloadState::None;
    if (task.info.gameType == kPlainGame && task.active) return DownloadState::Working;
    if (task.info.gameType == kStagedGame && IsOneOf(task.stateCode, {4, 7, 8, 9})) return DownloadState::Working;
    if (task.stateCode == kStatePaused) return DownloadState::Paused;
    return IsOneOf(task.stateCode, {0, 4, 5, 10, 11, 12, 13, 14}) ? DownloadState::Stopped : DownloadState::Waiting;
}

InstallState InstallStateOf(const GameTask& task) {
    if (task.working) return InstallState::Working;
    if (task.info.gameType == kPlainGame && task.installed) return InstallState::Installed;
    return task.info.gameType == kStagedGame && task.stateCode == kStateInstalled ? InstallState::Installed : InstallState::None;
}

double ProgressOf(const GameTask& task) {
    if (task.info.gameType == kPlainGame)
        return task.total > 0 ? static_cast<double>(task.done) / static_cast<double>(task.total) : 0;
    if (task.info.gameType != kStagedGame) return 0;
    const uint64_t span = task.upperPercent > task.lowerPercent ? task.upperPercent - task.lowerPercent : 0;
    return static_cast<double>(task.lowerPercent + (task.total > 0 ? span * task.done / task.total : 0)) / 100;
}

bool IsEnabled(const GameTask& task) {
    if (task.info.gameType != kStagedGame) return true;
    return task.stateCode != kStateInstalled && !(task.stateCode == 3 && IsOneOf(task.detailCode, {2028, 2029, 2030}));
}

ReplyData DescribeTask(std::optional<GameTask> known) {
    const GameTask task = std::move(known).value_or(GameTask{.notDownloaded = true});
    ReplyData reply;
    reply["downloadState"] = static_cast<int>(DownloadStateOf(task));
    reply["installState"] = static_cast<int>(InstallStateOf(task));
    reply["downloadProgress"] = ProgressOf(task);
    reply["errorCode"] = ToJson(task.errorCode);
    reply["errorMsg"] = ToJson(task.errorMessage);
    reply["gamePic"] = ToJson(task.info.pictureUrl);
    reply["gameName"] = ToJson(task.info.gameName);
    reply["enable"] = IsEnabled(task) ? 1 : 0;
    return reply;
}

ReplyData DescribeTasks(const std::vector<GameTask>& tasks) {
    ReplyData reply;
    Json::Value& list = reply["allstatus"];  // stays null without a task
    for (const GameTask& task : tasks) list.append(DescribeTask(task))["gameId"] = ToJson(task.info.gameId);
    return reply;
}

GameDownloadInfo ReadGame(const Json::Value& parameter, int gameType, int gameSource) {
    const auto text = [&](const char* name) { return ReadText(parameter, name); };
    return {
        .gameId = text("gameId"),
        .downloadUrl = text("url"),
        .fileType = L"exe",
        .gameName = text("gameName"),
        .pictureUrl = text("gamePic"),
        .md5 = text("md5"),
        .exists = {text("ExistRootkey"), text("ExistSubKey"), text("ExistKeyName")},
        .open = {text("OpenRootkey"), text("OpenSubKey"), text("OpenKeyName")},
        .openAppendPath = text("OpenAppendPath"),
        .packageName = text("gamePackageName"),
        .gameType = gameType != 0 ? gameType : kPlainGame,
        .gameSource = gameSource,
        .ext1 = text("Ext1"),
        .ext2 = text("Ext2"),
        .ext3 = text("Ext3"),
    };
}

// The store edition may not bring other programs while it is being certified.
bool MayBringGames() {
    return !IsPortingAppPack() || !CheckCertification();
}

void Download(IDownloadManager* manager, const GameDownloadInfo& game) {
    const auto& [existRoot, existKey, existName] = game.exists;
    const auto& [openRoot, openKey, openName] = game.open;
    LogInfo(
        L"uGameType=%ld, uGameSrc=%ld, strGameId=%s, strMd5=%s, strGamePicUrl=%s, strGameName=%s, strGameDownloadUrl=%s, "
        L"strExistRootKey=%s, strExistSubKey=%s, strExistKeyName=%s, strOpenRootKey=%s, strOpenSubKey=%s, strOpenKeyName=%s, "
        L"strOpenAppendPath=%s, strGamePackageName=%s, strExt1=%s",
        game.gameType, game.gameSource, game.gameId, game.md5, game.pictureUrl, game.gameName, game.downloadUrl, existRoot,
        existKey, existName, openRoot, openKey, openName, game.openAppendPath, game.packageName, game.ext1);
    if (!manager || !manager->GetTask(game.gameId))
        OpenZelvan(L"zelvan://GameDownloadList/gamename=" + AsOneValue(game.gameName));
    if (manager && MayBringGames()) manager->AddGame(game);
}

void Refresh(IDownloadManager* manager, const GameDownloadInfo& game) {
    if (!manager) return;
    manager->UpdateGame(game);
    const CString errorCode = manager->GetTask(game.gameId).value_or(GameTask()).errorCode;
    LogInfo(L"strErrorCode=%s", errorCode);
    if (errorCode.Find(L"-19904") >= 0) manager->Resume(game.gameId);
}

ReplyData Operate(const Json::Value& parameter) {
    const CString operation = ReadText(parameter, "oper").MakeLower();
    const int gameType = parameter["gametype"].asInt();
    const auto manager = CreateSibling<IDownloadManager>();
    if (operation == L"allstatus") return DescribeTasks(manager ? manager->GetTasks() : std::vector<GameTask>());

    const CString gameId = ReadText(parameter, "gameId");
    if (operation == L"status") return DescribeTask(manager ? manager->GetTask(gameId) : std::nullopt);
    if (operation == L"download") Download(manager, ReadGame(parameter, gameType, parameter["gamesrc"].asInt()));
    if (operation == L"refresh") Refresh(manager, ReadGame(parameter, gameType, 0));
    if (!manager) return {};
    if (operation == L"resume") manager->Resume(gameId);
    if (operation == L"pause") manager->Pause(gameId);
    if (operation == L"cancel") manager->Cancel(gameId, parameter["removeTask"].asInt());
    if (operation == L"open" && MayBringGames()) manager->OpenGame(gameId);
    if (operation == L"install" && MayBringGames()) manager->Install(gameId);
    return {};
}

}  // namespace

CComBSTR OperateGame(const wchar_t* text) {
    return JsonToBSTR(Operate(ReadParameter(text)));
}

}  // namespace webinterface
