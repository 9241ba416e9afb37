#include "Client/Larder/EndRecommendations.h"

#include "Client/Answers.h"
#include "Client/Replies.h"
#include "Windows/Standin.h"

#include <map>

using namespace ENDRECOMEND;

namespace {

INewEndRecomendDetail::Data Cut(EndRecomendInfoData data, std::array<int, 3> counts) {
    for (size_t i = 0; i < counts.size(); ++i) {
        auto& column = data.columns[i];
        if (!column) continue;
        column = std::make_shared<EndRecomendColumnData>(*column);
        column->vecData.resize(std::min<size_t>(column->vecData.size(), counts[i]));
    }
    return std::make_shared<EndRecomendInfoData>(std::move(data));
}

class NewEndRecomendDetail final : public INewEndRecomendDetail {
public:
    void Request(const std::wstring& vid, const std::wstring& cid, Counts counts,
                 std::function<void(bool, const Data&)> done) override {
        Standin::Record(L"RequestEndRecommendations", {vid, cid, counts.bloopers, counts.ranking, counts.recommended});
        const auto album = albums.find(cid);
        const Data data =
            album == albums.end() ? nullptr : Cut(album->second, {counts.bloopers, counts.ranking, counts.recommended});
        Standin::Reply("RequestEndRecommendations", [this, vid, cid, data, done = std::move(done)](bool succeeds) {
            if (succeeds) m_cache[{vid, cid}] = data;
            done(succeeds && data, succeeds ? data : nullptr);
        });
    }
    Data FindCached(const std::wstring& vid, const std::wstring& cid) override { return m_cache[{vid, cid}]; }
    void Clear() override { m_cache.clear(); }

    std::map<std::wstring, EndRecomendInfoData> albums;

private:
    std::map<std::pair<std::wstring, std::wstring>, Data> m_cache;
};

NewEndRecomendDetail detail;

}  // namespace

INewEndRecomendDetail* GetNewEndRecomendDetail() {
    return Standin::GetAnswer(L"GetNewEndRecomendDetail", true) ? &detail : nullptr;
}

void Standin::SetEndRecommendations(const std::wstring& cid, EndRecomendInfoData data) {
    detail.albums[cid] = std::move(data);
}
