// Writes the body of an answer into a file.
#pragma once

#include "Client/LQ/Http.h"
#include "Windows/Text.h"

namespace Helpers {

// The body goes into a temporary file beside the target and replaces the target only when it is whole and wanted. In direct
// mode it goes into the target itself from an offset on, and what has arrived stays, so that a later request can go on with it.
class GenericFileStreamReader : public LQ::IUrlStreamReader {
public:
    explicit GenericFileStreamReader(const CString& target, bool direct = false, uint64_t offset = 0);
    ~GenericFileStreamReader() override;
    GenericFileStreamReader(const GenericFileStreamReader&) = delete;
    GenericFileStreamReader& operator=(const GenericFileStreamReader&) = delete;

    bool Write(const void* data, size_t size) override;
    void Restart() override;
    bool Finish() override;

    // Ends the writing; without `commit`, and after a failed write, the target stays as it was. Answers whether it is new.
    bool Close(bool commit);
    uint64_t GetCount() const { return m_count; }  // bytes of this body

protected:
    // Whether the whole temporary file may replace the target. An answer without content may not.
    virtual bool IsWanted(const CString&) const { return m_count > 0; }

private:
    const CString m_target, m_written;
    const bool m_direct;
    const uint64_t m_offset;
    HANDLE m_file = INVALID_HANDLE_VALUE;
    uint64_t m_count = 0;
    bool m_failed = false;
};

}  // namespace Helpers
