/*
 * Keeps named values of four kinds in one sorted map. The getters go through Find, which answers
 * null for a missing name and for a value of another kind alike, and the setters go through Set,
 * which replaces the value whatever kind it had.
 */
#include "Client/Fundus/Data.h"

#include "Windows/ComObject.h"

#include <variant>

namespace {

class DataBag final : public IUnknownImpl<IQKData> {
public:
    HRESULT GetInt(const wchar_t* name, int* value) override { return GetNumber(name, value); }
    HRESULT SetInt(const wchar_t* name, int value) override { return Set(name, value); }
    HRESULT GetInt64(const wchar_t* name, int64_t* value) override { return GetNumber(name, value); }
    HRESULT SetInt64(const wchar_t* name, int64_t value) override { return Set(name, value); }

    HRESULT GetString(const wchar_t* name, BSTR* value) override {
        if (!value) return E_POINTER;
        // Points into the bag, so the text is copied for the caller, who must free it.
        const auto* text = Find<std::wstring>(name);
        if (!text) return S_FALSE;
        *value = CComBSTR(*text).Detach();
        return S_OK;
    }
    HRESULT SetString(const wchar_t* name, const wchar_t* value) override { return Set(name, std::wstring(value ? value : L"")); }

    HRESULT GetData(const wchar_t* name, IQKData** value) override {
        if (!value) return E_POINTER;
        const auto* data = Find<CComPtr<IQKData>>(name);
        return data ? data->CopyTo(value) : S_FALSE;
    }
    HRESULT SetData(const wchar_t* name, IQKData* value) override {
        if (value) return Set(name, CComPtr<IQKData>(value));
        // Setting null removes the name. The extracted value lives until the return, so it is
        // released only after the map has let go of it.
        const auto removed = m_values.extract(name ? name : L"");
        return S_OK;
    }

private:
    using Value = std::variant<int, int64_t, std::wstring, CComPtr<IQKData>>;

    template <class T>
    const T* Find(const wchar_t* name) const {
        const auto found = m_values.find(std::wstring_view(name ? name : L""));
        // Kinds are not converted: after SetInt, GetInt64 on the same name answers S_FALSE.
        return found == m_values.end() ? nullptr : std::get_if<T>(&found->second);
    }

    template <class T>
    HRESULT GetNumber(const wchar_t* name, T* value) const {
        if (!value) return E_POINTER;
        const T* number = Find<T>(name);
        if (!number) return S_FALSE;
        *value = *number;
        return S_OK;
    }

    HRESULT Set(const wchar_t* name, Value value) {
        // The old value ends last: it may use the bag.
        std::swap(m_values[name ? name : L""], value);
        return S_OK;
    }

    // The transparent comparison lets Find search by a view without building a string.
    std::map<std::wstring, Value, std::less<>> m_values;
};

}  // namespace

HRESULT Util::Data::CreateQKData(IQKData** out) {
    return CComPtr<IQKData>(MakeCounted<DataBag>()).CopyTo(out);
}
