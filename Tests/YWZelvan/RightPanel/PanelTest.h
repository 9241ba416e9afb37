// A player whose detail pages the test plays by hand.
#pragma once

#include "Client/Mercato/Mercato.h"
#include "Client/Plexa/Control.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using Standin::SetAnswer;
using testing::Not;

class PanelTest : public BarTest {
protected:
    static constexpr const wchar_t* kFirst = L"zelvan://sso/cid=c&vid=v1";
    static constexpr const wchar_t* kSecond = L"zelvan://sso/cid=c&vid=v2";

    // The two players load different script pages, so the text to search for follows the player in
    // use.
    CComPtr<Standin::PlayedPage> Page() {
        return Standin::FindScriptPage(business::UseHighQualityPlayer() ? "video-detail" : "500");
    }
    // Advancing by zero lets the effects of the notice settle while no test time passes, so delays
    // checked later keep their length.
    void Notify(const wchar_t* name, const wchar_t* value = L"") {
        NotifyHub(name, value);
        Advance(0);
    }
    void Execute(CommandId command) {
        m_media->ExecuteCommand(command);
        Advance(0);
    }
    bool IsFullScreen() { return Ask<BOOL>(&IOrvionModel::IsFullScreen); }
};
