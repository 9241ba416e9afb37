#include "Src/Include/Services/PlaySpeeds.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"

bool AreHighestSpeedsOffered() {
    return business::GetCacheEnableD2D() && GetConfigInt(L"Player", L"enabledxva_3", 1) &&
           business::GetRemoteConfigBoolean(L"pc_player_enable_speed_rates_250_300", true);
}
