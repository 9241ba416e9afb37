#include "Client/Larder/Bucket.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"

namespace {

struct BucketInfo final : IUnknownImpl<IBucketInfo> {
    HRESULT GetBucketId(int* id) override { return GiveValue(Standin::GetAnswer(L"GetBucketId", 0), id); }
};

const bool registered =
    (Standin::RegisterModule(IBucketInfo::Library, {}, {{IBucketInfo::ClassId, GiveSharedObject<BucketInfo>}}), true);

}  // namespace
