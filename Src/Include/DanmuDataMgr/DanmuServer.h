// The three requests to the danmu server.
#pragma once

#include "Src/Include/Downloads/UrlRequest.h"
#include "Windows/Text.h"

// A request that is slow gets a second one beside it.
enum class Horse { First, Second };

namespace DanmuServer {

using Task = UtilLQ::Network::LQUrlTaskVisitor;
// The body is null when the request failed. One that cannot even begin fails later, on the user-interface thread.
using Completion = std::function<void(const std::string* body)>;

// Ends on the user-interface thread.
Task RequestIndex(const CString& vid, Horse horse, Completion completion);
// Ends on the request library's thread.
Task RequestSegment(const CString& vid, const std::string& name, Horse horse, Completion completion);
// Ends on the ordered worker.
Task PreDownloadSegment(const CString& vid, const std::string& name, Completion completion);

}  // namespace DanmuServer
