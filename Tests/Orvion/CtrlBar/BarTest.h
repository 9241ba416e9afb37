// What the tests of both bars share: the media control's side of the talk, and an ear at the hub and at the data report.
#pragma once

#include "Client/Viduvade/Control.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Tests/PlayerTest.h"
#include "Windows/ComObject.h"

#include <gmock/gmock.h>

using Standin::FireCtrlEvent;
using Standin::TakeRecords;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

constexpr const wchar_t* kVideo = L"zelvan://sso/vid=a0012";
constexpr POINT kVideoPoint{700, 500};

class BarTest : public PlayerTest {
protected:
    void Report(MediaEvent event, CommandId command, LONG value) { FireCtrlEvent(event, {static_cast<ULONG>(command), value}); }

    // This brings the bars that float.
    void MoveOverVideo() {
        const POINT middle = CenterOf(L"PlayerContainer");
        for (LONG step = 0; step < 8; ++step) Hover(POINT{middle.x + 10 * step, middle.y});
    }
    void Resize(LONG width) {
        SetWindowPos(PlayerWindow(), nullptr, 0, 0, width, 600, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        Advance(100);
    }
    void ShowGifts(bool show) {
        FireCtrlEvent(MediaEvent::ButtonImage, {static_cast<ULONG>(CommandId::Gift), L""});
        for (const CommandId command : {CommandId::Gift, CommandId::GiftEffect})
            Report(MediaEvent::CommandVisible, command, show);
    }
    std::wstring Vid() {
        CComBSTR vid;
        m_media->GetVid(&vid);
        return vid.Text();
    }
    int Second() {
        LONG milliseconds = 0;
        m_media->GetCurrentPlayTime(&milliseconds);
        return milliseconds / 1000;
    }
    LONG Volume() {
        LONG volume = -1;
        m_media->GetVolume(&volume);
        return volume;
    }

    const CComPtr<ICtrl> m_media = ZV_GetMainMediaCtrl();
};

// The values that one name of the hub has carried.
struct HubEar {
    explicit HubEar(const wchar_t* name) {
        topics.On(name, [this](const CString& value) { values.push_back(value.Str()); });
    }
    std::vector<std::wstring> values;
    HubTopics topics;
};

// Writes down what each control of one bar is described as.
struct ElementReports final : IUnknownImpl<IDataReport> {
    explicit ElementReports(const wchar_t* module) : bar(module) {
        GetProcessObjectRegistry()[1] = static_cast<IDataReport*>(this);
    }
    ~ElementReports() { GetProcessObjectRegistry()[1] = nullptr; }
    HRESULT SetElementReport(IYWElement*, const ElementReport& report) override {
        latest = report;
        std::wstring text = report.policy == ReportPolicy::Click ? L"click" : L"shown";
        for (const auto& [key, value] : report.parameters) {
            if (key == L"mod_id" && value != bar) return S_OK;
            if ((key == L"title" || key == L"status" || key == L"remark") && !value.IsEmpty())
                text += (key == L"remark" ? L" /" : L" ") + value.Str();
        }
        texts.push_back(text);
        return S_OK;
    }
    HRESULT SetPageId(IYWElement*, const wchar_t*) override { return S_OK; }
    HRESULT SetPageParameter(IYWElement*, const wchar_t*, const wchar_t*) override { return S_OK; }
    HRESULT AddReportWindow(IYWElement* window, int) override { return windows.push_back(GetElementName(window).Str()), S_OK; }
    HRESULT Refresh() override { return S_OK; }

    const CString bar;
    std::vector<std::wstring> texts, windows;
    ElementReport latest;
};
