// A player in the example world, and the way to its settings.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Host/Examples/World.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using Standin::SetAnswer;

class SettingsTest : public BarTest {
protected:
    SettingsTest() { BuildExampleWorld(); }

    // Afterwards no report is left.
    void Open() {
        MoveOverVideo();
        Hover(L"Btn_PlayConfig");
        Advance(100);
        ASSERT_TRUE(IsShown(L"rbgScale"));
        TakeReports();
    }
    void Leave() {
        Hover(POINT{1, 1});
        Advance(100);
    }
    void Reopen() {
        Leave();
        Open();
    }
    RECT PopupRect() { return RectOf(business::UseHighQualityPlayer() ? L"PlayerSettingHighQuality" : L"PlayerSetting"); }

    // The place in a slider at that share of its thumb's way.
    POINT Along(Name slider, double share) {
        const RECT rect = RectOf(slider);
        return {rect.left + 5 + static_cast<LONG>(share * (Width(rect) - 10)), CenterOf(slider).y};
    }

    // The clicks in the settings, as "module|element|extra".
    static std::vector<std::wstring> TakeReports() {
        const std::wstring page = L"player|player_normalmode|", event = L"|click";
        std::vector<std::wstring> reports;
        for (std::wstring report : TakeRecords(L"ReportClickExposure")) {
            if (!report.starts_with(page) || report.find(L"设置") == report.npos) continue;
            reports.push_back(report.erase(report.find(event), event.size()).substr(page.size()));
        }
        return reports;
    }
};
