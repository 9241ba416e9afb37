// The video-detail library, which asks the player to open the detail page of a video.
#pragma once

#include "Client/Answers.h"

namespace dossier {

struct DetailRequest {
    CString text;  // launch text of the play
    CString cid, vid;
    CString detail;                // for the new detail page
    int number1 = 1, number2 = 0;  // the answers of the next two

    // Of the brief page.
    int GetPageNumber1(const wchar_t* taskKey, const wchar_t* topicId) const {
        Standin::Record(L"GetPageNumber1", {taskKey, topicId});
        return number1;
    }
    int GetPageNumber2(int pageNumber1) const {
        Standin::Record(L"GetPageNumber2", {pageNumber1});
        return number2;
    }
};

struct IEvent {
    virtual void OnOpenDetail(const DetailRequest&) {}
    virtual void OnPlayVideo(const DetailRequest&) {}

protected:
    ~IEvent() = default;
};
void AddEvent(IEvent* listener);
void RemoveEvent(IEvent* listener);

// What the detail page has to say of the video's flow.
struct FlyFlowData {
    CString text1, text2;
    int kind = 0;  // 1 to 4; 0: unknown
    CString text3;
    bool flag = false;
};

struct IFlyFlowListener {
    virtual void OnFlowData(const FlyFlowData& data) = 0;

protected:
    ~IFlyFlowListener() = default;
};

struct IFlyFlowDelegate {
    virtual void AddFlyFlowListener(IFlyFlowListener* listener) = 0;

protected:
    ~IFlyFlowDelegate() = default;
};
// The library adds its listener, which keeps the data as "OnFlowData". Null withdraws the delegate.
void SetFlowDelegate(IFlyFlowDelegate* delegate);

// The new detail page is on; ask anew each time.
inline bool UseNewVideoDetail() {
    return Standin::GetAnswer(L"UseNewVideoDetail", false);
}

// For the media control, when a video is ready: OnOpenDetail for the new detail page, then OnPlayVideo.
void ShowDetail(const DetailRequest& request);

}  // namespace dossier
