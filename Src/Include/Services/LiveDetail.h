// What the client's data library knows of a live programme.
#pragma once

#include "Client/Larder/LiveDetail.h"

// Null for an unknown programme, and while the library is missing.
std::shared_ptr<const LiveDetailRecord> QueryLiveDetail(const wchar_t* pid);
