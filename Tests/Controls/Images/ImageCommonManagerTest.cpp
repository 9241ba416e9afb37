/*
 * Checks that the configured answer and later hub notifications both decide whether the paint
 * cache is disabled.
 */
#include "Src/Controls/Images/ImageCommonManager.h"

#include "Client/Answers.h"
#include "Client/Corva/Corva.h"

TEST(ImageCommonManager, ConfigurationAndNotificationsSwitchTheCache) {
    Standin::SetAnswer(L"D2DFix/disblePaintGPUCache", 1);
    const ZVImageCommonManager& manager = ZVImageCommonManager::GetInstance();
    EXPECT_TRUE(manager.IsPaintGPUCacheDisabled());

    const CComPtr<INotificationHub> hub = CreateSibling<INotificationHub>();
    // The value must be a whole number other than zero: a leading space and sign pass, but "1x"
    // counts as zero. The results alternate, so each notification has to change the state.
    struct {
        const wchar_t* value;
        bool disabled;
    } const cases[] = {{L"0", false}, {L" +1", true}, {L"1x", false}, {L"2", true}, {L"", false}};
    for (const auto& [value, disabled] : cases) {
        hub->NotifyObservers(L"OnSetDisblePaintGPUCache", value);
        EXPECT_EQ(manager.IsPaintGPUCacheDisabled(), disabled) << value;
    }
    hub->NotifyObservers(L"SomethingElse", L"1");
    EXPECT_FALSE(manager.IsPaintGPUCacheDisabled());
}
