/*
 * Tests a COM server module through the functions that a DLL exports, with one ordinary class and
 * one singleton. FactoryOf fetches a class factory, the tests create objects with it, and the lock
 * count, DllCanUnloadNow and Shape::alive then show whether anything outlives its last reference.
 * The registration test works on HKEY_CLASSES_ROOT itself and has to unregister at its end.
 */
#include "Windows/ComModule.h"
#include "Windows/Process.h"
#include "Windows/Text.h"

#include <gtest/gtest.h>

namespace {

struct IShape : virtual IUnknown {
    static constexpr IID Iid = "{2C0C2D0E-8D1F-4E0B-9B59-1C7E0A3D4F01}"_guid;
    static constexpr CLSID ClassId = "{2C0C2D0E-8D1F-4E0B-9B59-1C7E0A3D4F02}"_guid;
    virtual int Corners() = 0;
};

struct Shape final : CComObjectRoot, IShape {
    Shape() { ++alive; }
    ~Shape() override { --alive; }
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IShape>(this, iid, out); }
    int Corners() override { return 4; }
    // Shared by all tests, so each has to bring it back to zero. It shows that the destructor has
    // run, which the lock count alone does not.
    static inline int alive = 0;
};

struct SharedShape final : IUnknownImpl<IUnknown> {
    static constexpr CLSID ClassId = "{2C0C2D0E-8D1F-4E0B-9B59-1C7E0A3D4F03}"_guid;
};

class ComModuleTest : public testing::Test {
protected:
    template <class T>
    CComPtr<IClassFactory> FactoryOf() {
        CComPtr<IClassFactory> factory;
        EXPECT_EQ(module.DllGetClassObject(T::ClassId, IClassFactory::Iid, factory.Out()), S_OK);
        return factory;
    }

    // The second guid is the AppID that RegistersItsClasses reads back. The progId must carry its
    // version: Shapes.Shape.1 also yields the key Shapes.Shape.
    CAtlDllModule module{
        {L"Shapes.dll", "{00000000-0000-0000-0000-0000000000AB}"_guid, "{00000000-0000-0000-0000-0000000000CD}"_guid},
        {OrdinaryClass<Shape>({.progId = L"Shapes.Shape.1", .name = L"Shape Object"}), SingletonClass<SharedShape>()}};
};

TEST_F(ComModuleTest, EveryObjectOfAnOrdinaryFactoryLocksTheModule) {
    {
        CComPtr<IShape> first, second;
        EXPECT_EQ(FactoryOf<Shape>()->CreateInstance(nullptr, IShape::Iid, first.Out()), S_OK);
        EXPECT_EQ(FactoryOf<Shape>()->CreateInstance(nullptr, IShape::Iid, second.Out()), S_OK);
        EXPECT_EQ(first->Corners(), 4);
        // The factories were temporaries and are gone by now, so both locks belong to the objects.
        EXPECT_EQ(module.GetLockCount(), 2);
        EXPECT_EQ(module.DllCanUnloadNow(), S_FALSE);
        // Whatever was created for this failed request must not stay behind; the count after the
        // block would show it.
        EXPECT_EQ(FactoryOf<Shape>()->CreateInstance(nullptr, IDispatch::Iid, second.Out()), E_NOINTERFACE);
    }
    EXPECT_EQ(module.DllCanUnloadNow(), S_OK);
    EXPECT_EQ(Shape::alive, 0);

    // Starts as something other than null, to prove that a failure clears it.
    void* none = this;
    EXPECT_EQ(module.DllGetClassObject(IID_NULL, IClassFactory::Iid, &none), CLASS_E_CLASSNOTAVAILABLE);
    EXPECT_EQ(none, nullptr);
    EXPECT_EQ(module.DllGetClassObject(Shape::ClassId, IClassFactory::Iid, nullptr), E_POINTER);
}

TEST_F(ComModuleTest, ASingletonLocksTheModuleWhileSomebodyHoldsIt) {
    CComPtr<IUnknown> first, second;
    EXPECT_EQ(FactoryOf<SharedShape>()->CreateInstance(nullptr, IUnknown::Iid, first.Out()), S_OK);
    EXPECT_EQ(FactoryOf<SharedShape>()->CreateInstance(nullptr, IUnknown::Iid, second.Out()), S_OK);
    // The second request hands out the same object, hence the single lock below.
    EXPECT_EQ(first, second);
    EXPECT_EQ(module.GetLockCount(), 1);
    EXPECT_EQ(FactoryOf<SharedShape>()->CreateInstance(first, IUnknown::Iid, second.Out()), CLASS_E_NOAGGREGATION);
    first.Release();
    second.Release();
    EXPECT_EQ(module.DllCanUnloadNow(), S_OK);
}

TEST_F(ComModuleTest, AnOuterObjectAnswersForTheOneInside) {
    struct Outer final : IUnknownImpl<IDispatchImpl<IDispatch>> {
        HRESULT QueryInterface(REFIID iid, void** out) override {
            return iid == IShape::Iid ? inner->QueryInterface(iid, out) : IUnknownImpl::QueryInterface(iid, out);
        }
        CComPtr<IUnknown> inner;
    };
    {
        const auto outer = MakeCounted<Outer>();
        IUnknown* const whole = static_cast<IDispatch*>(outer);
        // An object inside another must be asked for IUnknown first, because the outer one needs
        // the inner's own IUnknown to hold and query it. Any other interface is refused.
        EXPECT_EQ(FactoryOf<Shape>()->CreateInstance(whole, IShape::Iid, outer->inner.Out()), CLASS_E_NOAGGREGATION);
        EXPECT_EQ(FactoryOf<Shape>()->CreateInstance(whole, IUnknown::Iid, outer->inner.Out()), S_OK);
        const CComPtr<IShape> shape = QueryFor<IShape>(outer);
        ASSERT_NE(shape, nullptr);
        EXPECT_EQ(shape->Corners(), 4);
        // Shape has no IDispatch itself; the question goes from the inner object to the outer one,
        // which has it.
        EXPECT_NE(QueryFor<IDispatch>(shape), nullptr);
    }
    EXPECT_EQ(Shape::alive, 0);
    EXPECT_EQ(module.GetLockCount(), 0);
}

std::wstring ReadKey(const wchar_t* path, const wchar_t* name = nullptr) {
    HKEY key{};
    // A missing key gives this mark, while a key without the value gives an empty text, so the
    // tests can tell them apart.
    if (RegOpenKeyExW(HKEY_CLASSES_ROOT, path, 0, KEY_READ, &key) != ERROR_SUCCESS) return L"(missing)";
    wchar_t text[260] = L"";
    DWORD size = sizeof text;
    RegQueryValueExW(key, name, nullptr, nullptr, reinterpret_cast<BYTE*>(text), &size);
    RegCloseKey(key);
    return text;
}

TEST_F(ComModuleTest, RegistersItsClasses) {
    const std::wstring clsid = L"{2C0C2D0E-8D1F-4E0B-9B59-1C7E0A3D4F02}", key = L"CLSID\\" + clsid;
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(module.DllRegisterServer(), S_OK);
        EXPECT_EQ(ReadKey(L"Shapes.Shape\\CurVer"), L"Shapes.Shape.1");
        EXPECT_EQ(ReadKey(L"Shapes.Shape.1\\CLSID"), clsid);
        EXPECT_EQ(ReadKey(key.c_str()), L"Shape Object");
        EXPECT_EQ(ReadKey(key.c_str(), L"AppID"), L"{00000000-0000-0000-0000-0000000000CD}");
        EXPECT_EQ(ReadKey((key + L"\\InprocServer32").c_str(), L"ThreadingModel"), L"apartment");
        // Made at the end of each round. The second registration has to clear the one from the
        // first, and unregistering has to remove the class key although the last one is still in
        // it.
        const std::wstring stale = key + L"\\OfAnOlderVersion";
        EXPECT_EQ(ReadKey(stale.c_str()), L"(missing)");
        HKEY made{};
        ASSERT_EQ(RegCreateKeyExW(HKEY_CLASSES_ROOT, stale.c_str(), 0, nullptr, 0, KEY_WRITE, nullptr, &made, nullptr),
                  ERROR_SUCCESS);
        RegCloseKey(made);
    }
    EXPECT_EQ(module.DllUnregisterServer(), S_OK);
    EXPECT_EQ(ReadKey(L"Shapes.Shape"), L"(missing)");
    EXPECT_EQ(ReadKey(L"Shapes.Shape.1"), L"(missing)");
    EXPECT_EQ(ReadKey(key.c_str()), L"(missing)");
    // Only the module's own keys go; the common parent is still there, with no default value.
    EXPECT_EQ(ReadKey(L"CLSID"), L"");
}

}  // namespace
