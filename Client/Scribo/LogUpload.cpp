/*
 * Records each upload request with its code as `UploadLog` and answers success, through one shared
 * object registered for the class.
 */
#include "Client/Scribo/LogUpload.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

struct LogUpload final : IUnknownImpl<ILogUpload> {
    HRESULT Upload(int code) override { return Standin::Record(L"UploadLog", {code}), S_OK; }
};

const bool registered =
    (Standin::RegisterModule(ILogUpload::Library, {}, {{ILogUpload::ClassId, GiveSharedObject<LogUpload>}}), true);

}  // namespace
