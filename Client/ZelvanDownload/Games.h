// The client's downloads of games. Here it only keeps the list: nothing is fetched, installed or run.
#pragma once

#include "Windows/Text.h"

#include <optional>
#include <vector>

struct GameDownloadInfo {
    // Where the installed game can be found in the registry.
    struct RegistryValue {
        CString rootKey{}, subKey{}, name{};
    };

    CString gameId{}, downloadUrl{}, fileType{}, gameName{}, pictureUrl{}, md5{};
    RegistryValue exists{}, open{};
    CString openAppendPath{}, packageName{};
    int gameType = 0, gameSource = 0;
    CString ext1{}, ext2{}, ext3{};
};

struct GameTask {
    GameDownloadInfo info{};  // its game type is 2 or 3
    unsigned stateCode = 0, detailCode = 0;
    CString errorCode{}, errorMessage{};
    bool working = false;  // downloads or installs
    bool notDownloaded = false;
    uint64_t done = 0, total = 0;
    bool active = false, installed = false;         // type 3
    unsigned lowerPercent = 0, upperPercent = 100;  // type 2: the share of the whole work that `total` stands for
};

struct IDownloadManager : virtual IUnknown {
    static constexpr const wchar_t* Library = L"ZelvanDownload.dll";
    static constexpr IID Iid = "{F53716A7-41CC-4B9F-A222-45925ECA3818}"_guid;
    static constexpr CLSID ClassId = "{5150AF84-BABE-41D1-9747-A6B5EB59F7DA}"_guid;

    virtual std::vector<GameTask> GetTasks() = 0;
    virtual std::optional<GameTask> GetTask(const wchar_t* gameId, int value = 1) = 0;

    virtual HRESULT AddGame(const GameDownloadInfo& info) = 0;
    virtual HRESULT UpdateGame(const GameDownloadInfo& info) = 0;
    virtual HRESULT Pause(const wchar_t* gameId) = 0;
    virtual HRESULT Resume(const wchar_t* gameId) = 0;
    virtual HRESULT Cancel(const wchar_t* gameId, int removeTask, int value = 1) = 0;
    virtual HRESULT Install(const wchar_t* gameId) = 0;
    virtual HRESULT OpenGame(const wchar_t* gameId) = 0;
};

namespace Standin {
void SetGameTask(const GameTask& task);  // replaces the one with the same id
}
