/*
 * Shows the picture behind an address in a child control, or a default file when it cannot be had.
 * SetUrl starts the download, whose end may come before SetUrl returns; OnPicDownloadFinished then
 * picks the file and passes it to ShowFile. ShowFile notes the file even without a child, so the
 * setters may be used before Create.
 */
#include "Src/Include/Downloads/UrlImageStatic.h"

#include "Src/Controls/Images/ImageStatic.h"

CYWUrlImageStatic::~CYWUrlImageStatic() {
    // The handler captures this, and the child is reference counted, so others may keep it longer.
    if (m_child) m_child->RemoveDecodeFinishedHandler(this);
}

HRESULT CYWUrlImageStatic::Create(IYWElement* parent, IQKData* attributes) {
    Element::Create(parent, attributes);
    if (m_child) return S_OK;
    m_child = new CZVImageStatic;
    m_child->Create(this, nullptr);
    m_child->SetMouseTransparent(TRUE);
    m_child->SetResizeMethod(ResizeMethod::Best);
    m_child->SetDecodeToElementSize(TRUE);
    m_child->SetCropMode(CropMode::Contain);
    m_child->AddDecodeFinishedHandler(this, [this](IZVImageStatic&, bool hasPicture) {
        if (!hasPicture) ShowFile(m_defaultImage);  // what the server sent was no picture
    });
    // Repeats for the new child what was set before it existed.
    SetSizeMode(m_sizeMode);
    ShowFile(m_shownFile);
    return S_OK;
}

HRESULT CYWUrlImageStatic::SetUrl(const wchar_t* address) {
    m_url = address ? address : L"";
    m_download.Download(CString(m_url));
    return S_OK;
}

HRESULT CYWUrlImageStatic::SetDefaultImage(const wchar_t* file) {
    m_defaultImage = file ? file : L"";
    SetSizeMode(m_sizeMode);
    ShowFile(m_defaultImage);
    return S_OK;
}

// With 0 the child is anchored to this element; with any other value both take their size from the
// picture.
HRESULT CYWUrlImageStatic::SetSizeMode(LONG mode) {
    m_sizeMode = mode;
    const bool followsPicture = mode != 0;
    SetAutoWidth(followsPicture);
    SetAutoHeight(followsPicture);
    if (!m_child) return S_OK;
    m_child->SetAutoWidth(followsPicture);
    m_child->SetAutoHeight(followsPicture);
    if (followsPicture)
        m_child->Load();  // without a size it would never be painted
    else
        m_child->SetAnchor(AnchorName(Anchor::All));
    return S_OK;
}

void CYWUrlImageStatic::OnPicDownloadFinished(CPicDownloadMgr*) {
    // An empty address starts no download, so an older one may still be running.
    if (m_url.empty()) return;
    if (m_download.GetLocalPicPath().IsEmpty()) return ShowFile(m_defaultImage);
    m_imagePath = m_download.GetLocalPicPath().Str();
    ShowFile(m_imagePath);
}

void CYWUrlImageStatic::ShowFile(const std::wstring& file) {
    m_shownFile = file;
    if (m_child) m_child->SetUrl(file.c_str());
}
