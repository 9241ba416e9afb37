#include "Src/InternalInclude/Helpers/GenericFileStreamReader.h"

#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Files.h"

namespace Helpers {

GenericFileStreamReader::GenericFileStreamReader(const CString& target, bool direct, uint64_t offset)
    : m_target(target),
      // Two readers of one target never share their temporary file.
      m_written(direct ? target : target + L"_" + std::to_wstring(reinterpret_cast<intptr_t>(this)).c_str()),
      m_direct(direct),
      m_offset(offset) {
    if (m_target.IsEmpty()) return;
    base::CreateFileDirectory(m_target);
    m_file = CreateFileW(m_written, GENERIC_WRITE, 0, nullptr, direct ? OPEN_ALWAYS : CREATE_ALWAYS, FILE_ATTRIBUTE_NORMAL);
    m_failed = m_file == INVALID_HANDLE_VALUE || !SetFilePointerEx(m_file, static_cast<int64_t>(offset), nullptr, FILE_BEGIN);
}

GenericFileStreamReader::~GenericFileStreamReader() {
    Close(false);
}

bool GenericFileStreamReader::Write(const void* data, size_t size) {
    if (m_target.IsEmpty()) return true;
    DWORD written = 0;
    if (!m_failed) m_failed = !WriteFile(m_file, data, static_cast<DWORD>(size), &written) || written != size;
    m_count += written;
    return !m_failed;
}

void GenericFileStreamReader::Restart() {
    m_count = 0;
    if (m_file == INVALID_HANDLE_VALUE) return;
    m_failed = !SetFilePointerEx(m_file, static_cast<int64_t>(m_offset), nullptr, FILE_BEGIN) || !SetEndOfFile(m_file);
}

bool GenericFileStreamReader::Finish() {
    return m_target.IsEmpty() || Close(true);
}

bool GenericFileStreamReader::Close(bool commit) {
    if (m_file == INVALID_HANDLE_VALUE) return false;
    // A longer file that was there before leaves no tail.
    if (commit && !m_failed) m_failed = !SetEndOfFile(m_file);
    if (!CloseHandle(std::exchange(m_file, INVALID_HANDLE_VALUE))) m_failed = true;
    if (m_direct) return !m_failed;

    if (!commit || m_failed || !IsWanted(m_written)) {
        DeleteFileW(m_written);
        LogInfo(L"deletefile,tmpfile={}", m_written);
        return false;
    }
    LogInfo(L"movefile,src={},dst={},download_size={}", m_written, m_target, m_count);
    if (MoveFileExW(m_written, m_target, MOVEFILE_REPLACE_EXISTING)) return true;
    LogInfo(L"movefile failed!errorno={}!", GetLastError());
    if (!CopyFileW(m_written, m_target, FALSE)) {
        LogError(L"copyfile failed!errorno={}!", GetLastError());
        return false;
    }
    DeleteFileW(m_written);
    return true;
}

}  // namespace Helpers
