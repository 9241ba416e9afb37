#include "Benchmarks/Goals.h"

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

std::string ReferenceOf(const std::string& goal) { return goal + "/reference"; }

// One line for each benchmark: the middle one of its repetitions.
class MedianReporter : public benchmark::ConsoleReporter {
public:
    MedianReporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        for (Run run : runs) {
            if (run.aggregate_name != "median" && !run.error_occurred) continue;
            // No goal is met by a benchmark that failed.
            m_times[run.run_name.function_name] = run.error_occurred ? std::nan("") : run.GetAdjustedCPUTime();
            run.run_name.repetitions.clear();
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
    benchmark::RegisterBenchmark(name, measured)->Repetitions(5);
    benchmark::RegisterBenchmark(ReferenceOf(name).c_str(), reference)->Repetitions(5);
}

int main(int count, char** arguments) {
    // In turns, so that a busy moment of the machine hits both sides of a goal.
    std::string interleaving = "--benchmark_enable_random_interleaving=true";
    std::vector<char*> all(arguments, arguments + count);
    all.insert(all.begin() + 1, interleaving.data());
    int all_count = static_cast<int>(all.size());
    benchmark::Initialize(&all_count, all.data());
    if (benchmark::ReportUnrecognizedArguments(all_count, all.data())) return 2;

    MedianReporter reporter;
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
}
