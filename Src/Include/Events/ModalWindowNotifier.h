#pragma once

#include "Src/Include/Events/HubTopics.h"

// Tells the client for as long as it lives that a modal window of this name is open.
class CModalWindowNotifier {
public:
    explicit CModalWindowNotifier(const wchar_t* windowName) : m_name(windowName) { NotifyHub(L"NewModalWindow", m_name); }
    ~CModalWindowNotifier() { NotifyHub(L"CloseModalWindow", m_name); }
    CModalWindowNotifier(const CModalWindowNotifier&) = delete;
    CModalWindowNotifier& operator=(const CModalWindowNotifier&) = delete;

private:
    const CString m_name;
};
