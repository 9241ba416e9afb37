// The editor makes two kinds of picture: a jigsaw of stacked screenshots, and a poster with the lines written over one
// picture. Both go the same way from there on; this is all that differs.
#pragma once

#include "Client/Skia/SaveBitmap.h"
#include "Src/Include/PlayStat/ClickReports.h"

namespace Dialogue {

enum class Mode { Jigsaw, Poster };

struct Edition {
    const wchar_t* title;
    const wchar_t* reportModule;
    const wchar_t* tabReport;
    const wchar_t* limitTip;

    // The share bar.
    const wchar_t* barName;
    const wchar_t* frameSuffix;
    const wchar_t* buttonSuffix;
    const wchar_t* generateText;
    const wchar_t* loginTip;
    const wchar_t* shareDescription;

    // The upload.
    const wchar_t* uploadKey;
    int pictureType;

    // The files. Their readers go by content: the poster's are PNG data, the codes bitmaps.
    PictureFormat format;
    const wchar_t* pictureFile;
    const wchar_t* sharePictureFile;
    const wchar_t* qrCodeFile;

    // The banner below the share picture.
    const wchar_t* bannerFile;
    int widthBesideInvitation;
    size_t mostInvitationLines;

    void ReportClick(const wchar_t* element) const {
        ReportClickExposure(L"player", L"dialogue_photo", reportModule, element, kClickEvent, L"dialogue_photo");
    }
};

inline constexpr Edition kJigsaw{
    .title = L"台词拼图",
    .reportModule = L"台词拼图tab",
    .tabReport = L"点击台词拼图tab",
    .limitTip = L"最多可选20条字幕",
    .barName = L"frm_Dialogue_jigsaw_share",
    .frameSuffix = L"",
    .buttonSuffix = L"",
    .generateText = L"生成拼图",
    .loginTip = L"登录后可生成专属拼图～",
    .shareDescription = L"快来看看我用Zelvan客户端制作的台词拼图吧",
    .uploadKey = L"URL_DIALOGUEPIC_SERVER",
    .pictureType = 1,
    .format = PictureFormat::Jpeg,
    .pictureFile = L"DialogueSharedPhoto.jpg",
    .sharePictureFile = L"DialogueSharedWithQRPhoto.jpg",
    .qrCodeFile = L"QR_share.png",
    .bannerFile = L"SysData\\img\\jigsaw_share_bg.png",
    .widthBesideInvitation = 124,
    .mostInvitationLines = 2,
};

inline constexpr Edition kPoster{
    .title = L"台词海报",
    .reportModule = L"台词海报tab",
    .tabReport = L"点击台词海报tab",
    .limitTip = L"最多可选6条字幕",
    .barName = L"frm_Dialogue_poster_share",
    .frameSuffix = L"Poster",
    .buttonSuffix = L"_Poster",
    .generateText = L"生成海报",
    .loginTip = L"登录后可生成专属海报～",
    .shareDescription = L"快来看看我用Zelvan客户端制作的台词海报吧",
    .uploadKey = L"URL_DIALOGUEPIC_SERVER_POSTER",
    .pictureType = 0,
    .format = PictureFormat::Png,
    .pictureFile = L"DialoguePosterSharedPhoto.jpg",
    .sharePictureFile = L"DialoguePosterSharedWithQRPhoto.jpg",
    .qrCodeFile = L"QR_Poster_share.png",
    .bannerFile = L"SysData\\img\\poster_share_bg.png",
    .widthBesideInvitation = 134,
    .mostInvitationLines = 1,
};

constexpr const Edition& GetEdition(Mode mode) {
    return mode == Mode::Jigsaw ? kJigsaw : kPoster;
}

}  // namespace Dialogue
