// Makes a control's picture on a worker. Only the latest request counts, and none outlives the decoder.
//
// The result reaches the control on the user-interface thread, so painting shares nothing with the worker and never waits.
#pragma once

#include "Src/Controls/OffscreenDrawing.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Windows/Com.h"

// Prepared on the user-interface thread and called on a worker, with the size of the picture's place or 0, 0 for its own;
// answers no bitmap when there is no picture.
using PictureLoader = std::function<LoadedPicture(SIZE place)>;
PictureLoader MakeFileLoader(const std::wstring& path);  // also for the client's own "platformres:" pictures
PictureLoader MakeImageLoader(IUnknown* image);          // for what an image object or a buffer holds now

class PictureDecoder {
public:
    using Request = std::weak_ptr<void>;  // expires when nobody waits for the picture any more

    // `make(request)` runs on a worker, and `take` gets its result.
    template <class Make, class Take>
    void Start(Make make, Take take) {
        Cancel();
        zv_async::PostWorkerTask([request = m_latest.Watch(), make = std::move(make), take = m_latest.Guard(std::move(take))] {
            if (request.expired()) return;
            zv_async::PostTask([result = make(request), take = take]() mutable { take(std::move(result)); });
        });
    }

    void Cancel() { m_latest.Renew(); }

private:
    AliveToken m_latest;
};
