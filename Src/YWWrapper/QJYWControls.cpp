#include "Src/YWWrapper/QJYWControls.h"

#include "Client/YW/Framework.h"
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"

class CQJYWButton::Listener final : public IUnknownImpl<IYWMessageListener, IYWEventListener> {
public:
    explicit Listener(std::function<void()> handler) : onClick(std::move(handler)) {}

    HRESULT OnMessage(IYWElement*, tagBaseArg* message, BOOL* handled, LONG*, LRESULT*, LONG) override {
        if (message->id == YWM_KEYDOWN && (message->arg[0] == VK_SPACE || message->arg[0] == VK_RETURN)) *handled = TRUE;
        return S_OK;
    }
    HRESULT PreMessage(IYWElement*, tagBaseArg*, BOOL*, LONG*, LRESULT*, LONG) override { return S_OK; }

    HRESULT OnEvent(LONG event, IUnknown* source, IQKData* data) override {
        if (event == YWE_TOGGLE) {
            int newFace = 0;
            data->GetInt(L"nFace", &newFace);
            QueryFor<IYWButton>(source)->SetCheck(!newFace);
        }
        // A copy, because the handler may end the button's window.
        if (const auto handler = onClick) handler();
        return S_OK;
    }

    std::function<void()> onClick;
};

CQJYWButton::CQJYWButton() = default;

CQJYWButton::~CQJYWButton() {
    if (m_element) m_element->Remove();
    Release();
}

bool CQJYWButton::Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick) {
    Release();
    if (!CQJYWElement::Attach(parent, name)) return false;
    m_listener = MakeCounted<Listener>(std::move(onClick));
    m_element->AddMessageListener(m_listener);
    m_element->AddEventListener(YWE_TOGGLE, m_listener);
    m_element->AddEventListener(YWE_CLICK, m_listener);
    return true;
}

void CQJYWButton::Release() {
    if (!m_element) return;
    m_element->RemoveMessageListener(m_listener);
    m_element->RemoveEventListener(YWE_TOGGLE, m_listener);
    m_element->RemoveEventListener(YWE_CLICK, m_listener);
    m_listener->onClick = nullptr;
    m_listener.Release();
    m_element.Release();
}

bool CQJYWButton::GetCheck() const {
    BOOL checked = FALSE;
    if (m_element) m_element->GetCheck(&checked);
    return checked;
}

void CQJYWButton::SetTextColors(const FaceColors& colors) {
    if (!m_element) return;
    m_element->SetNormalTextColor(colors.normal);
    m_element->SetHoverTextColor(colors.hover);
    m_element->SetPressedTextColor(colors.pressed);
}

void CQJYWButton::SetImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetNormalImage(MakeImage(images.normal));
    m_element->SetHoverImage(MakeImage(images.hover));
    m_element->SetPressedImage(MakeImage(images.pressed));
}

void CQJYWButton::SetCheckedImages(const FaceImages& images) {
    if (!m_element) return;
    m_element->SetCheckedNormalImage(MakeImage(images.normal));
    m_element->SetCheckedHoverImage(MakeImage(images.hover));
    m_element->SetCheckedPressedImage(MakeImage(images.pressed));
}

CString CQJYWStatic::GetText() const {
    CComBSTR text;
    if (m_element) m_element->GetText(&text);
    return text;
}

void CQJYWStatic::SetFontSize(double points) {
    if (!m_element) return;
    const auto font = Util::YW::Make<IYWFont>();
    font->SetPointSize(points);
    m_element->SetFont(font);
}
