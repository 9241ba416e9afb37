/*
 * Keeps the bytes in a string inside a counted object. Views from GetContent point into that
 * string, so a later SetContent or Clear ends them.
 */
#include "Client/Fundus/Buffer.h"

#include "Windows/ComObject.h"

namespace {

class Buffer final : public IUnknownImpl<IQKBuffer> {
public:
    explicit Buffer(std::string_view content) : m_content(content) {}

    std::string_view GetContent() override { return m_content; }
    HRESULT SetContent(const void* data, size_t size) override {
        // Null data with size 0 passes and empties the buffer.
        if (!data && size) return E_POINTER;
        m_content = std::string_view(static_cast<const char*>(data), size);
        return S_OK;
    }
    void Clear() override { m_content = std::string(); }

private:
    std::string m_content;
};

}  // namespace

CComPtr<IQKBuffer> Util::Data::MakeQKBuffer(std::string_view content) {
    return MakeCounted<Buffer>(content);
}
