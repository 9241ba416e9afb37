#include "Src/Include/Services/PlaySpeeds.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/MediaControl.h"

#include <span>

namespace {

struct SpeedCommand {
    int percent;
    CommandId command;
};
constexpr SpeedCommand kPlaySpeeds[] = {
    {50, CommandId::Speed050},  {75, CommandId::Speed075},  {100, CommandId::Speed100}, {125, CommandId::Speed125},
    {150, CommandId::Speed150}, {175, CommandId::Speed175}, {200, CommandId::Speed200}, {225, CommandId::Speed225},
    {250, CommandId::Speed250}, {300, CommandId::Speed300},
};
constexpr SpeedCommand kLongPressSpeeds[] = {
    {125, CommandId::LongPress125}, {150, CommandId::LongPress150}, {200, CommandId::LongPress200},
    {225, CommandId::LongPress225}, {300, CommandId::LongPress300},
};

std::optional<CommandId> FindCommand(std::span<const SpeedCommand> speeds, int percent) {
    for (const SpeedCommand& speed : speeds)
        if (speed.percent == percent) return speed.command;
    return std::nullopt;
}

}  // namespace

bool AreHighestSpeedsOffered() {
    return business::GetCacheEnableD2D() && GetConfigInt(L"Player", L"enabledxva_3", 1) &&
           business::GetRemoteConfigBoolean(L"pc_player_enable_speed_rates_250_300", true);
}

int SpeedPercentOf(double rate) {
    constexpr double kBeyondAllRates = 1e6;
    return rate > 0 && rate < kBeyondAllRates ? static_cast<int>(static_cast<float>(rate) * 100) : 0;
}

std::optional<CommandId> PlaySpeedCommandId(int percent) {
    return FindCommand(kPlaySpeeds, percent);
}

std::optional<CommandId> LongPressSpeedCommandId(int percent) {
    return FindCommand(kLongPressSpeeds, percent);
}

CString FormatSpeedText(int percent) {
    if (percent == 100) return L"倍速";
    return FormatText(L"{}X", std::max(percent, 0) % 1000 / 100.0);
}
