#pragma once
#include <set>

#include "schema/TreasureManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/GrownNotice.h"

// Talismans, known by their item. Each is of one of three types, and of each type one is worn. A type has a
// soul that grows by itself.
namespace layer::TreasureManager {

inline constexpr int64_t types = 3;

bool isTold();                                            // the server has told which ones the player owns
const List<int64_t>& GetAllTreasureCfgid();               // all that are offered
Found<msg::Talisman> GetTreasureByCfgid(int64_t cfgId);   // when it is owned
List<msg::Talisman> GetTreasureDataByType(int64_t type);  // that are owned, the worn and the best first
int64_t GetOnCfgid(int64_t type);                         // the worn one; 0: none
bool couldWearMore();                                     // none is worn of a type, though one is owned

enum class Step { activate, level, star, ambit };  // the last is its realm
Raise next(Step step, int64_t cfgId);
void ask(Step step, int64_t cfgId);
Raise nextSoul(int64_t type);
void raiseSoul(int64_t type);
bool SoulCanLevelUp(int64_t type);

void EquipTreasure(int64_t cfgId);
void UnEquipTreasure(int64_t cfgId);

// Those that the player hasn't looked at yet. The device remembers them.
bool IsNew(int64_t cfgId);
void MarkOld(int64_t cfgId);
void markAllOld(int64_t type);
std::set<int64_t> TypeNewRed();  // their types

struct Fetter {  // of talismans that the player has together
  int64_t number = 0;
  PropertyList attributes = {};
};
List<Fetter> GetFettersByCfgid(int64_t cfgId);  // the active ones

PropertyList attributes(const msg::Talisman& talisman);
int64_t GetBattleValue(const msg::Talisman& talisman);
int64_t GetTreasureBattleValue(int64_t cfgId);  // one that isn't owned counts as new
struct Worth {
  int64_t elements = 0, others = 0;
};
Worth GetSoulBattleValue();  // of all that the player has

const List<int64_t>& GetAmbitDataByLevel(int64_t level);  // the items with which a realm is reached

inline constexpr std::string_view changed = "Main_CheckTreasureRedPoint";

struct Visit {
  int64_t cfgId = 0;
  Callback<> back = {};
};
inline const Screen<Visit> TreasurePanel{
    .path = "ui/TreasurePanel/TreasurePanel", .chain = 200, .layer = 1, .later = true};
inline void OpenMainPanel(int64_t cfgId = 0, Callback<> back = {}) {
  TreasurePanel.Open({cfgId, std::move(back)});
}
// Only when it can be activated now, or has its next star.
void OpenWithActive(int64_t cfgId);
void OpenWithStar(int64_t cfgId);

// A talisman or its pieces were won; a fetter has become active.
inline const Screen<GrownNotice> TreasureCardPanel{
    .path = GrownNotice::screen, .name = "TreasureCardPanel", .chain = 2000, .layer = 2};
inline const Screen<GrownNotice> TreasureCombActive{
    .path = GrownNotice::screen, .name = "TreasureCombActive", .chain = 1500, .layer = 2};

}  // namespace layer::TreasureManager
