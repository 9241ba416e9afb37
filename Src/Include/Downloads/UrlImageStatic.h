/*
 * Declares an element that shows the picture behind an address. It keeps the address, the default
 * file and the size mode itself, so the getters do not need the child, and the private callback
 * brings in the downloaded file.
 */
#pragma once

#include "Src/Controls/Images/PictureElement.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Downloads/PicDownloadMgr.h"

// Draws nothing itself: a general picture control inside it shows the files.
class CYWUrlImageStatic final : public PictureElement, public virtual IYWUrlImageStatic, private IPicDownloadMgrCallback {
public:
    using IYWUrlImageStatic::ClassId;

    ~CYWUrlImageStatic() override;

    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindControlInterface<IYWUrlImageStatic>(this, iid, out); }
    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT ApplyMetadata(IQKData*) override { return S_OK; }
    HRESULT HandleMessage(IYWElement*, tagBaseArg*, LPARAM, LPARAM, LPARAM) override { return S_OK; }

    HRESULT GetUrl(BSTR* address) override { return Read(m_url, address); }
    HRESULT SetUrl(const wchar_t* address) override;
    HRESULT GetDefaultImage(BSTR* file) override { return Read(m_defaultImage, file); }
    HRESULT SetDefaultImage(const wchar_t* file) override;
    HRESULT GetImagePath(BSTR* file) override { return Read(m_imagePath, file); }
    HRESULT GetSizeMode(LONG* mode) override { return Read(m_sizeMode, mode); }
    HRESULT SetSizeMode(LONG mode) override;

private:
    void OnPicDownloadFinished(CPicDownloadMgr* manager) override;
    void ShowFile(const std::wstring& file);

    // m_imagePath changes only when a download brings a file; a default image does not go into it.
    std::wstring m_url, m_defaultImage, m_imagePath;
    // The file last given to ShowFile, kept so that Create can show it.
    std::wstring m_shownFile;
    LONG m_sizeMode = 0;
    // Its constructor only stores the pointer to this element, whose later members do not exist
    // yet.
    CPicDownloadMgr m_download{this};
    CComPtr<IZVImageStatic> m_child;  // from Create on
};
