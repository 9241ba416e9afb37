/*
 * Registers Voxline.dll during static initialization, with one export that records the play state,
 * type and id it is given.
 */
#include "Client/Voxline/Voxline.h"

#include "Client/Answers.h"
#include "Windows/Standin.h"

namespace {

void NotifyPlayState(const char* state, const char* type, const char* id) {
    Standin::Record(L"Voxline_NotifyPlayState", {state, type, id});
}

const bool registered =
    (Standin::RegisterModule(L"Voxline.dll", {{"Voxline_NotifyPlayState", reinterpret_cast<void*>(&NotifyPlayState)}}, {}), true);

}  // namespace
