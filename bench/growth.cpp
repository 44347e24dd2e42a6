#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/ConfigManager.h"
#include "manager/PetManager.h"
#include "schema/PetManager.h"

namespace {

// 120 pets of which 60 are owned. Nothing can be paid.
void dotsOfAllPets(benchmark::State& state) {
  std::string base = "ID Name Open Consume\n", stars = "ID Star NeedItem\n", awakens = "ID Level NeedItem\n",
              limits = "ID LevelMax StarMax AwakenMax\n";
  msg::GS2U_PetUpdate owned;
  for (int id = 1; id <= 120; ++id) {
    base += str(id, " Pet 1 [[500,10]]\n");
    stars += str(id, " 3 [[500,10]]\n");
    awakens += str(id, " 1 [[501,10]]\n");
    limits += str(id, " [90,100] [5,6] [5,6]\n");
    if (id % 2) owned.m_list.push_back({.m_id = id, .m_level = 1, .m_star = 2});
  }
  init_script();
  for (auto [name, text] : {std::pair<std::string_view, std::string>{"PetBase", base},
                            {"PetStar", stars},
                            {"PetAwaken", awakens},
                            {"PetReincarnation", limits},
                            {"PetLevel", "ID Exp\n1 100\n"},
                            {"PetBreak", "ID MaxLv MaxBL\n0 10 3\n1 20 3\n"},
                            {"PetSublimate", "ID MaxLv NeedItem\n1 9 [[502,10]]\n"},
                            {"PetExpItem", "ID Exp\n21 30\n22 100\n23 500\n"}})
    headless::config::setTable(name, text);
  PetManager::pets.know(owned);
  for (auto _ : state) benchmark::DoNotOptimize(PetManager::pets.redPoint());
  headless::config::clearTables();
}
BENCHMARK(dotsOfAllPets);

}  // namespace
