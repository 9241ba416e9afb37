// Gets the danmu of the video that plays: its index first, then the segment under the play position, from memory, from the
// cache or from the server. Times are milliseconds.
#pragma once

#include "Src/Include/DanmuDataMgr/DanmuDataPreDownloadMgr.h"
#include "Src/Include/DanmuDataMgr/DanmuRaces.h"

// Called on the user-interface thread.
struct IDanmuDataRequestCallback {
    // The segments and the lead barrage are known.
    virtual void OnRequestIndexFinish() = 0;
    // A document for the renderer; none when the server's reply was of no use.
    virtual void OnRequestSegmentContentFinish(bool success, const std::string& document) = 0;

protected:
    ~IDanmuDataRequestCallback() = default;
};

class CDanmuDataRequest {
public:
    explicit CDanmuDataRequest(IDanmuDataRequestCallback& callback);

    // From now on nothing of the previous video arrives.
    void Request(const CString& vid);
    void RequestSegment(int duration, int position, bool isFirstPlayOrSeek);
    void SendLeadBarrage() const;

private:
    // Both requests of a race have the position of the first as their key.
    struct SegmentWish {
        int position, key;
        bool isFirstPlayOrSeek;
        Horse horse;
    };

    void ResetCacheAndRequestIndex();
    void RequestIndex(Horse horse);
    void OnIndexReply(Horse horse, const std::string* body);
    void ConstructIndex();

    void ServeSegment(const SegmentWish& wish);
    void DownloadSegment(const SegmentWish& wish, const std::shared_ptr<DanmuSegmentInfo>& segment);
    void OnSegmentReply(const SegmentWish& wish, const std::shared_ptr<DanmuSegmentInfo>& segment, bool answered,
                        const std::optional<std::string>& document);

    IDanmuDataRequestCallback& m_callback;
    CString m_vid;
    int m_duration = 0;
    DanmuSegments m_segments;
    std::shared_ptr<const DanmuSegmentInfo> m_lastReceived;
    DanmuLeadBarrageInfo m_lead;
    bool m_mayPreDownload = false;
    DanmuDataPreDownloadMgr m_preDownload;
    DanmuRaces m_indexRaces, m_segmentRaces;
    AliveToken m_video;  // renewed for each
};
