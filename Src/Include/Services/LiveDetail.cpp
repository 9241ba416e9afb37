#include "Src/Include/Services/LiveDetail.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

std::shared_ptr<const LiveDetailRecord> QueryLiveDetail(const wchar_t* pid) {
    const auto getManager = FindExport<GetDetailInfoMgrExport>(base::GetExeFolder() + L"Larder.dll", "GetDetailInfoMgr");
    const IDetailInfoMgr* const manager = getManager ? getManager() : nullptr;
    return manager ? manager->QueryLiveDetail(pid) : nullptr;
}
