// The loading and failure page that stands in for a WebView2 page. Until it is created, every operation does nothing.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

class CLoadingFrame {
public:
    enum class State { Hidden, Loading, Error, ErrorWithRepair };

    void Create(IYWElement* parent, std::function<void()> onRetry, std::function<void()> onRepair);
    void Show(State state);

    CQJYWStatic loadingText, errorText;
    CQJYWImageStatic errorImage;

private:
    CQJYWFrame m_stack;
    CQJYWImageStatic m_loadingIcon;
    CQJYWButton m_retry, m_repair;
};
