// Speed goals. Machines differ, so each compares two benchmarks of the same run:
//
//     const Goal kDecode("decode-jpeg", DecodeWithPicture, DecodeWithLibrary, 1.1);
//
// `./run --benchmark` ends with a line for each: goal NAME MEASURED LIMIT ok, or missed.
#pragma once

#include <benchmark/benchmark.h>

class Goal {
public:
    using Benchmark = void (*)(benchmark::State& state);

    // At best `measured` takes `limit` times as long as `reference`. The goal makes both known to the run.
    Goal(const char* name, Benchmark measured, Benchmark reference, double limit);
};
