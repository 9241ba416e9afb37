/*
 * Carries a composed picture through a chain of steps: save, upload, shorten the link, draw the
 * final picture, keep a copy. Each reply starts the next step, and a failure at any step ends the
 * chain through Fail, which hands the callback an empty result. The members carry the first line's
 * time and both addresses from one step to the next. Replies pass through m_alive, so Cancel cuts
 * off a request that is still under way.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePipeline.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/Dialogue.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Userbox/UserData.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Protocols.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/SharePicture.h"
#include "Windows/Files.h"
#include "Windows/Messages.h"

namespace Dialogue {
namespace {

// Empty when there is no user service or it gives no line; Post then leaves the header out.
std::string GetUserRequestHeader() {
    CComBSTR line;
    if (IUserData* const user = GetSharedSibling<IUserData>()) user->GetRequestHeader(&line);
    return ToUtf8(CString(line).Str());
}

// Kinds 1, 9 and 10 take the title from the detail page, all others from the player. The link and
// the picture both use this title.
CString GetShareTitle() {
    constexpr int kKindsWithDetailTitle[] = {1, 9, 10};
    const bool hasDetailTitle = std::ranges::count(kKindsWithDetailTitle, VideoInfoHelper::GetCurrentVideoKind());
    return hasDetailTitle ? zv::detailpage::GetCurrentTitle() : business::ZV_GetTitle();
}

bool KeepCopy(const CString& file, const CString& savedName) {
    const CString copy = GetSavedPicturePath(savedName);
    // CopyFileW does not create folders, so the folder has to be there first.
    base::CreateFileDirectory(copy);
    // TRUE makes the copy fail when the name is taken, so a picture saved earlier is not
    // overwritten; the share then fails as a whole.
    return CopyFileW(file, copy, TRUE);
}

}  // namespace

void SharePipeline::Start(const Picture& picture, UINT firstLineSeconds) {
    // Comes first, so that a late reply of an earlier run cannot go on with this run's members.
    Cancel();
    m_firstLineSeconds = firstLineSeconds;
    if (picture.pixels.empty() || !SaveWorkingFile(picture, m_edition.format, m_edition.pictureFile)) return Fail();
    // The upload needs the encoded file in the edition's format, not the raw pixels, hence the
    // reading back.
    const std::string file = ReadWholeFile(GetWorkingFilePath(m_edition.pictureFile));
    if (file.empty()) return Fail();
    Post(m_edition.uploadKey, {.headers = {kUploadContentType}, .body = BuildUploadBody(file)}, L"wrong request pic",
         &SharePipeline::ParsePicUrlInfo);
}

// Sends one request and passes the body of a successful reply to onReply. The failure text is kept
// as a bare pointer until the request ends, so it must live that long, as a literal does.
void SharePipeline::Post(const wchar_t* serverKey, LQ::Request request, const wchar_t* failure,
                         void (SharePipeline::*onReply)(const std::string&)) {
    using namespace UtilLQ::Network;
    request.url = ToUtf8(GetLiveServerUrl(serverKey).Str());
    if (const std::string user = GetUserRequestHeader(); !user.empty()) request.headers.insert(request.headers.begin(), user);
    const auto onEnd = m_alive.Guard([=, this](const LQ::Response& response) {
        if (response.error == LQ::Error::None) return (this->*onReply)(response.body);
        LogInfo(failure);
        Fail();
    });
    // A task id of 0 is taken as a request that did not begin, and the failure is reported at
    // once.
    if (BeginRequest(std::move(request), CompletionThread::Main, onEnd).GetTaskId() == 0) Fail();
}

void SharePipeline::ParsePicUrlInfo(const std::string& reply) {
    const std::string address = ReadUploadReply(reply);
    if (address.empty()) return Fail();
    const CString vid = business::ZV_GetIDFromIAllVideoInfo(L"vid");
    // The address is noted as the service gave it; only the link and the result use the completed
    // one. A missing service does not stop the share.
    if (IUploadedPictures* const pictures = GetSharedSibling<IUploadedPictures>())
        pictures->AddUploadedPicture(m_edition.pictureType, FromUtf8(address).c_str(),
                                     business::ZV_GetIDFromIAllVideoInfo(L"cid"), vid, zv::detailpage::GetCurrentColumnId(), 0);

    m_pictureUrl = FromUtf8(CompletePictureUrl(address));
    // The title is encoded, as an "&" in it would otherwise start a new parameter.
    m_longUrl = FormatText(L"{}vid={}&time={}&ptag=pc&title={}&picurl={}", GetLiveServerUrl(L"URL_DIALOGUEPIC_SHARE"), vid,
                           m_firstLineSeconds, base::UrlEncode(GetShareTitle()), m_pictureUrl);
    const CString signKey = GetDeploymentText(L"ShortLinkSignKey");
    // The short-link body is signed with this key, so without it there is no use in asking.
    if (signKey.IsEmpty()) return Fail();
    const auto now = static_cast<uint32_t>(GetUnixTimeMs() / 1000);
    Post(L"URL_MAKE_SHORT",
         {.headers = {"Content-Type: application/x-www-form-urlencoded", "Accept-Language: zh-CN,zh;q=0.8",
                      "Accept-Encoding: gzip,deflate,sdch"},
          .body = BuildShortLinkBody(ToUtf8(m_longUrl.Str()), ToUtf8(signKey.Str()), now)},
         L"wrong request short url", &SharePipeline::ParseShortUrlInfo);
}

void SharePipeline::ParseShortUrlInfo(const std::string& reply) {
    const std::string shortUrl = ReadShortLinkReply(reply);
    // The code must be on disk before DrawSharePicture, which reads it from there.
    if (shortUrl.empty() || !SaveQrCode(m_edition, shortUrl)) return Fail();
    const CString title = GetShareTitle();
    Picture picture = DrawSharePicture(m_edition, title);
    if (picture.pixels.empty()) return Fail();

    // Taken once, so that the name in the result is the name of the copy.
    const CString savedName = TakeSavedName(title, m_firstLineSeconds);
    const bool kept = SaveWorkingFile(picture, m_edition.format, m_edition.sharePictureFile) &&
                      KeepCopy(GetWorkingFilePath(m_edition.sharePictureFile), savedName);
    if (!kept) return Fail();
    // The whole address is encoded once more, including the title that already was, because it
    // becomes a single value inside another address. No member is touched after the callback.
    m_onEnd({base::UrlEncode(m_longUrl + L"&shortUrl=" + CString(FromUtf8(shortUrl))), m_pictureUrl, savedName});
}

}  // namespace Dialogue
