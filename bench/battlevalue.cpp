/*
 * Times the battle value computed from a set of attributes and the levels of the skills. Tables
 * for the parameters and the skills come first, then the player's own properties arrive as a
 * message, since the call itself passes only the attributes and levels.
 */
#include <benchmark/benchmark.h>

#include "core/Module.h"
#include "core/message.h"
#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Networker.h"
#include "schema/PlayerInfo.h"
#include "shared/attributes/BattleValueManager.h"

using namespace layer;

// A full character: 40 skills, and 200 attributes, among them all those that raise others by percents.
static void BattleValueOfAFullCharacter(benchmark::State& state) {
  headless::config::clearTables();
  std::string rows, skills = "ID Point LvMax LvValue\n";
  // Builds 55 rows, [1] to [55], with a comma before each but the first.
  for (int64_t row = 0; row <= 54; ++row) rows += str(row ? ",[" : "[", row + 1, "]");
  headless::config::setTable("globalSetupText", str("ID\tParam2\nFightValuePara\t[", rows, "]\n"));
  BattleValueManager::SkillLevels levels;
  for (int64_t id = 1; id <= 40; ++id) {
    skills += str(id, " [100,200,7] 10 [0,0,0,0,0,90]\n");
    // Levels stay within 1 to 10, the LvMax of each row: skill 9 has level 10, skill 10 level 1.
    levels[id] = id % 10 + 1;
  }
  headless::config::setTable("SkillBase", skills);
  init_script();

  callByPath("PlayerInfo.reg");
  msg::GS2U_PlayerPropChanged base;
  PropertyList properties;
  for (int64_t id = 1; id <= 200; ++id) {
    base.m_props.push_back({id, 1000 * id, 0});
    properties.set(id, static_cast<double>(100 + id));
  }
  headless::net::receive(base);

  for (auto _ : state) benchmark::DoNotOptimize(BattleValueManager::battleValue(properties, levels));
}
BENCHMARK(BattleValueOfAFullCharacter);
