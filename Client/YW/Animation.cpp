#include "Client/YW/Animation.h"

#include <cmath>

namespace {

constexpr UINT kStepTimer = 1, kStepMilliseconds = 20;

LONG Between(LONG from, LONG to, double progress) {
    return static_cast<LONG>(std::lround(std::lerp(from, to, progress)));
}

}  // namespace

struct CYWAnimation::Run {
    CComPtr<IYWElement> element;
    SetProgress set;
    OnEnd onEnd;
    int steps, step = 0;
};

void CYWAnimation::Move(IYWElement* element, POINT from, POINT to, int steps, OnEnd onEnd) {
    const auto set = [=](IYWElement& moved, double progress) {
        return moved.SetPosition(Between(from.x, to.x, progress), Between(from.y, to.y, progress));
    };
    Start(element, steps, set, std::move(onEnd));
}

void CYWAnimation::MoveAndSize(IYWElement* element, const RECT& from, const RECT& to, int steps, OnEnd onEnd) {
    const auto set = [=](IYWElement& moved, double progress) {
        const RECT rect{Between(from.left, to.left, progress), Between(from.top, to.top, progress),
                        Between(from.right, to.right, progress), Between(from.bottom, to.bottom, progress)};
        if (const auto window = QueryFor<IYWWnd>(&moved))
            return window->SetWindowRect(rect.left, rect.top, rect.right, rect.bottom);
        moved.SetPosition(rect.left, rect.top);
        return moved.SetSize(Width(rect), Height(rect));
    };
    Start(element, steps, set, std::move(onEnd));
}

void CYWAnimation::Fade(IYWElement* element, int from, int to, int steps, OnEnd onEnd) {
    const auto set = [=](IYWElement& faded, double progress) { return faded.SetOpacity(Between(from, to, progress)); };
    Start(element, steps, set, std::move(onEnd));
}

void CYWAnimation::Start(IYWElement* element, int steps, SetProgress set, OnEnd onEnd) {
    Stop();
    if (!element) return;
    m_run = std::make_shared<Run>(Run{element, set, std::move(onEnd), std::max(std::abs(steps), 1)});
    m_timers.SetInterval(kStepTimer, kStepMilliseconds);
    set(*CComPtr<IYWElement>(element), 0);
}

void CYWAnimation::Stop() {
    m_timers.Erase(kStepTimer);
    m_run.reset();
}

void CYWAnimation::OnTimer(UINT) {
    const std::shared_ptr<Run> run = m_run;
    const HRESULT result = run->set(*run->element, static_cast<double>(++run->step) / run->steps);
    if (run.use_count() == 1) return;  // a handler of the step has stopped it, or ended its owner
    if (SUCCEEDED(result) && run->step < run->steps) return;
    Stop();
    if (SUCCEEDED(result) && run->onEnd) run->onEnd();
}
