// The classic player in the example world, with its danmu input.
#pragma once

#include "Client/Keyway/Control.h"
#include "Client/Viduvade/DanmukuController.h"
#include "Host/Examples/World.h"
#include "Tests/Orvion/CtrlBar/BarTest.h"

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

constexpr const wchar_t* kEdit = L"edtBulletCurtain";

class DanmuInputTest : public BarTest {
protected:
    DanmuInputTest() { BuildExampleWorld(); }

    void Open(const wchar_t* launchText = kFirstEpisode) {
        Play(launchText);
        if (IsShown(L"btnShowBulletEdit")) Click(L"btnShowBulletEdit");
        TakeReports();
    }
    // Far enough from the last one not to make a double click.
    void Tap(Target target) {
        Advance(600);
        Click(target);
    }
    // Gives what the renderer got, as "text|role|colour|position|level"; empty for nothing.
    std::wstring Send(const wchar_t* text) {
        Click(kEdit);
        Type(text);
        Press(VK_RETURN);
        Advance(5000);
        const auto sent = TakeRecords(L"SendVodDanmu");
        if (sent.empty()) return {};
        std::wstring style = sent[0].substr(sent[0].find(L'|', sent[0].find(L'|') + 1) + 1);
        for (int last = 0; last < 2; ++last) style.resize(style.rfind(L'|'));
        return style;
    }
    // Of the input's reports what they name: the element of a click, the place of an exposure.
    static std::vector<std::wstring> TakeReports() {
        std::vector<std::wstring> names;
        for (const std::wstring& report : TakeRecords(L"ReportClickExposure")) {
            const size_t click = report.find(L"|click|");
            const std::wstring front = report.substr(0, click), name = front.substr(front.rfind(L'|') + 1);
            if (report.find(L"弹幕") != report.npos || name.ends_with(L"提示浮层")) names.push_back(name);
        }
        return names;
    }
};
