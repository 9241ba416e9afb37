#pragma once

#include "Src/Include/Events/HubTopics.h"
#include "Src/InternalInclude/Helpers/ClientEntry.h"

// Tells the client for as long as it lives that a modal window of this name is open, but no longer than the player lives.
class CModalWindowNotifier {
public:
    explicit CModalWindowNotifier(const wchar_t* windowName) : m_name(windowName) { NotifyHub(L"NewModalWindow", m_name); }

private:
    const CString m_name;
    const ClientEntry m_entry{[this] { NotifyHub(L"CloseModalWindow", m_name); }};
};
