// The subtitle lines and poster photos of a video, and the list of the pictures that the user has made of them.
//
// Answers: "DialogueLoadMs" (100); "GetDialogueInfoDetail" and "GetDialoguePosterInfo" (0: that manager is missing).
#pragma once

#include "Client/Fundus/Buffer.h"

#include <boost/any.hpp>

#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

namespace Dialogue {

constexpr const wchar_t* kNoSubtitleText = L"当前截图无字幕";  // of a line that stands for a moment between two subtitles

enum class PictureKind { InMemory, Remote };
using RemotePicture = std::tuple<std::wstring, std::wstring>;  // its address and its local file; both may be unknown yet

struct DialogueItemInfo {
    int number = 0;
    std::wstring id{}, text{};
    uint32_t startTime = 0, endTime = 0;  // milliseconds
    boost::any picture{};                 // by the kind a CComPtr<IQKBuffer> or a RemotePicture; anything else is no picture
    PictureKind pictureKind = PictureKind::InMemory;
};
using Line = std::shared_ptr<DialogueItemInfo>;
using LineList = std::shared_ptr<std::vector<Line>>;

struct DialogueInfoData {
    double subtitleRatio = 0;  // the share of a picture's height that lies above its subtitle
    LineList items{};
    uint32_t currentIndex = 0;
};

struct DialoguePosterPhoto {
    std::wstring url{};
};
struct DialoguePosterPhotoInfo {
    std::shared_ptr<std::vector<std::shared_ptr<DialoguePosterPhoto>>> photos{};
};

}  // namespace Dialogue

// Both managers answer once, later, on the user-interface thread. The record is the receiver's own.
struct IDialogueInfoDetail {
    using Callback = std::function<void(bool ok, const std::shared_ptr<Dialogue::DialogueInfoData>& data)>;
    virtual void Request(const std::wstring& vid, const std::wstring& cid, const std::wstring& captionKey, int positionMs,
                         int progressMs, Callback done) = 0;
    virtual void Retry() = 0;  // the last request, with its callback

protected:
    ~IDialogueInfoDetail() = default;
};
IDialogueInfoDetail* GetDialogueInfoDetail();

struct IDialoguePosterInfo {
    using Callback = std::function<void(bool ok, const std::shared_ptr<Dialogue::DialoguePosterPhotoInfo>& data)>;
    // Callers give 1, the video, 0, 0, 0, 1 and two empty texts.
    virtual void Request(int a, const std::wstring& vid, int b, int c, int d, int e, int count, const std::wstring& cid,
                         const std::wstring& f, const std::wstring& g, Callback done) = 0;

protected:
    ~IDialoguePosterInfo() = default;
};
IDialoguePosterInfo* GetDialoguePosterInfo();

struct IUploadedPictures : virtual IUnknown {
    static constexpr const wchar_t* Library = L"Larder.dll";
    static constexpr IID Iid = "{B5DD16F2-19A0-4C55-A001-7A3E4018CC9C}"_guid;
    static constexpr CLSID ClassId = "{2540B76D-0B77-4FDF-B473-A4DECB83945C}"_guid;
    virtual HRESULT AddUploadedPicture(int type, const wchar_t* url, const wchar_t* cid, const wchar_t* vid,
                                       const wchar_t* columnId, int value) = 0;
};

namespace Standin {
// Asked at each request; without a source, and for null, the request fails.
using DialogueSource = std::function<std::shared_ptr<Dialogue::DialogueInfoData>(const std::wstring& vid, int positionMs)>;
void SetDialogueSource(DialogueSource source);
void SetPosterPhotos(std::vector<std::wstring> urls);  // of every video
}  // namespace Standin
