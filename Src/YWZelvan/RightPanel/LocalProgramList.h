// The video files in the folder of the one that plays. It tells the client which one follows; a worker finds their durations.
#pragma once

#include "Client/Corva/Corva.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"
#include "Src/InternalInclude/Helpers/MessageWindow.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Windows/Text.h"

class CLocalProgramList {
public:
    struct Program {
        CString name;        // without the folder
        CString duration{};  // such as "01:02:05"; empty until it is known
    };
    static constexpr int kNone = -1;
    struct Callbacks {
        std::function<void(int index)> onDuration;
        std::function<void()> onNextChanged;  // the client has been told
    };

    explicit CLocalProgramList(Callbacks callbacks) : m_callbacks(std::move(callbacks)) {}

    void SetCurrentFile(const CString& path);  // reads its folder, unless the file is listed
    void Clear();
    // Both do nothing for an index outside the list.
    void DeleteProgram(int index);  // only from the list
    void SwitchProgram(int index);
    void AnnounceNext() const;  // the next file that is still there; after each change

    int GetCount() const { return static_cast<int>(m_programs.size()); }
    const Program& GetProgram(int index) const { return m_programs[index]; }
    int GetCurrent() const { return m_current; }
    const CString& GetFolder() const { return m_folder; }

private:
    int Find(const CString& name, bool exactly) const;
    CString GetPath(int index) const;  // empty outside the list
    void ScanFolder(const CString& folder);
    void StartWorker();
    void TakeDuration(int indexAtStart, const Program& program);

    const Callbacks m_callbacks;
    CString m_folder;
    std::vector<Program> m_programs;
    int m_current = kNone;
    const ClientEntry m_next{[] { SetLocalPlayNext({}); }};

    Helpers::Timer m_workerDelay;
    Helpers::GUI::MessageWindow m_inbox;
    WPARAM m_scan = 0;  // counts the lists, so that the worker of an older one is known
};
