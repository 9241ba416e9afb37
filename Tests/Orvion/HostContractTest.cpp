// A host written in C knows no classes: it reads a table's address from the object and calls its entries by position.
#include "Src/Orvion/IOrvionModel.h"
#include "Tests/Desktop.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

namespace {

// Positions count from 0, and the three entries of IUnknown come first in each table. IDispatch
// adds 3 to 6, so the model's own methods begin at 7. A method inserted before another shifts all
// that follow and breaks hosts already built.
constexpr int kQueryInterface = 0, kAddRef = 1, kRelease = 2;
constexpr int kCreateInstance = 3;
constexpr int kFindConnectionPoint = 4;
constexpr int kGetConnectionInterface = 3, kAdvise = 5, kUnadvise = 6;
constexpr int kGetTypeInfo = 4, kCreate = 7, kSetHostObject = 9, kDestroy = 10, kPlayVideo = 19, kIsWindow = 22, kClose = 25,
              kGetPlayState = 27, kGetHwnd = 35, kGetProgressTop = 41;

// The object begins with the address of its table, and each entry takes the object as its first
// argument. The types of the arguments given make up the type of the function called, and nothing
// converts them to what the method expects; hence 1u, 0u and the cast to BSTR below.
template <class... Arguments>
HRESULT Call(void* object, int position, Arguments... arguments) {
    void** const table = *static_cast<void***>(object);
    return reinterpret_cast<HRESULT (*)(void*, Arguments...)>(table[position])(object, arguments...);
}

template <class T>
T Get(void* object, int position) {
    T value{};
    EXPECT_EQ(Call(object, position, &value), S_OK) << position;
    return value;
}

// The pointer returned carries a reference that the caller has to release.
void* Query(void* object, const IID& iid) {
    void* other = nullptr;
    EXPECT_EQ(Call(object, kQueryInterface, &iid, &other), S_OK);
    return other;
}

// With one reference held, AddRef gives 2 and Release 1. The same 1 after a query for IUnknown
// shows that both pointers share one count. The count ends as it began.
void ExpectCounted(void* object) {
    const HRESULT count = Call(object, kAddRef);
    EXPECT_EQ(Call(object, kRelease), count - 1);
    EXPECT_EQ(Call(Query(object, IUnknown::Iid), kRelease), count - 1);
}

// The host's own objects: a table, and nothing in front of it. One answers no other id than its own.
struct HostObject {
    // The plus turns a lambda without captures into a plain function pointer, which can be stored
    // as an address. The own functions take the positions from 3 on, four at most.
    template <class... Functions>
    explicit HostObject(const IID& itsId, Functions... own)
        : id(itsId),
          entries{reinterpret_cast<void*>(&Find), reinterpret_cast<void*>(&Hold), reinterpret_cast<void*>(&Drop),
                  reinterpret_cast<void*>(+own)...} {}
    static HRESULT Find(HostObject* self, const IID* iid, void** out) {
        if (*iid != IUnknown::Iid && *iid != self->id) return *out = nullptr, E_NOINTERFACE;
        return *out = self, Hold(self), S_OK;
    }
    static ULONG Hold(HostObject* self) { return ++self->references; }
    static ULONG Drop(HostObject* self) { return --self->references; }

    // Has to stay the first member, and the struct free of virtual functions, since callers read
    // the table's address from the very start of the object. A copy would still point to the
    // entries of its source.
    void* const* table = entries;
    const IID id;
    void* const entries[7];
    // Begins at 0 and deletes nothing on its return there, as the objects live on the stack of the
    // test.
    ULONG references = 0;
    std::vector<int> heard;
};

using HostContractTest = DesktopTest;

TEST_F(HostContractTest, CreatesPlaysClosesAndReleasesByPosition) {
    const HMODULE module = LoadLibraryW(L"Orvion.dll");
    const auto getClassObject =
        reinterpret_cast<HRESULT (*)(const CLSID*, const IID*, void**)>(GetProcAddress(module, "DllGetClassObject"));
    const auto canUnload = reinterpret_cast<HRESULT (*)()>(GetProcAddress(module, "DllCanUnloadNow"));
    void *factory = nullptr, *model = nullptr, *point = nullptr, *none = nullptr;
    ASSERT_EQ(getClassObject(&IOrvionModel::ClassId, &IClassFactory::Iid, &factory), S_OK);
    ASSERT_EQ(Call(factory, kCreateInstance, nullptr, &IOrvionModel::Iid, &model), S_OK);
    void* const container = Query(model, IConnectionPointContainer::Iid);
    ASSERT_EQ(Call(container, kFindConnectionPoint, &IOrvionModel::EventIid, &point), S_OK);
    for (void* const object : {factory, model, container, point}) ExpectCounted(object);
    for (const IID& iid : {IUnknown::Iid, IDispatch::Iid, IOrvionModel::Iid}) {
        // Querying the container has to give back the very pointer of the model, so the reference
        // it added can be released through the model.
        EXPECT_EQ(Query(container, iid), model);
        Call(model, kRelease);
    }
    EXPECT_EQ(Call(model, kGetTypeInfo, 1u, 0u, &none), DISP_E_BADINDEX);
    EXPECT_EQ(Get<IID>(point, kGetConnectionInterface), IOrvionModel::EventIid);

    const auto refuse = [](HostObject*) { return E_NOTIMPL; };
    const auto note = [](HostObject* self, int value) { return self->heard.push_back(value), S_OK; };
    // The host listens at position 5 and the sink at 6, where IDispatch has Invoke, whose first
    // argument is the number of the event.
    HostObject host(IUnknown::Iid, refuse, refuse, note, refuse), sink(IOrvionModel::EventIid, refuse, refuse, refuse, note);
    DWORD cookie = 0;
    EXPECT_EQ(Call(point, kAdvise, &sink, &cookie), S_OK);
    EXPECT_EQ(Call(model, kSetHostObject, &host), S_OK);

    EXPECT_EQ(Call(model, kCreate, 7, FALSE, nullptr, FALSE), S_OK);
    EXPECT_EQ(Call(model, kPlayVideo, BSTR(CComBSTR(L"zelvan://sso/vid=a0012"))), S_OK);
    Advance(300);
    const HWND window = Get<HWND>(model, kGetHwnd);
    EXPECT_TRUE(IsWindowVisible(window));
    EXPECT_EQ(Get<LONG>(model, kGetPlayState), 1);
    // Without a place for the answer the call returns 1, which is S_FALSE, and not an error.
    EXPECT_EQ(Call(model, kGetProgressTop, nullptr), 1);

    EXPECT_EQ(Call(model, kClose), S_OK);
    Advance(300);
    EXPECT_FALSE(IsWindowVisible(window));
    // Closing only hides the window; it exists until Destroy.
    EXPECT_TRUE(Get<BOOL>(model, kIsWindow));
    EXPECT_EQ(host.heard, std::vector<int>{FALSE});
    EXPECT_EQ(sink.heard, std::vector<int>{ORVION_SHOWHOME});

    EXPECT_EQ(Call(model, kDestroy), S_OK);
    EXPECT_FALSE(Get<BOOL>(model, kIsWindow));
    EXPECT_EQ(Call(point, kUnadvise, cookie), S_OK);
    // The model must have given back both objects before they go out of scope with the test.
    EXPECT_EQ(host.references + sink.references, 0u);
    EXPECT_EQ(canUnload(), S_FALSE);
    // Each of the four still holds one reference, and the library may be unloaded only after the
    // last is gone.
    for (void* const object : {point, container, model, factory}) Call(object, kRelease);
    EXPECT_EQ(canUnload(), S_OK);
}

}  // namespace
