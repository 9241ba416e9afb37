#include "Src/Orvion/Module.h"

#include "Src/Controls/ColorControl.h"
#include "Src/Controls/Images/BlurImageStatic.h"
#include "Src/Controls/Images/EllipseImageStatic.h"
#include "Src/Controls/Images/ImageStatic.h"
#include "Src/Controls/Images/PresentImageStatic.h"
#include "Src/Controls/LiveMediaContainer.h"
#include "Src/Controls/SliderBar.h"
#include "Src/Include/Downloads/UrlImageStatic.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Src/Orvion/OrvionModel.h"
#include "Src/Orvion/OrvionVoiceControl.h"

CAtlDllModule& OrvionModule() {
    // Custom controls come first.
    static CAtlDllModule module(
        {.fileName = L"Orvion.dll",
         .libraryId = "{96D3F8EC-AB38-40EC-8981-60D46CDD1E27}"_guid,
         .applicationId = "{BA5438D6-5F98-4B86-ABBC-F06CCFA653F0}"_guid},
        {
            OrdinaryClass<CQKSliderBar>({.progId = L"CQKSliderBar.CQKSliderBar.1", .name = L"CQKSliderBar Object"}),
            OrdinaryClass<CYWUrlImageStatic>(
                {.progId = L"CYWUrlImageStatic.CYWUrlImageStatic.1", .name = L"CYWUrlImageStatic Object"}),
            OrdinaryClass<CYWColorControl>({.progId = L"CYWColorControl.CYWColorControl.1", .name = L"CYWColorControl Object"}),
            OrdinaryClass<CZVImageStatic>({.progId = L"CZVImageStatic.CZVImageStatic.1", .name = L"CZVImageStatic Object"}),
            OrdinaryClass<CZVPresentImageStatic>(
                {.progId = L"CZVPresentImageStatic.CZVPresentImage.1", .name = L"CZVPresentImageStatic Object"}),
            OrdinaryClass<CZVEllipseImageStatic>(
                {.progId = L"CZVEllipseImageStatic.CZVEllipseImage.1", .name = L"CZVEllipseImageStatic Object"}),
            OrdinaryClass<CZVBlurImageStatic>(
                {.progId = L"CZVBlurImageStatic.CZVBlurImageStatic.1", .name = L"CZVBlurImageStatic Object"}),
            OrdinaryClass<CQKZVPYWContainer>(
                {.progId = L"CQKZVPYWContainer.CQKZVPYWContainer.1", .name = L"CQKZVPYWContainer Object"}),
            SingletonClass<COrvionModel>({.progId = L"Orvion.OrvionModel.1",
                                          .name = L"OrvionModel Class",
                                          .className = L"Orvion Class",
                                          .typeLibrary = L"{}",
                                          .threadingModel = L"Apartment"}),
            SingletonClass<COrvionVoiceControl>(),
        });
    return module;
}

extern "C" {

HRESULT DllGetClassObject(REFCLSID clsid, REFIID iid, void** out) {
    return OrvionModule().DllGetClassObject(clsid, iid, out);
}

HRESULT DllCanUnloadNow() {
    if (IsModuleHeld() || OrvionModule().DllCanUnloadNow() != S_OK) return S_FALSE;
    WithdrawForUnload();
    return S_OK;
}

HRESULT DllRegisterServer() {
    return OrvionModule().DllRegisterServer();
}

HRESULT DllUnregisterServer() {
    return OrvionModule().DllUnregisterServer();
}

}  // extern "C"
