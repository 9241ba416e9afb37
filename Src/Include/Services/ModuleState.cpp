#include "Src/Include/Services/ModuleState.h"

#include "Client/Mercato/Mercato.h"
#include "Src/InternalInclude/Helpers/StackCheck.h"

namespace {

CComPtr<IUnknown> modelHostObject;
int recommendOfEndShowStatus = 0;

}  // namespace

const CComPtr<IUnknown>& GetModelHostObject() {
    return modelHostObject;
}
void SetModelHostObject(IUnknown* object) {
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
