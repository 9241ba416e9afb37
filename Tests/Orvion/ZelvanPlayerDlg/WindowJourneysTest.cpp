// Whatever the player's window goes through, as a normal window with the same panels it stands where it stood. A seed chooses
// the screen, the place and the steps. ORVION_RANDOM_SEED gives the first one, ORVION_JOURNEYS how many are taken.
#include "Client/Plexa/Control.h"
#include "Client/Viduvade/Control.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerWindow.h"
#include "Tests/PlayerTest.h"
#include "Windows/Messages.h"
#include "Windows/Rectangles.h"

#include <random>

namespace {

// The size is that of one monitor; several of them stand side by side. Journeys keep the address
// of an entry of kScreens as its identity, so equal sizes in two entries are still two screens.
struct Screen {
    SIZE size;
    int monitors = 1;
};
constexpr Screen kScreens[] = {{{1366, 768}}, {{1440, 900}}, {{1600, 900}}, {{1920, 1080}}, {{2560, 1440}}, {{1920, 1080}, 2}};
constexpr float kScales[] = {0.75, 1, 1.25, 1.5, 1.75, 2};
constexpr SIZE kLeastVideo{590, 328};  // layout units; with less the high-quality player is tiny
constexpr LONG kPanelWidth = 350;
constexpr unsigned kJourneysOfOneRun = 50;
// The repeated zero makes folded episodes twice as likely as any other height.
constexpr int kEpisodesHeights[] = {0, 0, 60, 156, 200};

// The comparison makes it usable as the key of a map.
struct Panels {
    bool docked = false;
    int below = 0;
    auto operator<=>(const Panels&) const = default;
};

using Span = std::pair<LONG, LONG>;
LONG GetLength(const Span& span) {
    return span.second - span.first;
}
// One pixel of difference per edge is allowed, because scaling cuts off fractions.
bool IsAlmost(const RECT& a, const RECT& b) {
    const auto near = [](LONG x, LONG y) { return std::abs(x - y) <= 1; };
    return near(a.left, b.left) && near(a.top, b.top) && near(a.right, b.right) && near(a.bottom, b.bottom);
}

// Each panel changes the window along one axis.
struct Stood {
    std::map<bool, Span> across;  // with the right panel or without
    std::map<int, Span> down;     // by the height of the episodes
};

// One object makes many journeys, so Travel and Begin have to reset whatever a journey leaves
// behind. Steps act on the player, Look compares it with what was noted earlier, and GoHome brings
// it back to the normal window with the panels of the start.
class WindowJourneysTest : public PlayerTest, public testing::WithParamInterface<unsigned> {
protected:
    // Answers what went wrong; empty when all is well.
    std::string Travel(unsigned seed) {
        m_random.seed(seed);
        m_steps.clear();
        m_stood.clear();
        m_wasWhole.clear();
        m_docked.reset();
        m_fault.clear();
        m_isRepeatable = true;
        Begin();
        const int count = 1 + Below(8);
        std::vector<unsigned> seeds;
        // One seed per step, drawn in advance. Reseeding before each step makes every round choose
        // the same ones, however many numbers the step before it used up.
        for (int i = 0; i < count; ++i) seeds.push_back(m_random());
        for (int round = 0; round < 3 && m_fault.empty(); ++round) {
            Note("round %d", round + 1);
            m_move = 0;
            for (const unsigned step : seeds) {
                m_random.seed(step);
                TakeStep();
                Look();
                // The way home is still taken after a fault, but Complain keeps the first message.
                if (!m_fault.empty()) break;
            }
            GoHome();
            // The first began where the user had put it, and may have brought it another place; the next begins there.
            if (round < 2) m_end = PlayerRect();
            // After the first two rounds m_end was set just above, so this compares something new
            // only after the third: its end with that of the second. A window that creeps by a few
            // pixels per round is caught here.
            if (m_isRepeatable && !IsAlmost(PlayerRect(), m_end)) Complain("drifts");
        }
        return m_fault.empty() ? "" : m_steps + m_fault;
    }

private:
    // Gives 0 to limit - 1, so the limit has to be at least 1.
    int Below(int limit) { return std::uniform_int_distribution(0, limit - 1)(m_random); }
    template <class T, size_t N>
    const T& Any(const T (&choices)[N]) {
        return choices[Below(N)];
    }
    template <class... Values>
    void Note(const char* format, const Values&... values) {
        // Longer lines are cut off. The values go through a C format, so strings have to be passed
        // as c_str().
        char line[200];
        std::snprintf(line, sizeof line, format, values...);
        m_steps += std::string(line) + '\n';
    }
    void Complain(const std::string& what) {
        // What goes wrong after the first fault is often just its consequence, so only the first
        // is kept.
        if (m_fault.empty()) m_fault = what + ": " + Text(PlayerRect());
    }
    static std::string Text(const RECT& rect) {
        return testing::PrintToString(std::array{rect.left, rect.top, rect.right, rect.bottom});
    }

    const PlayerView& View() { return FindPlayerWindow()->GetView(); }
    bool IsNormal() { return View().onScreen && View().mode == WindowMode::Normal && !View().maximized; }
    // Cuts off the fraction: 350 units at 0.75 are 262 pixels.
    LONG Pixels(LONG units) const { return static_cast<LONG>(units * m_scale); }
    RECT WorkArea() { return base::GetWindowWorkArea(PlayerWindow()); }
    void Execute(CommandId command) { ZV_GetMainMediaCtrl()->ExecuteCommand(command); }

    void SetScreen(const Screen& screen) {
        m_screen = &screen;
        m_monitors.clear();
        for (int i = 0; i < screen.monitors; ++i) {
            // The second monitor lies to the right or, with negative coordinates, to the left: at
            // 1920 wide it spans -1920 to 0.
            const LONG left = (m_secondIsLeft ? -i : i) * screen.size.cx, right = left + screen.size.cx;
            // Only the first monitor gives up a strip of 40 units at the bottom. At a scale of 1.5
            // that leaves 1020 of 1080 pixels.
            m_monitors.push_back({.area = {left, 0, right, screen.size.cy},
                                  .work = {left, 0, right, screen.size.cy - (i ? 0 : Pixels(40))},
                                  .scale = m_scale});
        }
        Standin::SetMonitors(m_monitors);
        Note("  %d x %d, %d monitors", screen.size.cx, screen.size.cy, screen.monitors);
    }

    void Begin() {
        const Screen& screen = Any(kScreens);
        m_scale = Any(kScales);
        m_highQuality = Below(4) > 0;
        m_secondIsLeft = Below(2);
        SetScreen(screen);
        m_placedOn = m_homeScreen = &screen;
        // Has to be set before Recreate, so that the new player is made as the chosen kind.
        Standin::SetAnswer(L"UseHighQualityPlayer", m_highQuality);
        Recreate();
        Play(L"zelvan://sso/vid=a0012");
        m_episodes = m_highQuality ? Standin::FindScriptPage("video-episodes") : nullptr;
        if (m_episodes) m_episodes->Native("windowReady");
        Note("%s, %d %%", m_highQuality ? "high quality" : "classic", static_cast<int>(m_scale * 100));
        if (Below(3)) ToggleRightPanel();
        m_moves.clear();
        m_move = 0;
        if (Below(3)) MoveByUser();
        // The opening move is not part of the rounds. With the list empty again, the first round
        // chooses its own places and the later ones repeat them.
        m_moves.clear();
        m_home = GetPanels();
        Look();
    }

    // Somebody has moved or sized it. A place belongs to the screen on which it was given, along each axis.
    void TakeNewPlace() {
        const RECT rect = PlayerRect();
        const bool isAllNew =
            rect.left != m_last.left && rect.right != m_last.right && rect.top != m_last.top && rect.bottom != m_last.bottom;
        // On a screen other than the one it was placed on, a change of all four edges makes the
        // place belong to the present screen. If just the right edge was dragged, the other edges
        // still come from the old screen, so the place belongs to none and the checks that need
        // its own screen are left out.
        if (m_placedOn != m_screen) m_placedOn = isAllNew ? m_screen : nullptr;
        m_stood.clear();
        m_wasWhole.clear();
    }

    Panels GetPanels() { return {View().panelDocked, m_episodes ? m_episodes->Native("getWindowHeight").Int() : 0}; }

    void SetEpisodes(int height) {
        if (m_episodes) m_episodes->Native("updateWindowHeight", height);
    }
    // As the client's page does, which has no room there.
    void FoldEpisodesOfTinyPlayer() {
        if (m_episodes && m_episodes->Native("getWindowMode").Int() == 2) SetEpisodes(0);
    }
    void ToggleRightPanel() {
        if (View().IsMiniOrFullScreen()) return;
        // The change is wanted, so Look must accept the next state instead of reporting it.
        m_docked.reset();
        NotifyHub(L"ShowRightPanel", View().panelDocked ? L"0" : L"1");
    }

    // Somewhere on the screen or partly outside, in a size that keeps it a normal window.
    void MoveByUser() {
        if (!IsNormal()) return;
        // The first round adds a place here, and later rounds find it at the same index. That is
        // why m_move goes back to 0 at the start of each round.
        if (m_move == m_moves.size()) m_moves.push_back(ChoosePlace());
        const RECT& to = m_moves[m_move++];
        MoveWindow(PlayerWindow(), to.left, to.top, Width(to), Height(to), TRUE);
        Note("  the user puts it to %s", Text(PlayerRect()).c_str());
        TakeNewPlace();
        m_docked.reset();  // a tiny player has no panel
    }
    RECT ChoosePlace() {
        const RECT before = PlayerRect(), work = m_monitors[Below(static_cast<int>(m_monitors.size()))].work;
        SIZE size{Width(before), Height(before)};
        // Half of the moves keep the size. The others take one from just above the least up to
        // just below the work area, along each axis that has room for it.
        if (Below(2)) {
            // The panels come on top of the least video: at a scale of 1 with the right panel, 590
            // + 350 + 1 = 941 wide. The extra pixel makes up for the cut-off fraction.
            const SIZE least = m_highQuality ? SIZE{Pixels(kLeastVideo.cx + (View().panelDocked ? kPanelWidth : 0)) + 1,
                                                    Pixels(kLeastVideo.cy + GetPanels().below) + 1}
                                             : SIZE{Pixels(720) + 1, Pixels(415) + 1};
            if (least.cx < Width(work)) size.cx = least.cx + Below(Width(work) - least.cx);
            if (least.cy < Height(work)) size.cy = least.cy + Below(Height(work) - least.cy);
        }
        const LONG grip = 200;
        // Flush left, flush right, centred, anywhere inside, then hanging out: 200 pixels left on
        // the left side, 200 pixels over the right edge, and 200 left on the right side. The lower
        // limit of 1 keeps Below valid when the window is as wide as the work area.
        const LONG lefts[] = {work.left,
                              work.right - size.cx,
                              (work.left + work.right - size.cx) / 2,
                              work.left + Below(std::max(Width(work) - size.cx, 1)),
                              work.left - size.cx + grip,
                              work.right - size.cx + grip,
                              work.right - grip};
        const LONG tops[] = {work.top,
                             work.bottom - size.cy,
                             (work.top + work.bottom - size.cy) / 2,
                             work.top + Below(std::max(Height(work) - size.cy, 1)),
                             work.bottom - size.cy + grip,
                             work.bottom - grip,
                             work.top - 20};
        // No place starts more than 20 pixels above the work area, not even a centred window that
        // is taller than it.
        return RectAt({Any(lefts), std::max(Any(tops), work.top - 20)}, size);
    }

    // By its picture, an edge or a corner to any point of the screen. Where that leads depends on where it stood.
    void DragByUser() {
        const RECT rect = PlayerRect(), work = WorkArea();
        if (View().IsFullScreen() || View().maximized || !View().onScreen) return;
        // With the rows below this gives nine points to take hold of: four corners, four edges and
        // the middle of the picture.
        const LONG columns[] = {rect.left + 1, (rect.left + rect.right) / 2, rect.right - 2};
        const LONG rows[] = {rect.top + 1, (rect.top + rect.bottom) / 2, rect.bottom - 2};
        const POINT from{Any(columns), Any(rows)}, to{work.left + Below(Width(work)), work.top + Below(Height(work))};
        const bool wasNormal = IsNormal();
        // A window may hang out of the work area, and then the chosen point cannot be pressed
        // there.
        if (!PtInRect(&work, from)) return;
        Advance(1000);  // no double click
        Drag(from, to);
        Note("  from %d,%d to %d,%d", from.x, from.y, to.x, to.y);
        if (wasNormal && View().mode == WindowMode::Tiny) Execute(CommandId::LeaveMiniMode);  // it was made too small
        // A drag starts from where the window happens to stand, so the same step may end elsewhere
        // in the next round. The comparison between rounds is given up for this journey; the other
        // checks stay.
        m_isRepeatable = false;
        TakeNewPlace();
        m_docked.reset();
    }

    void EnterMiniMode() {
        const bool wasNormal = IsNormal();
        Execute(CommandId::EnterMiniMode);
        // Has to come before the measuring, or open episodes would count towards the height.
        FoldEpisodesOfTinyPlayer();
        const RECT rect = PlayerRect();
        if (!wasNormal || !m_highQuality) return;
        if (FitInto(rect, WorkArea()) != rect) Complain("the tiny player is not on the screen");
        // The target is built on the window's own corner, so only the size is compared: 720 by 405
        // pixels at a scale of 1.5.
        if (!IsAlmost(rect, RectAt({rect.left, rect.top}, {Pixels(480), Pixels(270)}))) Complain("it is not tiny");
    }

    void TakeStep() {
        // A step that is listed twice is twice as likely. Many of them do nothing in some states,
        // such as restoring a normal window.
        const std::pair<const char*, std::function<void()>> steps[] = {
            {"full screen", [this] { Execute(CommandId::FullScreen); }},
            {"full screen", [this] { Execute(CommandId::FullScreen); }},
            {"maximise", [this] { Execute(CommandId::Maximize); }},
            {"restore", [this] { Execute(CommandId::Restore); }},
            {"minimise", [this] { Execute(CommandId::Minimize); }},
            {"minimise and back", [this] { Execute(CommandId::Minimize), m_client.model->FocusToTop(); }},
            {"mini mode", [this] { EnterMiniMode(); }},
            {"leave mini mode", [this] { Execute(CommandId::LeaveMiniMode); }},
            {"right panel", [this] { ToggleRightPanel(); }},
            {"right panel", [this] { ToggleRightPanel(); }},
            {"episodes", [this] { SetEpisodes(Any(kEpisodesHeights)); }},
            {"episodes", [this] { SetEpisodes(Any(kEpisodesHeights)); }},
            {"hidden by the host", [this] { m_client.model->SetHostHidden(TRUE), m_client.model->SetHostHidden(FALSE); }},
            {"switched off and on",
             [this] {
                 m_client.model->OnSwitchDisplayOfZelvanPlayerDlg(FALSE);
                 // Off and on in one step, so the player has to return to its old place by itself.
                 m_client.model->OnSwitchDisplayOfZelvanPlayerDlg(TRUE);
             }},
            {"next video", [this] { m_client.Play(Below(2) ? L"zelvan://sso/vid=a0012" : L"zelvan://sso/vid=other"); }},
            {"user", [this] { MoveByUser(); }},
            {"small player dragged",
             [this] {
                 if (View().IsMini() || View().mode == WindowMode::Tiny)
                     SetWindowPos(PlayerWindow(), nullptr, 10 * Below(50), 10 * Below(50), 0, 0, SWP_NOSIZE | SWP_NOZORDER);
             }},
            {"drag", [this] { DragByUser(); }},
            {"drag", [this] { DragByUser(); }},
            {"another screen", [this] { SetScreen(Any(kScreens)); }},
            {"another screen", [this] { SetScreen(Any(kScreens)); }},
            {"closed and played again",
             [this] {
                 m_client.model->Close();
                 Play(L"zelvan://sso/vid=a0012");
                 m_docked.reset();
             }},
            {"shape of the video",
             [this] {
                 // Another shape may change the size, so the old standing places are forgotten
                 // first.
                 if (IsNormal()) TakeNewPlace();
                 NotifyHub(L"VideoScaleChange", Below(2) ? L"1920_1080" : L"4_3");
             }},
        };
        const auto& [name, take] = Any(steps);
        Note("%s", name);
        take();
        // The messages of the step are handled first, because they decide whether the player is
        // tiny and its episodes have to be folded.
        Standin::PumpMessages();
        FoldEpisodesOfTinyPlayer();
    }

    void GoHome() {
        Note("home");
        // The screen comes first and the panels last: the right panel is not toggled in mini mode
        // or on the full screen, so those have to be left before.
        SetScreen(*m_homeScreen);
        m_client.model->FocusToTop();
        Execute(CommandId::LeaveFullScreen);
        if (View().maximized) Execute(CommandId::Restore);
        if (View().IsMini() || View().mode == WindowMode::Tiny) Execute(CommandId::LeaveMiniMode);
        SetEpisodes(m_home.below);
        if (View().panelDocked != m_home.docked) ToggleRightPanel();
        Look();
        // A maximised window is let pass here; Look has then compared nothing, as it does so for
        // normal windows only.
        if (!IsNormal() && m_fault.empty() && !View().maximized) Complain("does not come home");
    }

    void Look() {
        Standin::PumpMessages();
        // m_last is renewed even for a window that is not normal, as TakeNewPlace measures the
        // next move against it.
        const RECT rect = m_last = PlayerRect(), work = WorkArea(), video = View().video;
        const Panels panels = GetPanels();
        Note("    %s%s, %s, %d below", Text(rect).c_str(), IsNormal() ? "" : " (not normal)", panels.docked ? "docked" : "folded",
             panels.below);
        if (!IsNormal()) return;
        // Without a remembered state, after a toggle for example, the present one is taken as
        // right.
        if (m_docked.value_or(panels.docked) != panels.docked) Complain("its panel has changed over");
        m_docked = panels.docked;
        Stood& stood = m_stood[m_screen];
        // try_emplace notes the first sight and afterwards returns the old one, separately for
        // each axis. If the docked width was seen with folded episodes and the height for 60
        // without the right panel, the rectangle for both together is already known before it is
        // ever seen.
        const Span across = stood.across.try_emplace(panels.docked, rect.left, rect.right).first->second;
        const Span down = stood.down.try_emplace(panels.below, rect.top, rect.bottom).first->second;
        const RECT stoodAt{across.first, down.first, across.second, down.second};
        if (!IsAlmost(stoodAt, rect)) return Complain("stood at " + Text(stoodAt));

        const LONG grip = Pixels(40);
        const RECT title{rect.left, rect.top, rect.right, rect.top + grip};
        RECT seen;
        IntersectRect(&seen, &title, &work);
        // A piece of at least 40 by 40 units of the upper strip has to be on the work area, so
        // that the window can still be taken hold of.
        if (Width(seen) < grip || Height(seen) < grip) Complain("is out of reach");

        RECT desktop;
        for (const auto& monitor : m_monitors) UnionRect(&desktop, &desktop, &monitor.work);
        const bool isWhole = FitInto(rect, desktop) == rect;
        // The classic player is not expected to fit when the work area is below 720 by 415 units.
        // At a scale of 2 that is 1440 pixels, too wide for a screen of 1366.
        const bool hasRoom = m_highQuality || (Pixels(720) <= Width(work) && Pixels(415) <= Height(work));
        // Noted only on the screen the place belongs to. On the others the note is merely
        // compared, and panels not yet seen there count as not whole.
        if (m_screen == m_placedOn) m_wasWhole[panels] = isWhole;
        if (m_wasWhole[panels] && !isWhole && hasRoom) Complain("stood wholly on its own screen");

        // Beside a panel the video keeps its size as far as the screen had room.
        const auto bareAcross = stood.across.find(false);
        const auto bareDown = stood.down.find(0);
        // The size without panels is the measure, so both bare spans have to be known first.
        if (!m_highQuality || m_screen != m_placedOn || bareAcross == stood.across.end() || bareDown == stood.down.end()) return;
        // With a bare width of 1800 on a work area of 1920 at a scale of 1, the panel leaves 1570,
        // and 1568 are demanded. The 2 pixels allow for rounding.
        const LONG width = std::min(GetLength(bareAcross->second), Width(work) - Pixels(kPanelWidth)) - 2;
        // For the height no more than the least video is demanded. On 1366 by 768 at a scale of 2
        // with 200 units below, the 688 pixels of the work area leave 288, so 286 are enough.
        const LONG height =
            std::min({GetLength(bareDown->second), Pixels(kLeastVideo.cy), Height(work) - Pixels(panels.below)}) - 2;
        if (Width(video) < width || Height(video) < height) Complain("squeezes its video to " + Text(video));
    }

    std::mt19937 m_random;
    float m_scale = 1;
    bool m_highQuality = false, m_secondIsLeft = false;
    std::vector<Standin::MonitorRecord> m_monitors;
    // Null in the classic player, which has no such page; its episodes then count as 0 high.
    CComPtr<Standin::PlayedPage> m_episodes;
    const Screen *m_screen{}, *m_homeScreen{}, *m_placedOn{};  // the last: where the user last moved or sized it
    std::map<const Screen*, Stood> m_stood;                    // since then
    std::map<Panels, bool> m_wasWhole;                         // there
    std::optional<bool> m_docked;                              // unless somebody has toggled it
    std::vector<RECT> m_moves;                                 // by the user, the same in each round
    size_t m_move = 0;
    Panels m_home;
    bool m_isRepeatable = true;
    // The rectangle at the last Look, and the one at the end of the last round that set it.
    RECT m_last, m_end;
    std::string m_steps, m_fault;
};

TEST_P(WindowJourneysTest, TheNormalWindowStandsWhereItStood) {
    const char* const wanted = std::getenv("ORVION_JOURNEYS");
    const unsigned count = wanted ? static_cast<unsigned>(std::strtoul(wanted, nullptr, 10)) : kJourneysOfOneRun;
    unsigned missed = 0;
    // A single journey can be repeated by giving its seed as the first one and 1 as the count.
    for (unsigned seed = GetParam(); seed < GetParam() + count; ++seed) {
        const std::string fault = Travel(seed);
        // Every journey with a fault is counted, but only the first five print their steps.
        if (!fault.empty() && ++missed <= 5) ADD_FAILURE() << "seed " << seed << '\n' << fault;
    }
    EXPECT_EQ(missed, 0) << "of " << count << " journeys";
}

std::vector<unsigned> FirstSeeds() {
    if (const char* given = std::getenv("ORVION_RANDOM_SEED")) return {static_cast<unsigned>(std::strtoul(given, nullptr, 10))};
    // The starts lie one run apart, so with the usual count the four tests cover the seeds 0 to
    // 199 without overlap. A larger count makes them overlap.
    return {0, kJourneysOfOneRun, 2 * kJourneysOfOneRun, 3 * kJourneysOfOneRun};
}

INSTANTIATE_TEST_SUITE_P(FromSeed, WindowJourneysTest, testing::ValuesIn(FirstSeeds()), testing::PrintToStringParamName());

}  // namespace
