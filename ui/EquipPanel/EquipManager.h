#pragma once
#include <optional>
#include <string>

#include "CommonClass/TipsButton.h"
#include "Config/Table.h"
#include "core/List.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/PropertyList.h"
#include "schema/GetItemShowManager.h"
#include "schema/ItemBagBaseClass.h"

// The player's equipment, worn at the positions 1 to 13 or in the bag.
namespace EquipManager {

// The attributes of a table's column: rows of an id and a value.
inline PropertyList List2KV(const List<List<int64_t>>& rows) {
  PropertyList properties;
  for (const auto& row : rows) properties.set(row[0], static_cast<double>(row[1]));
  return properties;
}

// What the worn suit, the inlaid gems and the whole equipment add.
inline PropertyList GetSuitBaseProp() { return notBuilt(); }
inline PropertyList GetAllGemProps() { return notBuilt(); }
inline PropertyList GetEquipSystemProps() { return notBuilt(); }
inline double EquipAVGLevel() { return notBuilt(); }

// A position keeps what was done to it, whatever is worn there.
struct Position {
  int64_t m_pos = 0;
  int64_t m_equid = 0;  // 0: nothing is worn
  int64_t m_intensity_lv = 0, m_add_lv = 0;
  int64_t m_suit_lv = 0;  // 0 to 3
  struct Gem {
    int64_t m_pos = 0, m_gem_uid = 0;
  };
  List<Gem> m_gem_list = {};
  int64_t m_gem_refine_lv = 0, m_gem_refine_exp = 0;
};
inline const List<Position>& GetOnEquipPosData() { return notBuilt(); }
inline Found<Position> GetOnEquipPosData(int64_t /*position*/) { return notBuilt(); }
inline Found<Position> GetPosDataById(int64_t /*uid*/) { return notBuilt(); }   // where that piece is worn
inline int64_t GetOnEquipPosScore(int64_t /*position*/) { return notBuilt(); }  // 0 for an empty one

// A piece that the player holds, worn or not.
inline Found<msg::EquipPiece> GetEquipData(int64_t /*uid*/) { return notBuilt(); }
inline Found<msg::BagItemRecord> GetItemById(int64_t /*uid*/) { return notBuilt(); }
inline bool IsEquipOn(int64_t /*uid*/) { return notBuilt(); }
inline int64_t GetEquipCharacter(int64_t /*uid*/) { return notBuilt(); }
inline int64_t GetEquipStar(int64_t /*uid*/) { return notBuilt(); }
inline std::string GetEquipDataString(int64_t /*uid*/) { return notBuilt(); }  // what a chat link tells

// Scores, which are compared as better when they are greater: of a piece, of one as a table has it, of random
// attributes, and of one place in the table of scores.
inline int64_t EScore(const msg::EquipPiece&) { return notBuilt(); }
inline int64_t GetEquipBaseScore(int64_t /*itemId*/, int64_t /*quality*/, int64_t /*star*/) {
  return notBuilt();
}
inline int64_t GetPropScore(const List<msg::EquipProp>&) { return notBuilt(); }
inline int64_t IndexScore(int64_t /*scoreIndex*/) { return notBuilt(); }

// Of an item.
inline int64_t GetEquipPart(int64_t /*itemId*/) { return notBuilt(); }  // the position that it is worn at
inline int64_t GetEquipOrder(int64_t /*itemId*/) { return notBuilt(); }
inline std::string OrderString(int64_t /*order*/) { return notBuilt(); }
inline std::string TypeName(int64_t /*type*/) { return notBuilt(); }  // the key of its text
inline int64_t Part2Pos(int64_t /*part*/) { return notBuilt(); }      // where screens show it, 1 to 13
inline int64_t GetAlchemyItemScore(int64_t /*itemId*/) { return notBuilt(); }  // above 0: it can be smelted
inline bool EquipSynthAble(int64_t /*order*/, int64_t /*quality*/, int64_t /*stars*/) { return notBuilt(); }

inline bool DragonOrnamentFuncIsOpen() { return notBuilt(); }
inline bool IsDragonOrnament(int64_t /*itemId*/) { return notBuilt(); }

// Adds a button to the tips of a piece that can be taken apart.
inline bool CheckSplit(const msg::BagItemRecord&, List<TipsButton>& /*buttons*/, const WayBack& = {}) {
  return notBuilt();
}

// How many pieces of that quality and order are worn.
inline int64_t GetEquipedDragonNum(int64_t /*quality*/, int64_t /*order*/) { return notBuilt(); }

// What can be done to the worn equipment, for red dots.
inline bool EquipIsMaxLevel(const Position&) { return notBuilt(); }
inline bool CheckEquipGemRefineIsMax(const Position&) { return notBuilt(); }
inline bool CheckAllEquipGemLevelUp() { return notBuilt(); }
inline bool IsFreePropRefine() { return notBuilt(); }
inline void RefreshPush() { notBuilt(); }  // the pushes of better pieces

// The pages of the forge are 1 strengthening, 2 gems, 3 suits, 4 refining, 5 further levels.
inline void OpenDz(int64_t /*page*/, int64_t /*position*/ = 0, Callback<> /*back*/ = {}) { notBuilt(); }
inline void OpenAlchemyPanel(Callback<> /*back*/ = {}) { notBuilt(); }

}  // namespace EquipManager
