// Every scene, in each variant of the player that it belongs to: the parameters of the tests that play them all.
#pragma once

#include "Host/Examples/Stage.h"

#include <algorithm>
#include <ostream>

struct SceneRun {
    const Scene* scene;
    bool highQuality;
};

inline void PrintTo(const SceneRun& run, std::ostream* out) {
    std::string name = run.scene->name;
    std::ranges::replace(name, '-', '_');
    *out << name << (run.highQuality ? "_HighQuality" : "_Classic");
}

inline std::vector<SceneRun> AllRuns() {
    std::vector<SceneRun> runs;
    for (const auto& [name, scene] : GetScenes()) {
        if (scene.variants != Variants::HighQuality) runs.push_back({&scene, false});
        if (scene.variants != Variants::Classic) runs.push_back({&scene, true});
    }
    return runs;
}

inline std::vector<SceneRun> RunsOf(std::initializer_list<const char*> scenes) {
    std::vector<SceneRun> runs = AllRuns();
    std::erase_if(runs, [&](const SceneRun& run) { return std::ranges::find(scenes, run.scene->name) == scenes.end(); });
    return runs;
}
