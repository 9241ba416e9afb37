/*
 * Works out which share of the video's height the danmu must leave free at top and bottom, and
 * sends it as JSON. Hub topics deliver the title bar's offset and the black borders; either one,
 * or a change of the danmu settings, leads to Send. Nothing goes out until the borders have come
 * in a usable form.
 */
#include "Src/Orvion/Danmu/DanmuDisplayArea.h"

#include "Client/Mercato/Danmu.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Json.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuSettingHelper.h"

namespace {

enum PictureMode { kCovers = 2, kStretched = 3, kFourToThree = 5, kSixteenToNine = 6 };

SIZE GetVideoSize() {
    SIZE size{};
    if (const auto frame = business::GetZelvanMainContainerIYWFrame()) frame->GetSize(&size);
    return size;
}

// What is no number counts as 0.
std::vector<int> ReadNumbers(const CString& text) {
    std::vector<int> numbers;
    // "1920_1080_3" gives 1920, 1080 and 3. Even an empty text yields one number, so Send's test
    // for three rejects it.
    for (int start = 0, end = 0; end >= 0; start = end + 1) {
        end = text.Find(L'_', start);
        const CString part = end < 0 ? text.Mid(start) : text.Mid(start, end - start);
        numbers.push_back(base::IsNumber(part) ? TextToInt(part) : 0);
    }
    return numbers;
}

// Width and height are the picture's and must not be 0. In a 1600 x 1200 video a 1920 x 1080
// picture is 1600 * 1080 / 1920 = 900 high by default, but 1200 with kCovers or kStretched.
int64_t GetShownHeight(SIZE video, int width, int height, int mode) {
    const auto atRatio = [&](int64_t across, int64_t down) { return video.cx * down / across; };
    switch (mode) {
        case kStretched: return video.cy;
        case kCovers: return std::max<int64_t>(atRatio(width, height), video.cy);
        case kFourToThree: return std::min<int64_t>(atRatio(4, 3), video.cy);
        case kSixteenToNine: return std::min<int64_t>(atRatio(16, 9), video.cy);
        default: return std::min<int64_t>(atRatio(width, height), video.cy);
    }
}

}  // namespace

DanmuDisplayArea::DanmuDisplayArea(bool highQuality) : m_highQuality(highQuality) {
    m_hub.On(L"SetInfo_UpdateDanmuTop", [this](const CString& offset) { SetTopOffset(TextToInt(offset)); });
    m_hub.On(L"SetInfo_DanmukuProperty", [this] { Send(); });
    m_hub.On(L"BlackBorderAreaChange", [this](const CString& borders) {
        m_blackBorders = borders;
        SetTopOffset(m_topOffset);  // the video may have another height now
    });
}

void DanmuDisplayArea::SetTopOffset(int offset) {
    m_topOffset = offset;
    // Without a height there is no ratio to set; the offset is kept for the next change of the
    // borders.
    if (const LONG height = GetVideoSize().cy; height > 0)
        DanmuSettingHelper::SetLineTopMargin(static_cast<float>(offset) / static_cast<float>(height));
    Send();
}

void DanmuDisplayArea::Send() const {
    const std::vector<int> numbers = ReadNumbers(m_blackBorders);
    const SIZE video = GetVideoSize();
    if (numbers.size() != 3 || numbers[0] == 0 || numbers[1] == 0 || video.cy <= 0) return;

    Json::Value area;
    area["type"] = 0;
    if (m_highQuality || !business::IsNewDanmuEnable()) {
        // The height of one black bar: (1200 - 900) / 2 = 150. With a top offset of 60, top_ratio
        // is 210 / 1200 = 0.175 and bottom_ratio 150 / 1200 = 0.125.
        const int64_t margin = (video.cy - GetShownHeight(video, numbers[0], numbers[1], numbers[2])) / 2;
        const DanmuSettingData& settings = DanmuSettingHelper::Data();
        // The added 1 keeps a chosen area of 0 apart from type 0, which stands while automatic
        // adaptation is on.
        if (settings.disableAutoAdapt) area["type"] = Json::Int64{settings.adaptArea} + 1;
        area["top_ratio"] = static_cast<float>(static_cast<double>(m_topOffset + margin) / video.cy);
        area["bottom_ratio"] = static_cast<float>(static_cast<double>(margin) / video.cy);
    }
    business::SendAdaptiveDisplayAreaConfig(WriteIndentedJson(area));
}
