#include "Client/Larder/PictureData.h"

#include "Client/Corva/Corva.h"
#include "Client/LQ/Http.h"
#include "Client/Scribo/Log.h"
#include "Client/SharedObject.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Files.h"
#include "Windows/Graphics.h"

#include <fstream>

namespace {

CString GetPictureFile(const CString& url) {
    return GetAppDataPath() + L"Pictures\\" + CString(FromUtf8(XJ_GetStrHashMd5(ToUtf8(url.Str()))));
}

// A small file can hold a picture that costs hundreds of megabytes, whatever it is shown for.
bool IsShowable(const std::string& bytes) {
    constexpr int64_t kMostPixels = 10'000'000;  // a 4K video has eight
    SIZE size;
    if (ReadPictureSize(bytes.data(), bytes.size(), 1, &size) && int64_t{size.cx} * size.cy <= kMostPixels) return true;
    LogWarning(L"a download of {} bytes is no picture or far too large, {} x {}", bytes.size(), size.cx, size.cy);
    return false;
}

// Written beside its place first, so that nobody finds half a picture.
bool KeepPicture(const CString& file, const std::string& bytes) {
    base::CreateFileDirectory(file);
    const CString part = file + L".part";
    std::ofstream stream(NativePath(part), std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    stream.close();
    if (stream && MoveFileExW(part, file, MOVEFILE_REPLACE_EXISTING)) return true;
    DeleteFileW(part);
    return false;
}

class PictureData final : public IUnknownImpl<IPictureData> {
public:
    HRESULT FetchPicture(int, const wchar_t* url, IPicDataCallback* callback, int* status, BSTR* path, int, int) override {
        const CString file = GetPictureFile(url);
        *status = 0;
        if (base::CheckFileExist(file)) return GiveText(file, path);
        if (!FindWish(url, false) && !Start(url, file)) return GiveText(L"", path);
        m_wishes.push_back({url, callback});
        *status = kFetching;
        return S_OK;
    }

    HRESULT StopCallbacks(IPicDataCallback* callback) override {
        std::erase_if(m_wishes, [&](const Wish& wish) { return wish.callback == callback; });
        return S_OK;
    }

private:
    struct Wish {
        CString url;
        IPicDataCallback* callback;
        bool answered = false;
    };

    const Wish* FindWish(const CString& url, bool answered) const {
        for (const Wish& wish : m_wishes) {
            if (wish.url == url && wish.answered == answered) return &wish;
        }
        return nullptr;
    }

    // The end always comes later, on the user-interface thread.
    bool Start(const CString& url, const CString& file) {
        if (!base::GetOnLine()) return false;
        const auto keep = [self = CComPtr<PictureData>(this), url, file](const LQ::Response& response) {
            const bool kept = response.error == LQ::Error::None && IsShowable(response.body) && KeepPicture(file, response.body);
            Standin::PostTask([=] { self->Finish(url, kept ? file : CString()); });
        };
        return LQ::StartRequest({.url = ToUtf8(url.Str())}, keep) != nullptr;
    }

    // A callback may stop others, and it may wish for the same picture anew.
    void Finish(const CString& url, const CString& file) {
        for (Wish& wish : m_wishes) wish.answered |= wish.url == url;
        while (const Wish* wish = FindWish(url, true)) {
            IPicDataCallback* const callback = wish->callback;
            m_wishes.erase(m_wishes.begin() + (wish - m_wishes.data()));
            callback->OnGetPicDataFinished(0, url, file, 0);
        }
    }

    std::vector<Wish> m_wishes;
};

const bool registered =
    (Standin::RegisterModule(IPictureData::Library, {}, {{IPictureData::ClassId, GiveSharedObject<PictureData>}}), true);

}  // namespace
