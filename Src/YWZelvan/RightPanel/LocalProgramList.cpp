#include "Src/YWZelvan/RightPanel/LocalProgramList.h"

#include "Client/Corva/PlayerSdk.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Dialogs/OpenVideoFile.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Windows/Files.h"
#include "Windows/Folders.h"
#include "Windows/Messages.h"
#include "Windows/Process.h"

namespace {

constexpr UINT kWorkerDelayMs = 200, kPatienceMs = 10'000;
constexpr GUID kDurationParameter = "{685D7867-DD4D-4A7F-8E75-5731565330B9}"_guid;

constexpr std::wstring_view kExtensions =
    L".zvv;.mp4;.flv;.f4v;.webm;.m4v;.mov;.3gp;.3g2;.rm;.rmvb;.wmv;.avi;.asf;.mpg;.mpeg;.mpe;.ts;.div;.dv;.divx;.mkv;.vob;.dat;"
    L".swf;.lavf;.cpk;.dirac;.ram;.qt;.fli;.flc;.mod;.mp3;.aac;.ac3;.wav;.m4a;.ogg;.m2t;.wma;.amr;.ape;.lac;.m4r;.mmf;.mp2;.wv;"
    L".url;";

// From the worker, with the number of its scan and a Finding. The answer is whether the list still wants more.
constexpr UINT kDurationMessage = 2027;
struct Finding {
    int index;
    CLocalProgramList::Program program;
};

// On the worker. A file that gets no answer must not keep the others waiting for ever.
CString WaitForDuration(ZVPlayer::GlobalService& service, const CString& path) {
    const std::shared_ptr<void> answered(CreateEventW(nullptr, TRUE, FALSE), CloseHandle);
    const auto milliseconds = std::make_shared<std::optional<int64_t>>();
    const HRESULT asked =
        service.BeginGetMediaInfo(path, {{kDurationParameter, 1}}, HoldingModule([=](std::optional<int64_t> answer) {
                                      *milliseconds = answer;
                                      SetEvent(answered.get());
                                  }));
    if (FAILED(asked) || WaitForSingleObject(answered.get(), kPatienceMs) != WAIT_OBJECT_0 || !*milliseconds) {
        LogInfo(L"GetMediaInfo failed: %s", path);
        return {};
    }
    const int64_t seconds = **milliseconds / 1000;
    return FormatText(L"%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}  // namespace

int CLocalProgramList::Find(const CString& name, bool exactly) const {
    const auto found = std::ranges::find_if(m_programs, [&](const Program& program) {
        return exactly ? program.name == name : program.name.CompareNoCase(name) == 0;
    });
    return found == m_programs.end() ? kNone : static_cast<int>(found - m_programs.begin());
}

CString CLocalProgramList::GetPath(int index) const {
    return index >= 0 && index < GetCount() ? m_folder + L"\\" + m_programs[index].name : CString();
}

void CLocalProgramList::SetCurrentFile(const CString& path) {
    const CString name = base::GetFileNameByPath(path);
    const CString folder = name == path ? CString(L".") : base::GetFolderByPath(path);
    if (folder != m_folder || Find(name, true) == kNone) ScanFolder(folder);
    m_current = Find(name, true);
    if (m_current == kNone) m_current = Find(name, false);
    if (m_current != kNone && GetSourceIsFromXJ()) {  // its neighbours are other people's attachments
        m_programs = {{name, m_programs[m_current].duration}};
        m_current = 0;
    }
}

void CLocalProgramList::ScanFolder(const CString& folder) {
    Clear();
    m_folder = folder;
    for (const CString name : ListFiles(folder + L"\\"))
        if (kExtensions.find(GetLowerExtension(name).Str() + L';') != kExtensions.npos) m_programs.push_back({name});
    m_workerDelay.Start(kWorkerDelayMs, [this] { StartWorker(); });
}

void CLocalProgramList::Clear() {
    m_workerDelay.Stop();
    ++m_scan;
    m_programs = {};
    m_folder.Empty();
    m_current = kNone;
}

void CLocalProgramList::DeleteProgram(int index) {
    if (index < 0 || index >= GetCount()) return;
    m_programs.erase(m_programs.begin() + index);
    if (index <= m_current) m_current = index == m_current ? kNone : m_current - 1;
}

void CLocalProgramList::SwitchProgram(int index) {
    const CString path = GetPath(index);
    if (path.IsEmpty()) return LogError(L"no program %d", index);
    LogInfo(L"切换视频%s", path);
    PlayVideoFile(path);
}

void CLocalProgramList::AnnounceNext() const {
    int next = m_current == kNone ? GetCount() : m_current + 1;
    while (next < GetCount() && !base::CheckFileExist(GetPath(next))) ++next;
    SetLocalPlayNext(GetPath(next));
    m_callbacks.onNextChanged();
}

// The worker shares nothing with the list: it has a copy, and waits while the list takes each finding.
void CLocalProgramList::StartWorker() {
    if (!m_inbox.GetHandle()) {
        if (!m_inbox.Create()) return LogError(L"创建消息窗口失败");
        m_inbox.AddMessageHandler(kDurationMessage, [this](WPARAM scan, LPARAM data) -> LRESULT {
            if (scan != m_scan) return FALSE;
            const Finding& finding = *reinterpret_cast<const Finding*>(data);
            TakeDuration(finding.index, finding.program);
            return TRUE;
        });
    }
    ZVPlayer::GlobalService* const service = GetPlayerSdkService();
    if (!service) return LogError(L"No player service");

    StartThread(HoldingModule([service, programs = m_programs, folder = m_folder, inbox = m_inbox.GetHandle(), scan = m_scan] {
        for (int index = 0; const Program& program : programs) {
            const Finding finding{index++, {program.name, WaitForDuration(*service, folder + L"\\" + program.name)}};
            if (!SendMessageW(inbox, kDurationMessage, scan, reinterpret_cast<LPARAM>(&finding))) return;
        }
    })).detach();
}

// Rows only ever move up.
void CLocalProgramList::TakeDuration(int indexAtStart, const Program& program) {
    for (int index = std::min(indexAtStart, GetCount() - 1); index >= 0; --index) {
        if (m_programs[index].name != program.name) continue;
        m_programs[index].duration = program.duration;
        return m_callbacks.onDuration(index);
    }
}
