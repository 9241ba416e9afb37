// Requests of the client's data plug-in, which makes and ends them itself.
#pragma once

#include "Src/InternalInclude/Helpers/Siblings.h"

#include <memory>

// Null without the plug-in. It answers the callback that it is given, but not after its end.
template <class Request>
std::shared_ptr<Request> CreatePluginRequest() {
    auto* const create = FindExport<Request*()>(L"LQDataPlugin.dll", Request::CreateExport);
    auto* const destroy = FindExport<void(Request*)>(L"LQDataPlugin.dll", Request::DestroyExport);
    Request* const request = create && destroy ? create() : nullptr;
    if (!request) return nullptr;
    return {request, [destroy](Request* ended) {
                ended->SetCallback(nullptr);
                destroy(ended);
            }};
}
