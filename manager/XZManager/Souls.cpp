/*
 * Holds the account's star souls and hands those in store to SyntheticManager as materials for
 * page 9, building the list anew from the current state at each call.
 */
#include "manager/XZManager/Souls.h"

#include "core/ModuleState.h"
#include "manager/SyntheticManager.h"

namespace XZManager {

const EquipLine soulLine{ConstellationEquipData, ConstellationAttriData};

namespace {
struct State {
  Pieces<msg::LinePiece> souls{29, 30, [](msg::LinePiece& piece) { soulLine.know(piece); }};
};
AccountState<State> state;

const SyntheticManager::Materials materials{
    {.pages = {9}, .all = [] {
       List<SyntheticManager::Piece> pieces;
       for (const auto& soul : state->souls.stored()) {
         pieces.push_back(
             {.id = soul.m_uid, .cfgId = soul.m_cfg_id, .score = soul.m_score, .bound = soul.m_bind == 1});
         // Splits the parts into two groups: part 5 still gives 1, part 6 already gives 2.
         pieces.back().traits[5] = soul.m_part <= 5 ? 1 : 2;
         pieces.back().traits[6] = soul.m_order;
         pieces.back().traits[7] = soul.m_quality;
       }
       return pieces;
     }}};
}  // namespace

const Pieces<msg::LinePiece>& souls() { return state->souls; }

}  // namespace XZManager
