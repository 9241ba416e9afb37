/*
 * Builds the data that scenes and tests play with: twelve episodes of a series, a live, a user and
 * the server answers. AddToWorld constants in other files only note their functions while the
 * program starts; BuildExampleWorld calls them at its end, when series and live exist. The
 * episodes are made at the first request and stay the same from then on.
 */
#include "Host/Examples/World.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/Pictures.h"

namespace {

std::vector<void (*)()>& Subjects() {
    // A static inside the function is made at its first use, so a constant in another file can
    // register whichever file is initialized first. That order is not fixed across files, so no
    // subject should count on another's having run.
    static std::vector<void (*)()> subjects;
    return subjects;
}

std::vector<Episode> MakeEpisodes() {
    std::vector<Episode> episodes;
    for (const wchar_t* subtitle :
         {L"出发", L"云海", L"溪谷人家", L"风口", L"采药人", L"夜宿山脊", L"冰川", L"牧场", L"古道", L"初雪", L"登顶", L"归途"}) {
        const int index = static_cast<int>(episodes.size());
        const std::wstring vid = FormatText(L"a%04d", 12 + index);
        // Index 0 gives a0012 and 2700 seconds, index 3 gives a0015 and 2520, and index 4 starts
        // again at 2700.
        episodes.push_back({.vid = vid,
                            .title = FormatText(L"%s 第%d集", kSeriesTitle, index + 1),
                            .subtitle = subtitle,
                            .duration = 2700 - index % 4 * 60,
                            .cover = CoverUrl(subtitle),
                            .launchText = FormatText(L"zelvan://sso/cid=%s&vid=%s", kSeriesId, vid)});
    }
    return episodes;
}

}  // namespace

const std::vector<Episode>& GetEpisodes() {
    static const std::vector<Episode> episodes = MakeEpisodes();
    return episodes;
}

void ChooseVideo(const std::wstring& cid, const std::wstring& vid) {
    LONG status = PLAYSTATE_STOPPED;
    CComBSTR playing;
    const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl();
    // Without a media control or a vid the status remains stopped, which leads to opening the
    // video anew.
    if (media && media->GetVid(&playing) == S_OK) media->GetPlayStatus(&status);
    if (status != PLAYSTATE_STOPPED && playing.Text() == vid)
        media->Play();
    else
        OpenZelvan(FormatText(L"zelvan://sso/cid=%s&vid=%s", cid, vid).c_str());
}

void BuildExampleWorld() {
    Standin::Serve("http", [](const LQ::Request&) { return Standin::ServerAnswer{.status = 404}; });
    Standin::LogIn({.vuid = L"1000"});

    for (const Episode& episode : GetEpisodes())
        Standin::AddVideo({.vid = episode.vid, .cid = kSeriesId, .title = episode.title, .duration = episode.duration});

    Standin::AddVideo({.pid = kLiveId, .title = kLiveTitle});
    Standin::SetLiveDetail(kLiveId, {.cornerPicture = BadgeUrl(L"直播"), .cornerRatio = 2});

    for (const auto build : Subjects()) build();
}

AddToWorld::AddToWorld(void (*build)()) {
    Subjects().push_back(build);
}

void AddServerKey(const std::wstring& key, const std::string& address, Standin::Server server) {
    Standin::SetAnswer(L"ServerUrl/" + key, address);
    // The server is registered for the fixed start of the address: board?id=%s is cut to board.
    // Without a server only the answer for the key is set.
    if (server) Standin::Serve(address.substr(0, address.find_first_of("%?")), std::move(server));
}

void AddToWhiteList(const std::wstring& domains) {
    // It adds to the list that is there, so the domains of several subjects add up.
    Standin::SetAnswer(L"UrlWhiteList", Standin::GetAnswer(L"UrlWhiteList", std::wstring()) + L',' + domains);
}
