/*
 * Checks what the loaded module owes its client: it makes controls for the framework, registers
 * its classes and says when it may be unloaded. FindExport fetches the entry points by name, as a
 * client would. DllCanUnloadNow answers S_FALSE while an object is held and S_OK afterwards, which
 * the last test polls before it goes on without the module.
 */
#include "Client/YW/Automation.h"
#include "Client/YW/Framework.h"
#include "Host/Examples/Stage.h"
#include "Src/Controls/SliderBar.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Tests/Desktop.h"
#include "Tests/LeftBehind.h"
#include "Windows/Process.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

template <class Function>
Function* FindExport(const char* name) {
    return reinterpret_cast<Function*>(GetProcAddress(LoadLibraryW(L"Orvion.dll"), name));
}

TEST(Module, MakesItsControlsForTheFramework) {
    const auto canUnload = FindExport<HRESULT()>("DllCanUnloadNow");
    CComPtr<IQKSliderBar> slider;
    EXPECT_TRUE(Util::YW::CreateObject(IQKSliderBar::ClassId, IQKSliderBar::Iid, slider.Out()));
    ASSERT_NE(slider, nullptr);
    // Whatever interface is asked for, the way back must lead to the same slider, as COM demands
    // of one object.
    for (const IID& iid : {IDispatch::Iid, IProvideClassInfo::Iid, IQKDump::Iid}) {
        CComPtr<IUnknown> same;
        EXPECT_EQ(slider->QueryInterface(iid, same.Out()), S_OK);
        EXPECT_EQ(QueryFor<IQKSliderBar>(same), slider);
    }
    EXPECT_EQ(canUnload(), S_FALSE);
    slider.Release();
    EXPECT_EQ(canUnload(), S_OK);
}

TEST(Module, RegistersItsClasses) {
    constexpr const wchar_t* kKeys[] = {L"CLSID\\{E1E1BAE8-1B71-4500-91CD-8BD0E62C7277}", L"Orvion.OrvionModel\\CurVer",
                                        L"CZVPresentImageStatic.CZVPresentImage\\CurVer"};
    HKEY key{};
    EXPECT_EQ(FindExport<HRESULT()>("DllRegisterServer")(), S_OK);
    for (const wchar_t* name : kKeys) EXPECT_EQ(RegOpenKeyExW(HKEY_CLASSES_ROOT, name, 0, KEY_READ, &key), ERROR_SUCCESS);
    EXPECT_EQ(FindExport<HRESULT()>("DllUnregisterServer")(), S_OK);
    for (const wchar_t* name : kKeys) EXPECT_EQ(RegOpenKeyExW(HKEY_CLASSES_ROOT, name, 0, KEY_READ, &key), ERROR_FILE_NOT_FOUND);
}

using UnloadTest = DesktopTest;

TEST_F(UnloadTest, TheClientLivesOnWhenItUnloadsTheModuleAsSoonAsItMay) {
    for (const wchar_t* highQuality : {L"0", L"1"}) {
        // Held in an optional so that it can be destroyed before the wait.
        std::optional<Stage> stage(Stage::Answers{{L"UseHighQualityPlayer", highQuality}});
        stage->Play(kFirstEpisode);
        stage.reset();
        // Steps one millisecond at a time, at most 10,000 times; reaching that limit means the
        // module never became free.
        uint32_t waited = 0;
        while (DllCanUnloadNow() != S_OK && waited < 10'000) Advance(1), ++waited;
        EXPECT_GT(waited, 0u) << "there is always something under way";
        ASSERT_LT(waited, 10'000u);
        LiveWithoutModule();
    }
}

}  // namespace
