// The player's own service that finds out how long a file plays. Any thread.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <map>
#include <optional>

namespace ZVPlayer {

using MediaParams = std::map<GUID, LONG>;
using MediaInfoCallback = std::function<void(std::optional<int64_t> milliseconds)>;  // none: the file cannot be read

class GlobalService {
public:
    // Fails for a missing file. Otherwise `done` is called later, on another thread.
    HRESULT BeginGetMediaInfo(const wchar_t* path, const MediaParams& params, MediaInfoCallback done, LONG value = 0);
};

}  // namespace ZVPlayer

ZVPlayer::GlobalService* GetPlayerSdkService();  // null while the answer of this name is false

namespace Standin {

// Every other file is as long as the player plays it.
enum class MediaInfoTrouble { None, Fails, NeverAnswers };
void SetMediaInfoTrouble(const CString& path, MediaInfoTrouble trouble);

}  // namespace Standin
