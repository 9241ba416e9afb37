// What else to watch beside a video: its bloopers, a ranking and recommended videos.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace ENDRECOMEND {

struct EndRecomendVideoData {
    std::wstring vid{}, cid{}, title{}, subtitle{};
    std::wstring picUrl{}, picPath{};  // the module writes the two paths when it has fetched the pictures
    std::wstring markPicUrl{}, markPicPath{};
    std::wstring timeText{}, score{};
    int rankingIndex = 0;
    double markScale = 1;
};

enum class EndRecomendColumnType : uint16_t { Blooper, Ranking, Recomend };

struct EndRecomendColumnData {
    EndRecomendColumnType type{};
    std::vector<std::shared_ptr<EndRecomendVideoData>> vecData{};
    std::wstring title{};
};

struct EndRecomendInfoData {
    static constexpr int kValid = 2;
    int status = kValid;
    std::array<std::shared_ptr<EndRecomendColumnData>, 3> columns{};
};

}  // namespace ENDRECOMEND

struct INewEndRecomendDetail {
    using Data = std::shared_ptr<ENDRECOMEND::EndRecomendInfoData>;
    struct Counts {
        int bloopers, ranking, recommended;
    };

    // `done` is called once, later, also when its owner is gone by then.
    virtual void Request(const std::wstring& vid, const std::wstring& cid, Counts counts,
                         std::function<void(bool result, const Data& data)> done) = 0;
    virtual Data FindCached(const std::wstring& vid, const std::wstring& cid) = 0;  // the library's own record, or null
    virtual void Clear() = 0;

protected:
    ~INewEndRecomendDetail() = default;
};
INewEndRecomendDetail* GetNewEndRecomendDetail();  // null while the answer of this name is false

namespace Standin {
// What requests for the videos of that album get, cut to their counts. Those for other albums fail.
void SetEndRecommendations(const std::wstring& cid, ENDRECOMEND::EndRecomendInfoData data);
}  // namespace Standin
