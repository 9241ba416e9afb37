/*
 * Fetches the index of a video and then hands the renderer the segment for each play position.
 * Request starts over: it cuts off the replies of the previous video, wipes the cache and then
 * asks for the index, whose reply fills m_segments. RequestSegment looks the position up in that
 * list and serves it from memory, from a cache file or from the server, with the state of each
 * segment deciding which. Index and segment requests both run as races, in which a second request
 * may join the first.
 */
#include "Src/Include/DanmuDataMgr/DanmuDataMgr.h"

#include "Client/LQ/Dispatch.h"
#include "Client/Mercato/Danmu.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/Json.h"
#include "Windows/Messages.h"

#include <climits>

namespace {

using State = DanmuSegmentInfo::State;

constexpr int kIndexKey = 0;  // there is only one index at a time
constexpr int kIndexWaitGrowth = 2, kSegmentWaitGrowth = 1;

CString DescribeVid(const CString& vid, int) {
    return L"vid=" + vid;
}

CString DescribePosition(int key) {
    return FormatText(L"key_timepoint={}", key);
}

}  // namespace

// The index race holds a reference to m_vid, so its description names the current video. m_vid is
// declared before the races and therefore outlives them.
CDanmuDataRequest::CDanmuDataRequest(IDanmuDataRequestCallback& callback)
    : m_callback(callback),
      m_indexRaces(L"RequestIndex", std::bind_front(DescribeVid, std::cref(m_vid)), kIndexWaitGrowth),
      m_segmentRaces(L"RequestSegment", DescribePosition, kSegmentWaitGrowth) {}

void CDanmuDataRequest::Request(const CString& vid) {
    // Renewed first, so that callbacks guarded for the previous video no longer run once the
    // members below change.
    m_video.Renew();
    m_indexRaces.Reset();
    m_segmentRaces.Reset();
    m_vid = business::IsNewDanmuEnable() ? vid : CString();
    if (!business::IsNewDanmuEnable()) return LogInfo(L"not new danmu");
    ResetCacheAndRequestIndex();
}

void CDanmuDataRequest::ResetCacheAndRequestIndex() {
    m_mayPreDownload = false;
    m_segments.clear();
    m_lastReceived = nullptr;
    m_lead = {};
    // The index is requested only after the old cache has been deleted, so no segment of the new
    // video can be written before the wipe.
    m_preDownload.Reset(m_vid, m_video.Guard([this] {
        if (m_vid.IsEmpty()) return;  // a local file has no danmu
        RequestIndex(Horse::First);
        m_indexRaces.PlanSecond(kIndexKey, [this](int) { RequestIndex(Horse::Second); });
    }));
}

void CDanmuDataRequest::RequestIndex(Horse horse) {
    const auto onReply = m_video.Guard([this, horse](const std::string* body) { OnIndexReply(horse, body); });
    m_indexRaces.Add(kIndexKey, DanmuServer::RequestIndex(m_vid, horse, onReply));
}

// A null body means that no reply came. Without a usable index the race is lost, and the callback
// given to Lose starts over from the cache wipe. Segments may be cached ahead only if the index is
// old enough: at 10,000 s with a difference of 600, an update time of 9,400 or less qualifies, and
// without an update time the flag stays false.
void CDanmuDataRequest::OnIndexReply(Horse horse, const std::string* body) try {
    if (body) m_segments.clear();
    std::optional<DanmuIndex> index = body ? ParseDanmuIndex(*body) : std::nullopt;
    if (!index) {
        if (body) LogError(L"_ParseVodDanmuData failed, vid={}, is_retry={}", m_vid, horse == Horse::Second);
        return m_indexRaces.Lose(kIndexKey, horse, [this] { ResetCacheAndRequestIndex(); });
    }
    m_indexRaces.Win(kIndexKey, horse);
    m_segments = std::move(index->segments);
    m_lead = std::move(index->lead);
    // Comments that still change would grow stale in the cache.
    if (index->updateTime)
        m_mayPreDownload = *index->updateTime <= GetUnixTimeMs() / 1000 - business::GetDanmuPreDownloadVidUpdateDiffTime();
    m_callback.OnRequestIndexFinish();
} catch (const Json::Exception&) {
    LogError(L"_ParseVodDanmuData exception");  // the server would say the same again
}

// Stands in for the server's index by cutting the duration into equal segments. A lead barrage
// that is already known is kept.
void CDanmuDataRequest::ConstructIndex() {
    LogInfo(L"ConstructVodDanmuData, total_video_time={}", m_duration);
    m_segments = ConstructDanmuSegments(m_duration);
    if (m_lead.content.empty()) m_lead = {.content = "故事精彩纷呈，弹幕注入灵魂"};
    m_mayPreDownload = true;
    m_callback.OnRequestIndexFinish();
}

void CDanmuDataRequest::SendLeadBarrage() const {
    business::SendInstantDanmuData(WriteLeadBarrage(m_lead));
}

void CDanmuDataRequest::RequestSegment(int duration, int position, bool isFirstPlayOrSeek) {
    // After this check, a position without any segment, for instance while the index is still on
    // its way, is passed over silently in ServeSegment.
    if (!business::IsNewDanmuEnable() || m_vid.IsEmpty()) return;
    m_duration = duration;
    if (business::IsDanmuCustomConstructSegmentEnable() && duration > 0 && m_segments.empty()) ConstructIndex();
    ServeSegment({position, position, isFirstPlayOrSeek, Horse::First});
}

void CDanmuDataRequest::ServeSegment(const SegmentWish& wish) {
    const auto found = std::ranges::find_if(m_segments, [&](const auto& segment) { return segment->Contains(wish.position); });
    if (found == m_segments.end()) return;
    const std::shared_ptr<DanmuSegmentInfo> segment = *found;
    // The same segment is not requested twice for play itself, but the second request of a race
    // has to pass, since it runs beside the first.
    if (segment->state == State::Requesting && wish.horse == Horse::First) return;
    if (segment->state == State::Received) {
        // m_lastReceived cannot be null here: only OnSegmentReply sets Received, and it sets both
        // together. The renderer already has the document if play is still inside the segment
        // received last and has not jumped.
        const bool rendererHasIt = m_lastReceived->Contains(wish.position) && !wish.isFirstPlayOrSeek;
        if (!rendererHasIt) m_callback.OnRequestSegmentContentFinish(true, segment->document);
        return;
    }

    if (m_mayPreDownload) m_preDownload.Request(m_segments, static_cast<int>(found - m_segments.begin()), wish.isFirstPlayOrSeek);
    if (!m_preDownload.IsSegmentReady(*segment)) return DownloadSegment(wish, segment);
    m_preDownload.ReadCacheData(*segment, m_video.Guard([this](const std::string& document) {
        m_callback.OnRequestSegmentContentFinish(true, document);
    }));
    // This state passes both checks above, so the next request asks again whether the file is
    // ready. If reading found it damaged, that request downloads the segment instead.
    segment->state = State::FromCache;
    business::ReportDataFromCache({.source = "danmu_pre_download"});
}

void CDanmuDataRequest::DownloadSegment(const SegmentWish& wish, const std::shared_ptr<DanmuSegmentInfo>& segment) {
    segment->state = State::Requesting;
    const auto onReply = m_video.Guard(std::bind_front(&CDanmuDataRequest::OnSegmentReply, this, wish, segment));
    // The reply is converted before the change to the main thread, which gets only the finished
    // document. The first argument keeps apart no reply and a reply that could not be used, as
    // both come without a document.
    const auto convert = [onReply, time = wish.position](const std::string* body) {
        LQ_MainThread_Dispatch(std::bind_front(onReply, body != nullptr, body ? ConvertDanmuSegment(time, *body) : std::nullopt));
    };
    m_segmentRaces.Add(wish.key, DanmuServer::RequestSegment(m_vid, segment->name, wish.horse, convert), segment);
    if (wish.horse == Horse::Second) return;

    // The second request asks for the place that play will have reached by then.
    m_segmentRaces.PlanSecond(wish.key, [this, wish](int waited) {
        // With a first position of 60,000 and 2,000 ms waited, the second request serves 62,000
        // but keeps the key 60,000. The check prevents an overflow near INT_MAX, in which case no
        // second request is made.
        if (wish.position <= INT_MAX - waited)
            ServeSegment({wish.position + waited, wish.key, wish.isFirstPlayOrSeek, Horse::Second});
    });
}

void CDanmuDataRequest::OnSegmentReply(const SegmentWish& wish, const std::shared_ptr<DanmuSegmentInfo>& segment, bool answered,
                                       const std::optional<std::string>& document) {
    if (!document) {
        // The retry goes back to the position of the first request, which is the key, and not to
        // the later one of the second.
        m_segmentRaces.Lose(wish.key, wish.horse, [this, wish] { RequestSegment(m_duration, wish.key, wish.isFirstPlayOrSeek); });
        // Without a reply the callback hears nothing; only a reply that could not be converted is
        // reported to it as a failure.
        if (!answered) return;
        LogError(L"ParseVodDanmuSegmentData failed");
        return m_callback.OnRequestSegmentContentFinish(false, {});
    }
    segment->state = State::Received;
    segment->document = *document;
    m_lastReceived = segment;
    m_segmentRaces.Win(wish.key, wish.horse);
    m_callback.OnRequestSegmentContentFinish(true, *document);
}
