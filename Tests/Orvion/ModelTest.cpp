#include "Client/Corva/Control.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Tests/Orvion/PlayerTest.h"
#include "Windows/Events.h"
#include "Windows/Process.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// Writes down what the model tells the host.
struct Host : EventSink<Host> {
    static constexpr IID EventIid = IOrvionModel::EventIid;
    void OnShowHome(CComVariant closed) { events.push_back(closed.boolVal ? L"closed" : L"home"), value = closed; }
    void OnNotifyObject(IUnknown* object) { events.push_back(L"object"), given = object; }
    static constexpr auto Events() {
        return std::array{On<&Host::OnShowHome>(ORVION_SHOWHOME), On<&Host::OnNotifyObject>(ORVION_NOTIFYOBJECT)};
    }
    std::vector<std::wstring> events;
    CComVariant value;
    CComPtr<IUnknown> given;
};

TEST_F(PlayerTest, PlaysWhatTheHostNames) {
    Play(L"zelvan://sso/vid=a0012");
    EXPECT_TRUE(IsPlaying());
}

}  // namespace
