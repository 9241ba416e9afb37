#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialoguePicFrameItem.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditLayout.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Protocols.h"
#include "Windows/Messages.h"

namespace Dialogue {
namespace {

// The picture stands on the tile's lower edge, so a lower tile shows its band.
// clang-format off
constexpr ElementLayout kTile{.anchor = Anchor::TopCenter, .children = {
    {.kind = Kind::ImageStatic, .name = L"tilePicture", .anchor = Anchor::BottomCenter, .hidden = true},
    {.name = L"tileLoading", .fillParent = true, .background = {.color = 0xFF151515}, .hidden = true, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .orientation = Orientation::Horizontal, .children = {
            {.kind = Kind::AnimatedPicture, .anchor = Anchor::Center, .text = DIALOGUE_PICTURE(L"loading.gif")},
            {.kind = Kind::Static, .anchor = Anchor::Center, .margin = {6, 0, 0, 0}, .text = L"正在加载图片", .textColor = kWhite, .font = {9.75}},
        }},
    }},
}};
// clang-format on

std::string GetDeployed(const wchar_t* key) {
    return ToUtf8(GetDeploymentText(key).Str());
}

}  // namespace

CDialoguePicFrameItem::CDialoguePicFrameItem(IYWElement* parent, JigsawPiece piece, SIZE size, double subtitleRatio,
                                             LoadedCallback onLoaded)
    : m_piece(std::move(piece)), m_size(size), m_subtitleRatio(subtitleRatio), m_onLoaded(std::move(onLoaded)) {
    CreateFromLayout(parent, kTile);
    m_picture.Attach(Get(), L"tilePicture");
    m_loadingLayer.Attach(Get(), L"tileLoading");
    ListenToMessage(YWM_CLICK, [this](const tagBaseArg&) {
        if (m_expandable) m_piece.expanded = !m_piece.expanded;
        UpdateLook();
        return false;
    });
    UpdateLook();
}

CDialoguePicFrameItem::~CDialoguePicFrameItem() {
    if (m_capture) m_capture->Cancel();
}

void CDialoguePicFrameItem::LoadPicture() {
    const DialogueItemInfo& line = *m_piece.line;
    if (line.pictureKind == PictureKind::InMemory) {
        const auto* buffer = boost::any_cast<CComPtr<IQKBuffer>>(&line.picture);
        m_picture.SetPictureBuffer(buffer ? buffer->Get() : nullptr);
        m_picture.SetHidden(!buffer);
        return;
    }
    const auto* remote = boost::any_cast<RemotePicture>(&line.picture);
    if (!remote) return EndLoading(false);
    m_loadingLayer.SetHidden(false);
    const auto [url, file] = *remote;
    if (!file.empty())
        ShowFile(url, file);
    else if (!url.empty())
        Download(url);
    else
        RequestSubtitleCapture();
}

void CDialoguePicFrameItem::RequestSubtitleCapture() {
    constexpr uint32_t kWidth = 1024;
    const SubtitleCaptureParams capture{.vid = ToUtf8(business::ZV_GetIDFromIAllVideoInfo(L"vid").Str()),
                                        .startTime = m_piece.line->startTime,
                                        .endTime = m_piece.line->endTime,
                                        .width = kWidth,
                                        .high = m_size.cy * kWidth / m_size.cx};
    const CaptureSender sender{.appver = ToUtf8(XJ_GetProtocolVersion().Str()),
                               .guid = ToUtf8(GetUserGuid().Str()),
                               .signKey = GetDeployed(L"CaptureSignKey")};
    const std::string body = BuildGetImageBody(capture, sender, static_cast<uint32_t>(GetUnixTimeMs() / 1000));

    // The request ends on the library's thread, which only carries the handler over.
    const auto onUrl = m_alive.Guard([this](const std::string& url) { Download(FromUtf8(url)); });
    const auto onEnd = [onUrl](const LQ::Response& response) {
        const std::string url = response.error == LQ::Error::None ? ReadCaptureReply(response.body) : "";
        zv_async::PostTask(std::bind(onUrl, url));
    };
    const LQ::Request request{.url = GetDeployed(L"CaptureUrl"), .body = body, .httpDns = UtilLQ::Network::IsHttpDnsEnabled()};
    if (!sender.signKey.empty()) m_capture = LQ::StartRequest(request, onEnd);
    if (!m_capture) EndLoading(false);
}

// Without an address it fails.
void CDialoguePicFrameItem::Download(const std::wstring& url) {
    m_piece.line->picture = RemotePicture{url, {}};
    m_download.Load(nullptr, url, [this, url](const CString& file) { ShowFile(url, file); });
}

void CDialoguePicFrameItem::ShowFile(const std::wstring& url, const CString& file) {
    m_picture.SetPicture(file);
    const bool isPicture = m_picture.GetNaturalSize() != SIZE{};
    m_piece.line->picture = RemotePicture{url, isPicture ? file.Str() : L""};
    EndLoading(isPicture);
}

void CDialoguePicFrameItem::EndLoading(bool shown) {
    m_loadingLayer.SetHidden(true);
    m_picture.SetHidden(!shown);
    if (const LoadedCallback onLoaded = std::exchange(m_onLoaded, nullptr)) onLoaded(shown);
}

void CDialoguePicFrameItem::SetZoom(double zoom) {
    m_zoom = zoom;
    UpdateLook();
}

void CDialoguePicFrameItem::SetExpandable(bool expandable) {
    m_expandable = expandable;
    UpdateLook();
}

void CDialoguePicFrameItem::UpdateLook() {
    const auto zoomed = [this](LONG length) { return std::max(static_cast<LONG>(length * m_zoom), 1); };  // 0 is no size
    const LONG band = static_cast<LONG>((1 - m_subtitleRatio) * m_size.cy);
    SetSize(zoomed(m_size.cx), zoomed(m_piece.expanded ? m_size.cy : band));
    m_picture.SetSize(zoomed(m_size.cx), zoomed(m_size.cy));
    m_picture.SetTooltip(!m_expandable ? L"" : m_piece.expanded ? L"点击收起" : L"点击展开");
    m_picture.SetCursor(m_expandable ? L"hand" : L"arrow");
}

}  // namespace Dialogue
