#include "Src/Include/Browser/LoadingFrame.h"

#include "Client/YW/Colors.h"

namespace {

constexpr ARGB kGrey = 0xFF999999;

// clang-format off
constexpr ElementLayout kLayout{.kind = Kind::StackPanel, .name = L"frmLoadingStack", .anchor = Anchor::Center, .children = {
    {.kind = Kind::AnimatedPicture, .name = L"frmLoadingIcon", .anchor = Anchor::Center, .text = L"platformres:Common\\loading.gif"},
    {.kind = Kind::Static, .name = L"frmLoadingText", .margin = {0, 10, 0, 0}, .text = L"正在加载，请稍候", .textColor = kGrey,
     .font = {10}},
    {.kind = Kind::ImageStatic, .name = L"frmErrorImg", .anchor = Anchor::Center, .text = L"platformres:Common\\no_result.svg"},
    {.kind = Kind::Static, .name = L"frmErrorText", .anchor = Anchor::Center, .margin = {5, 10, 0, 0}, .textColor = kGrey,
     .font = {10}},
    {.kind = Kind::StackPanel, .name = L"frmRetryStack", .anchor = Anchor::Center, .orientation = Orientation::Horizontal, .children = {
        {.kind = Kind::Button, .name = L"frmErrorRetryBtn", .margin = {0, 10, 0, 0}, .style = L"WebkitBrowserButtonRetry",
         .text = L"刷新", .cursor = L"hand"},
        {.kind = Kind::Button, .name = L"frmNetRepairBtn", .anchor = Anchor::TopCenter, .margin = {10, 10, 0, 0}, .text = L"网络修复",
         .textColors = {kAccent, kAccent, kAccent}, .font = {9, L"Microsoft YaHei"},
         .images = {L"@reelboxpluginres:ReelboxPanel\\errorPage\\netrepair_normal.svg",
                    L"@reelboxpluginres:ReelboxPanel\\errorPage\\netrepair_hover.svg",
                    L"@reelboxpluginres:ReelboxPanel\\errorPage\\netrepair_click.svg"}, .cursor = L"hand"},
    }},
}};
// clang-format on

}  // namespace

void CLoadingFrame::Create(IYWElement* parent, std::function<void()> onRetry, std::function<void()> onRepair) {
    if (!m_stack.CreateFromLayout(parent, kLayout)) return;
    m_loadingIcon.Attach(m_stack.Get(), L"frmLoadingIcon");
    loadingText.Attach(m_stack.Get(), L"frmLoadingText");
    errorImage.Attach(m_stack.Get(), L"frmErrorImg");
    errorText.Attach(m_stack.Get(), L"frmErrorText");
    m_retry.Attach(m_stack.Get(), L"frmErrorRetryBtn", std::move(onRetry));
    m_repair.Attach(m_stack.Get(), L"frmNetRepairBtn", std::move(onRepair));
    Show(State::Loading);
}

void CLoadingFrame::Show(State state) {
    const bool failed = state == State::Error || state == State::ErrorWithRepair;
    m_loadingIcon.SetHidden(state != State::Loading);
    loadingText.SetHidden(state != State::Loading);
    errorImage.SetHidden(!failed);
    errorText.SetHidden(!failed);
    m_retry.SetHidden(!failed);
    m_repair.SetHidden(state != State::ErrorWithRepair);
    m_stack.SetHidden(state == State::Hidden);
}
