// The video that plays or was played last, as its player describes it.
#pragma once

#include "Windows/Text.h"

#include <memory>
#include <vector>

struct VideoDefinition {
    CString name{};  // "fhd", "uhd" and the like
    int id = 0;
    bool vip = false, current = false;
    int superResolutionStatus = 0;  // 1: its picture can be enhanced
    CString streamId{}, bitrateText{};
};

struct CurrentVideo {
    CString cid{}, vid{}, pid{}, sid{};
    CString title{};
    int playType = 0;  // a PlayType
    int kind = 0;      // finer than the play type
    bool needsPay = false;
    int previewReason = 0;                       // 0: the whole video plays
    std::vector<VideoDefinition> definitions{};  // the best last

    // Times in seconds: the whole, the opening, the closing and the free preview.
    int duration = 0, headDuration = 0, tailDuration = 0, previewDuration = 0;
    bool needsPreview = false, userPaid = false, isZvv = false, isHls = false;
    int typeCode = 0;
    CString infoJson{}, adJson{};

    // The programme that the video belongs to.
    CString columnId{}, detailTitle{}, liveDataKey{};
    int bulletStatus = 0, playingState = 0, kloopPayStatus = 0;
    int endPageState1 = 0, endPageState2 = 0;  // 0 and not 0: the default end page follows a pay mask

    CString chid{};             // the camera of a live
    CString extraId{};          // for the full-screen advertisement
    CString previewPicInfo{};   // JSON about the pictures of the progress tip
    bool needsRefresh = false;  // the web page in the right panel must load again
};

// There are two players, and each has its own description. It stays after a stop; null: nothing was played yet.
enum class PlayerStack { Old, Kit };
void SetCurrentVideo(PlayerStack player, CurrentVideo video);  // for the media control

namespace business {

// Of the player that is in use; ask anew each time.
std::shared_ptr<const CurrentVideo> GetCurrentVideo();
CString ZV_GetIDFromIAllVideoInfo(const wchar_t* kind);  // "cid", "vid", "pid" or "sid"; empty when there is none

}  // namespace business
