// Fetches the segments that play will reach next, and keeps them as files for as long as the video plays.
//
// Only the ordered worker touches the files, so wiping, writing and reading never meet. All else belongs to the user-interface
// thread.
#pragma once

#include "Src/Include/DanmuDataMgr/DanmuProtocol.h"
#include "Src/Include/DanmuDataMgr/DanmuServer.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

#include <deque>
#include <map>

class DanmuDataPreDownloadMgr {
public:
    ~DanmuDataPreDownloadMgr() { Clear(); }

    // Forgets everything and deletes the cache; then it serves this video.
    void Reset(const CString& vid, std::function<void()> wiped);

    // Looks ahead of the segment at `current`. The longer a play goes on without a seek, the further it looks.
    void Request(const DanmuSegments& segments, int current, bool isFirstPlayOrSeek);

    bool IsSegmentReady(const DanmuSegmentInfo& segment) const { return m_ready.contains(segment.name); }
    // Delivers the document later. When the file is no longer as it was written, the segment stops being ready instead.
    void ReadCacheData(const DanmuSegmentInfo& segment, std::function<void(const std::string& document)> deliver);

private:
    void Clear();
    void StartWaiting();
    void Download(const DanmuSegmentInfo& segment);
    CString GetSegmentCacheFilePath(const DanmuSegmentInfo& segment) const;

    CString m_vid;
    std::deque<std::shared_ptr<const DanmuSegmentInfo>> m_waiting;
    std::map<std::string, DanmuServer::Task> m_requesting;  // by name
    std::map<std::string, size_t> m_ready;                  // the hash of each file
    int m_grownAt = 0, m_grownBy = 0;                       // in segments
    AliveToken m_alive;
};
