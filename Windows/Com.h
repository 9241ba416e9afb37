// The component object model: interfaces, counted pointers, texts and values that cross module borders.
//
// An interface states its id once, as `Iid`. Most derive virtually from IUnknown, so an object may implement any number of
// them and still is one IUnknown. The compiler then leaves the first three slots empty in all tables but one, so what a host
// calls or implements by position derives plainly, and its object implements nothing else.
#pragma once

#include "Windows/Types.h"

#include <atomic>
#include <concepts>
#include <cstring>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

struct IUnknown {
    static constexpr IID Iid = "{00000000-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT QueryInterface(REFIID iid, void** out) = 0;
    virtual ULONG AddRef() = 0;
    virtual ULONG Release() = 0;

protected:
    ~IUnknown() = default;
};

template <class Interface>
constexpr const IID& IidOf() {
    return Interface::Iid;
}

constexpr IID IID_NULL{};
constexpr DWORD LOCALE_USER_DEFAULT = 0x400;
constexpr WORD DISPATCH_METHOD = 1;

// Texts. A BSTR keeps its length in front of the first character; null and empty are two values that compare equal.
BSTR SysAllocString(const wchar_t* text);
BSTR SysAllocStringLen(const wchar_t* text, UINT length);
void SysFreeString(BSTR text);
UINT SysStringLen(BSTR text);

constexpr HRESULT VARCMP_LT = 0, VARCMP_EQ = 1, VARCMP_GT = 2;
HRESULT VarBstrCmp(BSTR a, BSTR b, DWORD locale = 0, DWORD flags = 0);

// Values.
enum VARENUM : uint16_t {
    VT_EMPTY = 0,
    VT_I2 = 2,
    VT_I4 = 3,
    VT_R4 = 4,
    VT_R8 = 5,
    VT_BSTR = 8,
    VT_DISPATCH = 9,
    VT_BOOL = 11,
    VT_VARIANT = 12,
    VT_UNKNOWN = 13,
    VT_UI4 = 19,
    VT_INT = 22,
    VT_BYREF = 0x4000,
};
using VARTYPE = uint16_t;

struct IDispatch;

struct VARIANT {
    VARTYPE vt = VT_EMPTY;
    union {
        int64_t whole = 0;  // clears all members
        int16_t iVal;
        LONG lVal;
        ULONG ulVal;
        float fltVal;
        double dblVal;
        VARIANT_BOOL boolVal;
        BSTR bstrVal;
        IUnknown* punkVal;
        IDispatch* pdispVal;
        void* byref;
    };
};

HRESULT VariantClear(VARIANT* value);
HRESULT VariantCopy(VARIANT* to, const VARIANT* from);

// An event's arguments stand last first.
struct DISPPARAMS {
    VARIANT* rgvarg{};
    DISPID* rgdispidNamedArgs{};
    UINT cArgs{};
    UINT cNamedArgs{};
};

struct ITypeInfo;
struct EXCEPINFO;

struct IDispatch : IUnknown {
    static constexpr IID Iid = "{00020400-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT GetTypeInfoCount(UINT* count) = 0;
    virtual HRESULT GetTypeInfo(UINT index, DWORD locale, ITypeInfo** info) = 0;
    virtual HRESULT GetIDsOfNames(REFIID iid, wchar_t** names, UINT count, DWORD locale, DISPID* ids) = 0;
    virtual HRESULT Invoke(DISPID id, REFIID iid, DWORD locale, WORD flags, DISPPARAMS* arguments, VARIANT* result,
                           EXCEPINFO* info, UINT* badArgument) = 0;
};

struct IClassFactory : IUnknown {
    static constexpr IID Iid = "{00000001-0000-0000-C000-000000000046}"_guid;
    virtual HRESULT CreateInstance(IUnknown* outer, REFIID iid, void** out) = 0;
    virtual HRESULT LockServer(BOOL lock) = 0;
};

struct IConnectionPointContainer;
struct IEnumConnections;
struct IEnumConnectionPoints;

struct IConnectionPoint : IUnknown {
    static constexpr IID Iid = "{B196B286-BAB4-101A-B69C-00AA00341D07}"_guid;
    virtual HRESULT GetConnectionInterface(IID* eventIid) = 0;
    virtual HRESULT GetConnectionPointContainer(IConnectionPointContainer** out) = 0;
    virtual HRESULT Advise(IUnknown* sink, DWORD* cookie) = 0;
    virtual HRESULT Unadvise(DWORD cookie) = 0;
    virtual HRESULT EnumConnections(IEnumConnections** out) = 0;
};

// Objects mix this with their own interfaces. Those that a host calls hand out a HostEventSource.
struct IConnectionPointContainer : virtual IUnknown {
    static constexpr IID Iid = "{B196B284-BAB4-101A-B69C-00AA00341D07}"_guid;
    virtual HRESULT EnumConnectionPoints(IEnumConnectionPoints** out) = 0;
    virtual HRESULT FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) = 0;
};

// A counted pointer.
template <class T>
class CComPtr {
public:
    CComPtr() = default;
    CComPtr(std::nullptr_t) {}
    CComPtr(T* pointer) : m_pointer(pointer) {
        if (m_pointer) m_pointer->AddRef();
    }
    CComPtr(const CComPtr& other) : CComPtr(other.m_pointer) {}
    CComPtr(CComPtr&& other) noexcept : m_pointer(std::exchange(other.m_pointer, nullptr)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    CComPtr(const CComPtr<U>& other) : CComPtr(static_cast<T*>(other.Get())) {}
    ~CComPtr() { Release(); }

    CComPtr& operator=(CComPtr other) noexcept {
        std::swap(m_pointer, other.m_pointer);
        return *this;
    }

    T* Get() const { return m_pointer; }
    operator T*() const { return m_pointer; }
    T* operator->() const { return m_pointer; }

    // The place for an out argument; what the pointer held before is released.
    T** operator&() {
        Release();
        return &m_pointer;
    }
    // The same for calls that take any interface.
    void** Out() { return reinterpret_cast<void**>(&*this); }

    void Release() {
        if (T* pointer = std::exchange(m_pointer, nullptr)) pointer->Release();
    }
    void Attach(T* pointer) {
        Release();
        m_pointer = pointer;
    }
    T* Detach() { return std::exchange(m_pointer, nullptr); }
    HRESULT CopyTo(T** out) const {
        if (!out) return E_POINTER;
        if (m_pointer) m_pointer->AddRef();
        *out = m_pointer;
        return S_OK;
    }
    template <class U>
    HRESULT QueryInterface(U** out) const {
        if (!out) return E_POINTER;
        *out = nullptr;
        return m_pointer ? m_pointer->QueryInterface(IidOf<U>(), reinterpret_cast<void**>(out)) : E_POINTER;
    }

private:
    T* m_pointer = nullptr;
};

// The interface T of an object, empty when it does not offer it.
template <class T>
CComPtr<T> QueryFor(IUnknown* object) {
    CComPtr<T> result;
    if (object) object->QueryInterface(IidOf<T>(), result.Out());
    return result;
}

template <class T>
class CComQIPtr : public CComPtr<T> {
public:
    CComQIPtr() = default;
    CComQIPtr(IUnknown* object) : CComPtr<T>(QueryFor<T>(object)) {}
};

// Owns a BSTR.
class CComBSTR {
public:
    CComBSTR() = default;
    CComBSTR(const wchar_t* text) : m_str(SysAllocString(text)) {}
    CComBSTR(const std::wstring& text) : m_str(SysAllocStringLen(text.data(), static_cast<UINT>(text.size()))) {}
    CComBSTR(const CComBSTR& other) : m_str(other.Copy()) {}
    CComBSTR(CComBSTR&& other) noexcept : m_str(other.Detach()) {}
    ~CComBSTR() { SysFreeString(m_str); }
    CComBSTR& operator=(CComBSTR other) noexcept {
        std::swap(m_str, other.m_str);
        return *this;
    }

    operator BSTR() const { return m_str; }
    // Never null.
    const wchar_t* Text() const { return m_str ? m_str : L""; }
    UINT Length() const { return SysStringLen(m_str); }
    bool IsEmpty() const { return Length() == 0; }

    // The place for an out argument; the text held before is freed.
    BSTR* operator&() {
        Empty();
        return &m_str;
    }
    void Empty() { SysFreeString(std::exchange(m_str, nullptr)); }
    void Attach(BSTR text) {
        Empty();
        m_str = text;
    }
    BSTR Detach() { return std::exchange(m_str, nullptr); }
    BSTR Copy() const { return m_str ? SysAllocStringLen(m_str, SysStringLen(m_str)) : nullptr; }
    void Append(const wchar_t* text) { *this = CComBSTR(Text() + std::wstring(text ? text : L"")); }

    bool operator==(const CComBSTR& other) const { return VarBstrCmp(m_str, other.m_str) == VARCMP_EQ; }
    bool operator<(const CComBSTR& other) const { return VarBstrCmp(m_str, other.m_str) == VARCMP_LT; }

private:
    BSTR m_str = nullptr;
};

// Owns a VARIANT.
class CComVariant : public VARIANT {
public:
    CComVariant() = default;
    CComVariant(bool value) { vt = VT_BOOL, boolVal = value ? VARIANT_TRUE : VARIANT_FALSE; }
    CComVariant(LONG value) { vt = VT_I4, lVal = value; }
    CComVariant(ULONG value) { vt = VT_UI4, ulVal = value; }
    CComVariant(float value) { vt = VT_R4, fltVal = value; }
    CComVariant(double value) { vt = VT_R8, dblVal = value; }
    CComVariant(const wchar_t* value) { vt = VT_BSTR, bstrVal = SysAllocString(value); }
    CComVariant(IDispatch* value) {
        vt = VT_DISPATCH, pdispVal = value;
        if (value) value->AddRef();
    }
    CComVariant(IUnknown* value) {
        vt = VT_UNKNOWN, punkVal = value;
        if (value) value->AddRef();
    }
    CComVariant(const VARIANT& other) { VariantCopy(this, &other); }
    CComVariant(const CComVariant& other) : VARIANT() { VariantCopy(this, &other); }
    CComVariant& operator=(const CComVariant& other) {
        VariantCopy(this, &other);
        return *this;
    }
    ~CComVariant() { VariantClear(this); }

    // An address that the receiver reads or fills during the call.
    static CComVariant Reference(void* address, VARTYPE type = VT_EMPTY) {
        CComVariant value;
        value.vt = static_cast<VARTYPE>(VT_BYREF | type);
        value.byref = address;
        return value;
    }
};
