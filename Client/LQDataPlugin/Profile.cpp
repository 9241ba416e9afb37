// The player has the plug-in look again which variant is wanted, before it chooses its layout.
#include "Client/Answers.h"
#include "Windows/Standin.h"

namespace {

void UpdateProfile() {
    Standin::Record(L"UpdateProfileUseHighQualityPlayer");
}

const bool registered =
    (Standin::RegisterModule(L"LQDataPlugin.dll",
                             {{"UpdateProfileUseHighQualityPlayer", reinterpret_cast<void*>(&UpdateProfile)}}, {}),
     true);

}  // namespace
