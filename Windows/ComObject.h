// Building blocks for objects: counting, interface lookup, dispatch calls, aggregation.
#pragma once

#include "Windows/Com.h"

// Looks the interface up among those listed; the result carries a reference.
template <class... Interfaces, class Object>
HRESULT FindInterface(Object* object, REFIID iid, void** out) {
    if (!out) return E_POINTER;
    *out = nullptr;
    (void)((iid == IidOf<Interfaces>() && (*out = static_cast<Interfaces*>(object))) || ...);
    if (!*out && iid == IUnknown::Iid) *out = static_cast<IUnknown*>(object);
    if (!*out) return E_NOINTERFACE;
    object->AddRef();
    return S_OK;
}

// A small counted object that answers the listed interfaces. Its count starts at 1; it frees itself at 0.
template <class... Interfaces>
class IUnknownImpl : public Interfaces... {
public:
    HRESULT QueryInterface(REFIID iid, void** out) override { return FindInterface<Interfaces...>(this, iid, out); }
    ULONG AddRef() override { return ++m_references; }
    ULONG Release() override {
        const ULONG left = --m_references;
        if (left == 0) delete this;
        return left;
    }

protected:
    virtual ~IUnknownImpl() = default;

private:
    std::atomic<ULONG> m_references{1};
};

// Makes an object whose count starts at 1 and holds it.
template <class T, class... Arguments>
CComPtr<T> MakeCounted(Arguments&&... arguments) {
    CComPtr<T> result;
    result.Attach(new T(std::forward<Arguments>(arguments)...));
    return result;
}

// The four dispatch operations of interfaces that are called by name only.
template <class Interface>
class IDispatchImpl : public Interface {
public:
    HRESULT GetTypeInfoCount(UINT* count) override { return count ? (*count = 0, S_OK) : E_POINTER; }
    HRESULT GetTypeInfo(UINT index, DWORD, ITypeInfo** info) override {
        if (!info) return E_POINTER;
        *info = nullptr;
        return index ? DISP_E_BADINDEX : E_FAIL;
    }
    HRESULT GetIDsOfNames(REFIID, wchar_t**, UINT, DWORD, DISPID*) override { return E_NOTIMPL; }
    HRESULT Invoke(DISPID, REFIID, DWORD, WORD, DISPPARAMS*, VARIANT*, EXCEPINFO*, UINT*) override { return E_NOTIMPL; }
};

// An object that can stand alone or inside an outer object, which then answers for it.
class CComObjectRoot : public virtual IUnknown {
public:
    HRESULT QueryInterface(REFIID iid, void** out) final {
        return m_outer ? m_outer->QueryInterface(iid, out) : FindOwnInterface(iid, out);
    }
    ULONG AddRef() final { return m_outer ? m_outer->AddRef() : ++m_references; }
    ULONG Release() final {
        if (m_outer) return m_outer->Release();
        const ULONG left = --m_references;
        if (left == 0) {
            m_references = 1;  // a destructor may hand out references to the object
            delete this;
        }
        return left;
    }
    void SetOuterUnknown(IUnknown* outer) { m_outer = outer; }

    // One call of FindInterface with the interfaces of the class.
    virtual HRESULT FindOwnInterface(REFIID iid, void** out) = 0;

    // The object counts among its module's locks until it ends.
    void LockModule(std::atomic<LONG>& locks) {
        ++locks;
        m_moduleLocks = &locks;
    }

    virtual ~CComObjectRoot() {
        if (m_moduleLocks) --*m_moduleLocks;
    }

private:
    std::atomic<ULONG> m_references{0};
    IUnknown* m_outer = nullptr;
    std::atomic<LONG>* m_moduleLocks = nullptr;
};
