#include "Client/Larder/Dialogue.h"

#include "Client/Answers.h"
#include "Client/SharedObject.h"
#include "Windows/Messages.h"

using namespace Dialogue;

namespace {

void AnswerLater(std::function<void()> answer) {
    SetTimer(nullptr, 0, Standin::GetAnswer(L"DialogueLoadMs", 100u), [answer = std::move(answer)](UINT_PTR timer) {
        KillTimer(nullptr, timer);
        answer();
    });
}

class InfoDetail final : public IDialogueInfoDetail {
public:
    void Request(const std::wstring& vid, const std::wstring& cid, const std::wstring& captionKey, int positionMs, int progressMs,
                 Callback done) override {
        Standin::Record(L"RequestDialogueInfo", {vid, cid, captionKey, positionMs, progressMs});
        m_ask = [=, this] {
            const auto data = source ? source(vid, positionMs) : nullptr;
            AnswerLater([=] { done(!!data, data); });
            return data && data->items && !data->items->empty();
        };
        Retry();
    }
    void Retry() override {
        if (m_ask && m_ask()) m_ask = nullptr;  // without lines another try is worth it
    }

    Standin::DialogueSource source;

private:
    std::function<bool()> m_ask;  // answers whether there are lines
};

class PosterInfo final : public IDialoguePosterInfo {
public:
    void Request(int a, const std::wstring& vid, int b, int c, int d, int e, int count, const std::wstring& cid,
                 const std::wstring& f, const std::wstring& g, Callback done) override {
        Standin::Record(L"RequestDialoguePosters", {a, vid, b, c, d, e, count, cid, f, g});
        const auto photos = std::make_shared<std::vector<std::shared_ptr<DialoguePosterPhoto>>>();
        for (const std::wstring& url : urls)
            if (std::ssize(*photos) < count) photos->push_back(std::make_shared<DialoguePosterPhoto>(url));
        AnswerLater([=] { done(true, std::make_shared<DialoguePosterPhotoInfo>(photos)); });
    }

    std::vector<std::wstring> urls;
};

class UploadedPictures final : public IUnknownImpl<IUploadedPictures> {
public:
    HRESULT AddUploadedPicture(int type, const wchar_t* url, const wchar_t* cid, const wchar_t* vid, const wchar_t* columnId,
                               int value) override {
        return Standin::Keep(L"AddUploadedPicture", {type, url, cid, vid, columnId, value});
    }
};

InfoDetail infoDetail;
PosterInfo posterInfo;
const bool registered =
    (Standin::RegisterModule(IUploadedPictures::Library, {}, {{IUploadedPictures::ClassId, GiveSharedObject<UploadedPictures>}}),
     true);

}  // namespace

IDialogueInfoDetail* GetDialogueInfoDetail() {
    return Standin::GetAnswer(L"GetDialogueInfoDetail", true) ? &infoDetail : nullptr;
}

IDialoguePosterInfo* GetDialoguePosterInfo() {
    return Standin::GetAnswer(L"GetDialoguePosterInfo", true) ? &posterInfo : nullptr;
}

void Standin::SetDialogueSource(DialogueSource source) {
    infoDetail.source = std::move(source);
}

void Standin::SetPosterPhotos(std::vector<std::wstring> urls) {
    posterInfo.urls = std::move(urls);
}
