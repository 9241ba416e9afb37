#include "Src/Include/Services/ModuleState.h"

#include "Client/Mercato/Mercato.h"
#include "Src/InternalInclude/Helpers/StackCheck.h"

namespace {

CComPtr<IOrvionHost> modelHostObject;
int recommendOfEndShowStatus = 0;

}  // namespace

CComPtr<IOrvionHost> GetModelHostObject() {
    return modelHostObject;
}
void SetModelHostObject(IOrvionHost* object) {
    modelHostObject = object;
}

bool HasPlayerEnded() {
    return IsReleasePending() && !business::GetZelvanPlayerDlgHwnd();
}

int GetRecommendOfEndShowStatus() {
    return recommendOfEndShowStatus;
}
void SetRecommendOfEndShowStatus(int status) {
    recommendOfEndShowStatus = status;
}
