#include "Src/Orvion/PageBar/PageBar.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Client/YW/Layout.h"
#include "Src/Include/Pages/PageApplication.h"

using namespace Util::YW;

namespace {

PXPageInfo DescribePage(BarSide side, bool highQuality) {
    return {.package = highQuality ? L"mini-player-controlbar" : L"mini-player-controlbar-old",
            .type = side == BarSide::Top ? 1 : 2,
            .saysWindowReady = true};
}

}  // namespace

PageBar::PageBar(BarSide side, IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner)
    : PXComponentBase(DescribePage(side, player.GetView().highQuality), player.Require<PageApplication>().GetAppComponent()),
      m_player(player),
      m_popups(popups),
      m_owner(owner) {}

void PageBar::Create() {
    m_frame = BuildLayout(nullptr, {.name = L"PageBarFrame", .fillParent = true});
    if (m_frame) LoadPage(m_frame);
}

void PageBar::ChangeParent(IYWFrame* parent) {
    CComPtr<IYWElement> present;
    if (m_frame) m_frame->GetParent(&present);
    if (!m_frame || present == static_cast<IYWElement*>(parent)) return;
    parent ? parent->AddChild(m_frame, 0) : m_frame->Remove();
    CallJsFunction("changeParent");
}

void PageBar::ShowPageFrame(bool show) {
    if (m_frame) m_frame->SetHidden(!show);
}

void PageBar::registerJavascriptInterface2(JsBridge& bridge) {
    bridge.Add({
        {"show", [this] { m_owner.OnPageShown(true); }},
        {"hide", [this] { m_owner.OnPageShown(false); }},
        {"isHoveringWindow", &m_owner, &IPageBarOwner::IsHoveringWindow},
        {"enabledAutoHide", [] { return true; }},
        {"setExtendWndHeight", [this](int height) { m_owner.OnSetExtendWndHeight(Near(height)); }},
        {"getPlayType", this, &PageBar::GetPlayType},
        {"showInvisibilityGuideWnd",
         [this](const CString& text, int x, int y, int width, int height) {
             if (EnsureInvisibilityGuide()) {
                 m_invisibilityGuide->ShowGuide(text, DPI::ScaleX(Near(x)), DPI::ScaleY(Near(y)), DPI::ScaleX(Near(width)),
                                                DPI::ScaleY(Near(height)));
             }
         }},
        {"hideInvisibilityGuideWnd",
         [this] {
             if (EnsureInvisibilityGuide()) m_invisibilityGuide->HideGuide();
         }},
    });
}

// Held, so that the guide is hidden by the object that shows it.
bool PageBar::EnsureInvisibilityGuide() {
    if (!m_invisibilityGuide) m_invisibilityGuide = CreateSibling<IInvisibilityGuide>();
    return m_invisibilityGuide != nullptr;
}

JsNative PageBar::Runs(const char* name, CommandId command) {
    return {name, [this, command] { m_player.Execute(command); }};
}

CommandState PageBar::Query(CommandId command) const {
    CommandState state;
    if (ICtrl* media = m_player.GetMediaCtrl()) media->QueryCommandState(command, &state);
    return state;
}

PageBar::PagePlayType PageBar::GetPlayType() const {
    LONG type = PLAYTYPE_NONE;
    if (ICtrl* media = m_player.GetMediaCtrl()) media->GetPlayType(&type);
    return type == PLAYTYPE_VOD     ? PAGE_VOD
           : type == PLAYTYPE_LIVE  ? PAGE_LIVE
           : type == PLAYTYPE_LOCAL ? PAGE_LOCAL
                                    : PAGE_NOTHING;
}

LONG PageBar::Near(int64_t number) {
    constexpr int64_t kFar = 1'000'000;
    return static_cast<LONG>(std::clamp(number, -kFar, kFar));
}

RECT PageBar::MakeRect(int left, int top, int64_t right, int64_t bottom) {
    return {Near(left), Near(top), Near(right), Near(bottom)};
}
