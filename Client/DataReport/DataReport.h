// The client's data-report object. It reports clicks and exposures of elements by itself, once they are described to it.
#pragma once

#include "Client/Answers.h"
#include "Client/YW/Interfaces.h"
#include "Windows/Text.h"

#include <utility>
#include <vector>

enum class ReportPolicy { Click = 1, Exposure = 3 };
constexpr int kSecondPolicyOfExposure = 2;

struct ElementReport {
    CString id = L"button";
    CString secondIdentifier{};  // a button has none
    int flag = 0;
    ReportPolicy policy = ReportPolicy::Click;
    int secondPolicy = 0;                                   // 0: none
    std::vector<std::pair<CString, CString>> parameters{};  // in this order
};

// What it knows of the session and the computer.
enum class ReportText { UserSession, AppStartTime, CurrentTime, OqtaExperimentId, WifiMac, WifiSsid };

struct IDataReport : virtual IUnknown {
    static constexpr IID Iid = "{5C0B8E0D-3C0F-4B6B-9F6E-2A1D7C4E9B30}"_guid;
    virtual HRESULT SetElementReport(IYWElement* element, const ElementReport& report) = 0;
    virtual HRESULT SetPageId(IYWElement* page, const wchar_t* id) = 0;
    virtual HRESULT SetPageParameter(IYWElement* page, const wchar_t* key, const wchar_t* value) = 0;
    virtual HRESULT AddReportWindow(IYWElement* root, int on = 1) = 0;  // the window's elements are reported too
    virtual HRESULT Refresh() = 0;                                      // what is on the screen has changed

    HRESULT SetSecondIdentifier(IYWElement*, const wchar_t* id) { return Standin::Keep(L"SetSecondIdentifier", {id}); }
    HRESULT SetOption33(IYWElement*, int value) { return Standin::Keep(L"SetOption33", {value}); }
    virtual CString GetText(ReportText) { return {}; }
    // Reports at once what the object cannot see by itself.
    HRESULT ReportElementEvent(IYWElement*, const ElementReport& event) {
        CString parameters;
        for (const auto& [key, value] : event.parameters) parameters += key + L"=" + value + L";";
        return Standin::Keep(L"ReportElementEvent", {event.id, event.policy, parameters});
    }
};
