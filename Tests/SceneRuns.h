// Every scene, in each variant of the player that it belongs to: the parameters of the tests that play them all.
#pragma once

#include "Host/Examples/Stage.h"

#include <algorithm>
#include <ostream>

struct SceneRun {
    const Scene* scene;
    bool highQuality;
    size_t part = 0, parts = 1;  // a sweep that takes long is several cases

    bool Includes(size_t step) const { return step % parts == part; }
};

inline void PrintTo(const SceneRun& run, std::ostream* out) {
    std::string name = run.scene->name;
    std::ranges::replace(name, '-', '_');
    *out << name << (run.highQuality ? "_HighQuality" : "_Classic");
    if (run.parts > 1) *out << '_' << run.part + 1;
}

inline std::vector<SceneRun> AllRuns() {
    std::vector<SceneRun> runs;
    for (const auto& [name, scene] : GetScenes()) {
        if (scene.variants != Variants::HighQuality) runs.push_back({&scene, false});
        if (scene.variants != Variants::Classic) runs.push_back({&scene, true});
    }
    return runs;
}

inline std::vector<SceneRun> RunsOf(std::initializer_list<const char*> scenes, size_t parts) {
    std::vector<SceneRun> runs;
    for (const SceneRun& run : AllRuns())
        for (size_t part = 0; part < parts; ++part)
            if (std::ranges::find(scenes, run.scene->name) != scenes.end())
                runs.push_back({run.scene, run.highQuality, part, parts});
    return runs;
}
