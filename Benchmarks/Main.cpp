#include "Benchmarks/Goals.h"
#include "Host/Examples/DataFolder.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <string>
#include <vector>

namespace {

struct GoalRow {
    std::string name;
    double limit;
};

std::vector<GoalRow>& Goals() {
    static std::vector<GoalRow> goals;
    return goals;
}

constexpr char kQuickest[] = "quickest";

void Register(const std::string& name, Goal::Benchmark benchmark) {
    benchmark::RegisterBenchmark(name.c_str(), benchmark)
        ->MinWarmUpTime(1e-6)  // one turn, so that what only the first one does counts for neither side
        ->MinTime(0.08)        // many short turns find a quiet moment sooner than a few long ones
        ->Repetitions(20)
        ->ComputeStatistics(kQuickest, [](const std::vector<double>& times) { return std::ranges::min(times); });
}

std::string ReferenceOf(const std::string& goal) {
    return goal + "/reference";
}

// Older releases of the library have another name for it.
template <class Run>
bool HasFailed(const Run& run) {
    if constexpr (requires { run.error_occurred; })
        return run.error_occurred;
    else
        return run.skipped != 0;
}

// One line for each benchmark: its quickest repetition, because other programs can only slow it down.
class QuickestReporter : public benchmark::ConsoleReporter {
public:
    QuickestReporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        for (Run run : runs) {
            if (run.aggregate_name != kQuickest && !HasFailed(run)) continue;
            // No goal is met by a benchmark that failed.
            m_times[run.run_name.function_name] = HasFailed(run) ? std::nan("") : run.GetAdjustedCPUTime();
            run.run_name = {.function_name = run.run_name.function_name};
            ConsoleReporter::ReportRuns({run});
        }
    }
    // 0 when it was not chosen.
    double TimeOf(const std::string& benchmark) { return m_times[benchmark]; }

private:
    std::map<std::string, double> m_times;
};

}  // namespace

Goal::Goal(const char* name, Benchmark measured, Benchmark reference, double limit) {
    Goals().push_back({name, limit});
    Register(name, measured);
    Register(ReferenceOf(name), reference);
}

int main(int count, char** arguments) try {
    // In turns, so that a busy moment of the machine hits both sides of a goal.
    std::string interleaving = "--benchmark_enable_random_interleaving=true";
    std::vector<char*> all(arguments, arguments + count);
    all.insert(all.begin() + 1, interleaving.data());
    int all_count = static_cast<int>(all.size());
    benchmark::Initialize(&all_count, all.data());
    if (benchmark::ReportUnrecognizedArguments(all_count, all.data())) return 2;

    const DataFolder folder;
    QuickestReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);

    bool missed = false;
    for (const GoalRow& goal : Goals()) {
        const double measured = reporter.TimeOf(goal.name), reference = reporter.TimeOf(ReferenceOf(goal.name));
        if (measured == 0 || reference == 0) continue;
        const double ratio = measured / reference;
        const bool ok = ratio <= goal.limit;
        std::printf("goal %s %.3f %g %s\n", goal.name.c_str(), ratio, goal.limit, ok ? "ok" : "missed");
        missed |= !ok;
    }
    return missed;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 2;
}
