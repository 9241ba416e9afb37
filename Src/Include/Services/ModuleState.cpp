#include "Src/Include/Services/ModuleState.h"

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

int GetRecommendOfEndShowStatus() {
    return recommendOfEndShowStatus;
}
void SetRecommendOfEndShowStatus(int status) {
    recommendOfEndShowStatus = status;
}
