/*
 * Covers the reading and escaping of launch texts, the later delivery of application addresses,
 * and the events that listeners of login, network and hub receive. The tests play the outside
 * world through Standin, and addresses arrive only when messages are pumped. Listener writes three
 * event sources into one string, so a single comparison checks both content and order.
 */
#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Client/Keyway/Control.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Windows/Standin.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// The text "unchanged" marks the cases without a match, where the result must be false and the
// output left alone. A key counts only at the start of a part, so "logout=" is not found in
// "silentlogout=1", and case matters. An empty value is still a match.
TEST(ClientTest, FindsKeysOfLaunchTexts) {
    const struct {
        const wchar_t *text, *key, *value;
    } cases[] = {
        {L"vid=a&x=1", L"vid=", L"a"},
        {L"zelvan://sso/tvid=7&vid=a b", L"vid=", L"a b"},
        {L"silentlogout=1", L"logout=", L"unchanged"},
        {L"x_vid=1&VID=2", L"vid=", L"unchanged"},
        {L"a/vid=1", L"/vid=", L"1"},
        {L"vid=", L"vid=", L""},
        {L"", L"vid=", L"unchanged"},
    };
    for (const auto& [text, key, value] : cases) {
        CString found = L"unchanged";
        EXPECT_EQ(base::GetKeyValue(text, key, found, L'&'), value != std::wstring_view(L"unchanged"));
        EXPECT_EQ(found, value) << ToUtf8(text);
    }
    // Escapes that are malformed, cut short or stand for a null character stay as text, and a plus
    // sign is not turned into a space.
    EXPECT_EQ(base::UrlDecode(L"%E7%89%87+%zz%4%00"), L"片+%zz%4%00");
    EXPECT_EQ(base::UrlEncode(L"片 a/b?c=~d"), L"%E7%89%87%20a%2Fb%3Fc%3D~d");
    EXPECT_EQ(base::UrlDecode(base::UrlEncode(L"D:\\片 1%.mp4")), L"D:\\片 1%.mp4");
}

TEST(ClientTest, ApplicationAddressesGoBackToThePlayerLater) {
    std::vector<std::wstring> played, opened;
    Standin::HandleApplicationUrls({.playVideo = [&](const std::wstring& url) { played.push_back(url); },
                                    .openSso = [&](const std::wstring& url) { opened.push_back(url); }});
    OpenZelvan(L"zelvan://sso/vid=a");
    OpenZelvan(L"zelvanex://openVipPaymask/vippaymaskurl=x");
    OpenZelvan(L"zelvan://sso/login=1");
    EXPECT_TRUE(played.empty());
    Standin::PumpMessages();
    EXPECT_THAT(played, ElementsAre(L"zelvan://sso/vid=a"));
    EXPECT_THAT(opened, ElementsAre(L"zelvanex://openVipPaymask/vippaymaskurl=x"));
    // The login address is recorded like the others although neither handler received it.
    EXPECT_EQ(Standin::TakeRecords(L"OpenZelvan").size(), 3u);
}

struct Listener : CZelvanAppLoginEvent, CZelvanCommandEvent, IUnknownImpl<IObserver> {
    void OnLoginApp(ULONG status) override { log += FormatText(L"login{} ", status); }
    void OnNetConnectionChanged(bool connected) override { log += connected ? L"online " : L"offline "; }
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL) override {
        log += FormatText(L"{}={} ", name, value);
        return S_OK;
    }
    std::wstring log;
};

TEST(ClientTest, TellsItsListenersWhatChanged) {
    Listener listener;
    listener.CZelvanAppLoginEvent::DispEventAdvise(CreateSibling<ILogin>());
    listener.CZelvanCommandEvent::Advise(GetCommuInst());
    const auto hub = CreateSibling<INotificationHub>();
    hub->AddObserver(L"SetInfo_stag", &listener);

    Standin::LogIn({.vuid = L"u"});
    Standin::LogOut();
    Standin::SetOnline(false);
    // Repeats the state that already holds, so the log has "offline" once.
    Standin::SetOnline(false);
    Standin::SetOnline(true);
    business::SetCommonInfo(L"stag", L"live");
    // The listener lives on the stack and must leave the hub before the test returns; the star
    // covers all names it was added under.
    hub->RemoveObserver(L"*", &listener);
    EXPECT_EQ(listener.log, L"login3 login0 offline online SetInfo_stag=live ");
    EXPECT_EQ(business::GetCommonInfo(L"stag"), L"live");
}

}  // namespace
