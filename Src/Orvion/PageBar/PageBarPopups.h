// The four popups that only the page bottom bar has. The bar's page opens and closes them, and their own pages place them.
#pragma once

#include "Src/Include/Player/BarPopup.h"

#include <map>
#include <memory>

class IPlayerWindow;
class JsBridge;
class PageBar;

class PageBarPopups final : private BarCompanion {
public:
    PageBarPopups(IPlayerWindow& player, IBarPopups& bars, const PageBar& bar);
    ~PageBarPopups();

    void AddNatives(JsBridge& barBridge);
    void OnBarReady();
    void OnPlaySpeedChanged(float rate);

private:
    // By this number the package that they share knows its window.
    enum Type { DANMU_SETTING = 2, SPEED, DANMU_EMOJI, DANMU_EFFECT };
    class Window;

    Window& Ensure(Type type);
    bool IsVisible(Type type) const;

    bool KeepsBarShown(BarSide side) const override;
    void OnBarPopupsHidden(BarSide side) override;
    bool HasInputPopup(bool underCursor) const override;
    void CloseInputPopup() override;

    IPlayerWindow& m_player;
    const PageBar& m_bar;
    std::map<Type, std::unique_ptr<Window>> m_windows;
};
