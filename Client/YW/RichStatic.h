// Text with links.
#pragma once

#include "Client/YW/Panels.h"

// A horizontal StackPanel whose children are its runs: AppendText and AppendLink add one child
// each, PlaceChildren shares out the width when they do not all fit, and ClearRuns destroys them.
class RichStaticElement final : public StackPanel, public virtual IYWRichStatic {
public:
    RichStaticElement() { SetOrientation(static_cast<int>(Orientation::Horizontal)); }

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT ClearRuns() override;
    HRESULT AppendText(const wchar_t* text, DWORD argb, IYWFont* font) override;
    HRESULT AppendLink(const wchar_t* text, IYWFont* font, DWORD normal, DWORD hover, DWORD pressed,
                       const wchar_t* label) override;

private:
    void PlaceChildren(const RECT& area) override;
    HRESULT Append(Element& run);
};
