/*
 * Shows the thumbnail for a second of the current video in the tip of the seek slider.
 * UpdatePreview first drops its state if the video has changed, then requests the sheet for that
 * second in every format, and shows the finest one that has arrived. Finished downloads run the
 * same display step again, so a coarse picture can give way to a finer one.
 */
#include "Src/Orvion/CtrlBar/ProgressPreview.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Client/Scribo/Log.h"
#include "Windows/Files.h"

#include <algorithm>

namespace {

constexpr SIZE kCell{178, 100};  // the frame leaves out its last two columns
constexpr size_t kMostDecodedSheets = 8;

bool IsJpegFile(const CString& file) {
    // A JPEG starts with FF D8 and ends with FF D9, so a download that was cut short fails as well
    // as an error page.
    const std::string bytes = ReadWholeFile(file);
    return bytes.starts_with("\xFF\xD8") && bytes.ends_with("\xFF\xD9");
}

}  // namespace

CProgressPreview::CProgressPreview(IYWElement* tip)
    : m_sheet(tip, L"img_preview"),
      m_timeShadow(tip, L"frm_seek_time_shadow"),
      m_loading(tip, L"frm_preview_loading"),
      m_failure(tip, L"frm_load_pic_fail") {}

bool CProgressPreview::UpdatePreview(int second, bool retries) {
    FollowVideo();
    if (m_slots.empty()) return false;
    m_second = std::max(second, 0);
    for (SheetSlot& slot : m_slots) RequestSheet(slot, retries);
    ShowPreviewPicture();
    return true;
}

void CProgressPreview::FollowVideo() {
    const auto video = business::GetCurrentVideo();
    const auto vid = video ? std::optional(video->vid) : std::nullopt;
    // Same video, or still none: the sheets are kept.
    if (std::exchange(m_vid, vid) == vid) return;
    m_slots.clear();
    m_files.clear();
    m_decoded.clear();
    if (!video) return;
    if (video->previewPicInfo.IsEmpty()) return LogInfo(L"bstrVid={},获取预览截图信息json字符串为空", video->vid);
    for (const PreviewPicShotInfo& info : GetPreviewPicShotData(video->previewPicInfo)) m_slots.emplace_back(info);
    if (m_slots.empty()) LogError(L"bstrVid={}, the description of the preview pictures names no usable format", video->vid);
}

void CProgressPreview::RequestSheet(SheetSlot& slot, bool retries) {
    const CString url = slot.info.BuildSheetUrl(m_second);
    // A sheet already asked for is not requested again, unless it failed and the caller wants a
    // retry.
    if (std::exchange(slot.url, url) == url && !(slot.failed && retries)) return;
    slot.failed = false;
    // The file is here already; a download still running for the former second is no longer
    // needed.
    if (m_files.contains(url)) return slot.download.Cancel();
    slot.download.Load(nullptr, url, [this, &slot](const CString& file) {
        slot.failed = !IsJpegFile(file);
        if (!slot.failed) m_files.emplace(slot.url, file);
        ShowPreviewPicture();
    });
}

void CProgressPreview::ShowPreviewPicture() {
    // Slots run from coarse to fine, so the search from the back meets the finest first.
    const auto finest =
        std::find_if(m_slots.rbegin(), m_slots.rend(), [this](const SheetSlot& slot) { return m_files.contains(slot.url); });
    // One failed format is no failure yet: while another is still loading, the loading sign stays.
    const bool hasPicture = finest != m_slots.rend(), failed = !hasPicture && std::ranges::all_of(m_slots, &SheetSlot::failed);
    if (hasPicture) CutPreviewCell(finest->info, m_files[finest->url]);
    m_sheet.SetHidden(!hasPicture);
    m_timeShadow.SetHidden(!hasPicture);
    m_loading.SetHidden(hasPicture || failed);
    m_failure.SetHidden(!failed);
}

void CProgressPreview::CutPreviewCell(const PreviewPicShotInfo& info, const CString& file) {
    // The list runs from the latest used sheet to the oldest, and its front is the one on show.
    // Moving within the same sheet therefore decodes nothing and only shifts the position; a ninth
    // sheet pushes out the oldest.
    if (const auto known = std::ranges::find(m_decoded, file, &DecodedSheet::file);
        m_decoded.empty() || known != m_decoded.begin()) {
        if (known == m_decoded.end())
            m_decoded.push_front({file, MakeImage(file)});
        else
            m_decoded.splice(m_decoded.begin(), m_decoded, known);
        if (m_decoded.size() > kMostDecodedSheets) m_decoded.pop_back();
        if (m_sheet.Get()) m_sheet.Get()->SetBackground(m_decoded.front().image);
    }
    const POINT cell = info.FindCell(m_second);
    m_sheet.SetSize(info.columns * kCell.cx, info.rows * kCell.cy);
    // The whole sheet moves behind the frame: column 3, row 2 puts it at -534, -200.
    m_sheet.SetPosition(-cell.x * kCell.cx, -cell.y * kCell.cy);
}
