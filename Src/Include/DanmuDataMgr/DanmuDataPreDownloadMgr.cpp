/*
 * Downloads the segments ahead of play into files and reads them back on request. Each segment
 * goes from m_waiting to m_requesting and, once its file is written, to m_ready with the hash of
 * its contents. Every finished download frees a slot and starts the next waiting one. Worker
 * callbacks return to the main thread through m_alive, so after Clear the late ones change
 * nothing.
 */
#include "Src/Include/DanmuDataMgr/DanmuDataPreDownloadMgr.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Dispatch.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"

namespace {

CString GetCacheRootDir() {
    return GetAppDataPath() + L"danmu_cache_dir\\";
}

// The vid becomes a folder below the cache root, so separators, dots and empty names are refused.
// The test for c < 128 comes first because isalnum is undefined for most larger values.
bool IsFolderName(const CString& vid) {
    const auto isPlain = [](wchar_t c) { return (c < 128 && std::isalnum(c)) || c == L'_' || c == L'-'; };
    return !vid.IsEmpty() && std::ranges::all_of(vid.Str(), isPlain);
}

// Answers the hash of the file.
std::optional<size_t> WriteCacheFile(const CString& path, int start, const std::string& reply) {
    const std::optional<std::string> document = ConvertDanmuSegment(start, reply);
    if (!document) {
        LogError(L"ParseVodDanmuSegmentData failed");
        return {};
    }
    base::CreateFileDirectory(path);
    if (!base::WriteFileToString(path, *document)) {
        LogError(L"cannot write {}", path);
        return {};
    }
    return std::hash<std::string>()(*document);
}

}  // namespace

void DanmuDataPreDownloadMgr::Reset(const CString& vid, std::function<void()> wiped) {
    Clear();
    m_vid = vid;
    // The guard is made after Clear has renewed the token. A further Reset before the wipe ends
    // therefore drops this callback, and only the latest one runs.
    LQ_WorkThread_Dispatch([root = GetCacheRootDir(), wiped = m_alive.Guard(std::move(wiped))] {
        base::DeleteDirectory(root);
        LQ_MainThread_Dispatch(wiped);
    });
}

void DanmuDataPreDownloadMgr::Clear() {
    // Renewed before the tasks are cancelled, so that a finish already on its way cannot touch the
    // emptied maps.
    m_alive.Renew();
    for (auto& [name, task] : m_requesting) task.Cancel();
    m_requesting.clear();
    m_ready.clear();
    m_waiting.clear();
}

void DanmuDataPreDownloadMgr::Request(const DanmuSegments& segments, int current, bool isFirstPlayOrSeek) {
    if (!business::IsDanmuPreDownloadEnable() || !IsFolderName(m_vid)) return;
    if (business::IsDanmuPreDownloadRequestMoreEnable()) {
        if (isFirstPlayOrSeek) {
            m_grownAt = current;
            m_grownBy = 0;
        } else if (current - m_grownAt - 1 == business::GetDanmuPreDownloadRequestMoreIntervalCount()) {
            // Suppose a seek to segment 10, an interval of 3, a growth count of 2 and a base count
            // of 2. At first it looks up to segment 12. At segment 14, 14 - 10 - 1 is 3, so
            // m_grownBy becomes 1 and it looks up to 17.
            m_grownAt = current;
            m_grownBy += business::GetDanmuPreDownloadRequestMoreCount() - 1;
        }
    }
    const int64_t last = int64_t{current} + m_grownBy + business::GetDanmuPreDownloadSegmentCount();
    for (int i = current + 1; i <= last && i < std::ssize(segments); ++i) {
        const std::string& name = segments[i]->name;
        // A segment that waits, loads or is ready is not queued again. A failed download is none
        // of these, so a later call tries it once more.
        const bool waits = std::ranges::any_of(m_waiting, [&](const auto& waiting) { return waiting->name == name; });
        if (!waits && !m_requesting.contains(name) && !m_ready.contains(name)) m_waiting.push_back(segments[i]);
    }
    StartWaiting();
}

void DanmuDataPreDownloadMgr::StartWaiting() {
    while (!m_waiting.empty() && std::ssize(m_requesting) < business::GetDanmuPreDownloadParallelTaskCount()) {
        // Download gets a reference to the object in the queue, so the entry is removed only
        // afterwards.
        Download(*m_waiting.front());
        m_waiting.pop_front();
    }
}

void DanmuDataPreDownloadMgr::Download(const DanmuSegmentInfo& segment) {
    const auto finish = m_alive.Guard([this, name = segment.name](std::optional<size_t> hash) {
        // Erased after a failure too, or the slot would stay taken.
        m_requesting.erase(name);
        if (hash) {
            LogInfo(L"Write Cache File Success, name={}", name);
            m_ready[name] = *hash;
        }
        StartWaiting();
    });
    m_requesting[segment.name] = DanmuServer::PreDownloadSegment(
        m_vid, segment.name, [finish, path = GetSegmentCacheFilePath(segment), start = segment.start](const std::string* body) {
            // The file is written here, before the dispatch; the main thread receives only the
            // hash, or nothing on failure.
            LQ_MainThread_Dispatch(
                std::bind_front(finish, body && !body->empty() ? WriteCacheFile(path, start, *body) : std::nullopt));
        });
}

void DanmuDataPreDownloadMgr::ReadCacheData(const DanmuSegmentInfo& segment, std::function<void(const std::string&)> deliver) {
    const auto finish =
        m_alive.Guard([this, name = segment.name, deliver = std::move(deliver)](bool whole, const std::string& document) {
            if (whole) return deliver(document);
            LogError(L"the cache file is damaged, name={}", name);
            m_ready.erase(name);
        });
    // at() throws for a segment that is not ready, so IsSegmentReady has to be checked first. The
    // hash is copied, so the worker does not touch the map.
    LQ_WorkThread_Dispatch([finish, path = GetSegmentCacheFilePath(segment), hash = m_ready.at(segment.name)] {
        std::string document;
        const bool whole = base::ReadFileToString(path, document) && std::hash<std::string>()(document) == hash;
        LQ_MainThread_Dispatch(std::bind_front(finish, whole, std::move(document)));
    });
}

CString DanmuDataPreDownloadMgr::GetSegmentCacheFilePath(const DanmuSegmentInfo& segment) const {
    // For a vid of abc and a segment from 30000 to 60000 the path ends in
    // danmu_cache_dir\abc\30000_60000.
    return FormatText(L"%s%s\\%d_%d", GetCacheRootDir(), m_vid, segment.start, segment.end);
}
