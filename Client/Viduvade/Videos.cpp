/*
 * Keeps the known videos in one locked catalogue and finds the one that a launch text means.
 * AddVideo fills the catalogue and FindVideos copies records out of it, so callers work on their
 * own copies without the lock. FindLaunchedVideo reads the ids from the text and, for a video the
 * catalogue lacks, still returns a record made of those ids. PublishVideo turns a record into the
 * current video of both player stacks, which expect slightly different values.
 */
#include "Client/Viduvade/Videos.h"

#include "Client/ZelvanBase/ZelvanBase.h"

using Standin::VideoRecord;

namespace {

struct Catalog {
    std::mutex lock;
    std::vector<VideoRecord> videos;
};

// Created at the first call, so that videos can be added even while other files' statics are still
// being initialized.
Catalog& TheCatalog() {
    static Catalog catalog;
    return catalog;
}

// The record `unknown` carries the id to look for and is also the answer when nothing matches.
// Among several matches the one added first wins.
VideoRecord FindVideo(std::wstring VideoRecord::* id, const VideoRecord& unknown) {
    const auto found = Standin::FindVideos([&](const VideoRecord& video) { return video.*id == unknown.*id; });
    return found.empty() ? unknown : found.front();
}

}  // namespace

void Standin::AddVideo(VideoRecord video) {
    const std::lock_guard guard(TheCatalog().lock);
    std::vector<VideoRecord>& videos = TheCatalog().videos;
    // Only a record with all three ids equal is replaced, and it keeps its place, on which
    // FindVideo's choice of the first match depends.
    const auto same = std::ranges::find_if(videos, [&](const VideoRecord& known) {
        return known.vid == video.vid && known.cid == video.cid && known.pid == video.pid;
    });
    (same == videos.end() ? videos.emplace_back() : *same) = std::move(video);
}

// The predicate runs under the lock, which is not recursive, so it must not call AddVideo or
// FindVideos itself.
std::vector<VideoRecord> Standin::FindVideos(const std::function<bool(const VideoRecord&)>& wanted) {
    const std::lock_guard guard(TheCatalog().lock);
    std::vector<VideoRecord> found;
    std::ranges::copy_if(TheCatalog().videos, std::back_inserter(found), wanted);
    return found;
}

std::wstring ReadLaunchValue(const std::wstring& text, std::initializer_list<const wchar_t*> keys) {
    CString value;
    for (const wchar_t* key : keys)
        if (base::GetKeyValue(text.c_str(), key, value, L'&') && !value.IsEmpty()) break;
    return value.Str();
}

VideoRecord FindLocalVideo(const std::wstring& path) {
    // The catalogue holds a file under its path as vid. The path serves only for this search: both
    // ids are cleared afterwards, and the title is the file name even for a known video.
    VideoRecord video = FindVideo(&VideoRecord::vid, {.vid = path});
    video.title = base::GetFileNameByPath(path.c_str()).Str();
    video.vid = video.cid = L"";
    return video;
}

LaunchedVideo FindLaunchedVideo(const std::wstring& text) {
    const std::wstring pid = ReadLaunchValue(text, {L"pid="}), vid = ReadLaunchValue(text, {L"vid=", L"videoid="}),
                       cid = ReadLaunchValue(text, {L"cid=", L"kloopid="}),
                       file = ReadLaunchValue(text, {L"localvideo=", L"localfile=", L"file="});
    // The order decides when a text names several things: a file goes before a pid, a pid before a
    // vid, and the cid comes last.
    if (!file.empty()) {
        // Decodes only when the text says so, because a plain path may itself contain percent
        // signs.
        const bool encoded = ReadLaunchValue(text, {L"pathencoded="}) == L"1";
        return {PLAYTYPE_LOCAL, FindLocalVideo(encoded ? base::UrlDecode(file.c_str()).Str() : file)};
    }
    if (!pid.empty()) {
        VideoRecord live = FindVideo(&VideoRecord::pid, {.vid = vid, .cid = cid, .pid = pid, .title = pid});
        // A live has no length, whatever the catalogue says; SelectStarGroup relies on this to
        // refuse star groups.
        live.duration = 0;
        return {PLAYTYPE_LIVE, std::move(live)};
    }
    // With a cid alone, "abc" finds the first video of that cid, or else makes up the vid and
    // title "abc1".
    if (vid.empty()) return {PLAYTYPE_VOD, FindVideo(&VideoRecord::cid, {.vid = cid + L"1", .cid = cid, .title = cid + L"1"})};
    // A known video keeps its own cid; the one from the text serves only an unknown video.
    return {PLAYTYPE_VOD, FindVideo(&VideoRecord::vid, {.vid = vid, .cid = cid, .title = vid})};
}

std::wstring GetPictureTitle(const std::wstring& title, const std::wstring& camera) {
    return camera.empty() ? title : title + L" " + camera;
}

void PublishVideo(const VideoRecord& video, PlayType type, const std::wstring& definition) {
    // The record's info is the base, and the fields set below override it. The kind is filled in
    // only if the info leaves it unset.
    CurrentVideo current = video.info;
    current.cid = video.cid;
    current.vid = video.vid;
    current.pid = video.pid;
    current.sid = video.sid;
    current.chid = video.chid;
    current.title = video.title;
    current.duration = video.duration;
    current.playType = type;
    current.playingState = video.running;
    if (!current.kind) current.kind = type;
    for (const std::wstring& name : video.definitions) {
        // Ids count from 1 in list order, since the size is read before the entry is added.
        current.definitions.push_back({.name = name,
                                       .id = static_cast<int>(current.definitions.size()) + 1,
                                       .vip = std::ranges::count(video.vipDefinitions, name) > 0,
                                       .current = name == definition,
                                       .superResolutionStatus = std::ranges::count(video.enhancedDefinitions, name) > 0,
                                       .streamId = video.sid});
    }
    // This has to come before the changes below, which suit only the kit.
    SetCurrentVideo(PlayerStack::Old, current);

    // The kit has its own number for files, and neither numbers nor enhances definitions.
    if (type == PLAYTYPE_LOCAL) current.playType = PLAYTYPE_KIT_LOCAL;
    for (VideoDefinition& each : current.definitions) each.id = each.superResolutionStatus = 0;
    SetCurrentVideo(PlayerStack::Kit, std::move(current));
}
