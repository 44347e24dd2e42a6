/*
 * Times the search for better pieces over all places at once, without any table: the callback
 * derives place and score from the piece's id alone.
 */
#include <benchmark/benchmark.h>

#include "core/start.h"
#include "headless/Networker.h"
#include "schema/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/start/SessionManager.h"

using namespace layer;

namespace {

// 200 pieces in store, 12 worn.
void betterPiecesForAllPlaces(benchmark::State& state) {
  init_script();
  SessionManager::beginSession();
  msg::GS2U_item_bag_list list;
  list.m_bag_list = {{22, 500, 0, {}}, {23, 12, 0, {}}};
  // The comparison serves as the index: ids up to 200 go to bag 22, the last twelve to bag 23.
  for (int64_t id = 1; id <= 212; ++id) list.m_bag_list[id > 200].m_item_list.push_back({id, 7000 + id, 1});
  headless::net::receive(list);
  Pieces<msg::LinePiece> pieces{22, 23, [](auto& piece) {
                                  // Twelve ids in a row cover all 12 parts, so 201 to 212 wear one
                                  // piece each.
                                  piece.m_part = piece.m_uid % 12 + 1;
                                  piece.m_score = piece.m_uid * 7 % 100;
                                }};
  for (auto _ : state) benchmark::DoNotOptimize(pieces.better(&msg::LinePiece::m_part));
}
BENCHMARK(betterPiecesForAllPlaces);

}  // namespace
