// The analytics kit.
#pragma once

#include "Client/Answers.h"

namespace PharosClient {

// Its id of this device.
inline std::string GetA3() {
    return ToUtf8(Standin::GetAnswer<std::wstring>(L"GetA3", L""));
}

}  // namespace PharosClient
