// What scripts and tools may ask every element for. There is no type library, so it answers that it has nothing.
#pragma once

#include "Windows/ComObject.h"

struct IProvideClassInfo : IUnknown {
    static constexpr IID Iid = "{B196B283-BAB4-101A-B69C-00AA00341D07}"_guid;
    virtual HRESULT GetClassInfo(ITypeInfo** info) = 0;
};

struct IQKDump : IUnknown {
    static constexpr IID Iid = "{9294FFA1-C82F-22B5-382C-AA0C9FC6299C}"_guid;
};

// A member with full tables of its own, which counts and answers as the element.
class ElementAutomation final : public IDispatchImpl<IDispatch>, public IProvideClassInfo, public IQKDump {
public:
    explicit ElementAutomation(IUnknown& element) : m_element(element) {}

    HRESULT QueryInterface(REFIID iid, void** out) override { return m_element.QueryInterface(iid, out); }
    ULONG AddRef() override { return m_element.AddRef(); }
    ULONG Release() override { return m_element.Release(); }
    HRESULT GetClassInfo(ITypeInfo** info) override { return info ? (*info = nullptr, E_FAIL) : E_POINTER; }

    HRESULT Find(REFIID iid, void** out) {
        if (iid == IDispatch::Iid)
            *out = static_cast<IDispatch*>(this);
        else if (iid == IProvideClassInfo::Iid)
            *out = static_cast<IProvideClassInfo*>(this);
        else if (iid == IQKDump::Iid)
            *out = static_cast<IQKDump*>(this);
        else
            return E_NOINTERFACE;
        AddRef();
        return S_OK;
    }

private:
    IUnknown& m_element;
};
