// The popups of both control bars. Each one's maker stands beside its class.
#include "Src/Orvion/CtrlBar/BarPopups.h"

std::unique_ptr<BarPopup> MakeVolumePopup();

// clang-format off
constexpr BarPopupRow kBarPopups[] = {
    {.command = CommandId::Mute, .make = MakeVolumePopup, .button = L"btnVolume", .gap = 30, .standsOnProgress = true,
     .topics = {.open = L"MouseOverBtnMute", .close = L"HideVolumeWindow", .answer = L"UpdateVolumeWindow"}},
};
// clang-format on

std::span<const BarPopupRow> GetBarPopupTable() {
    return kBarPopups;
}
