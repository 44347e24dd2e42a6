/*
 * Times the lookup of one node by its path in a scene where the counts of 400 cells on four pages
 * have been given texts beforehand.
 */
#include <benchmark/benchmark.h>

#include "host/Screens.h"

using namespace layer;

namespace {

UIScene bag() {
  UIScene scene = ScriptCallHost::TryOpenUIScene("BagPanel", 1);
  for (int page = 0; page < 4; ++page)
    for (int cell = 0; cell < 100; ++cell)
      scene.child(str("Pages/", page, "/Cell", cell, "/Count")).setText(cell);
  return scene;
}

void nodeByPath(benchmark::State& state) {
  UIScene scene = bag();
  for (auto _ : state) benchmark::DoNotOptimize(scene.child("Pages/3/Cell20/Count"));
}
BENCHMARK(nodeByPath);

}  // namespace
