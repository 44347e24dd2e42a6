#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/Chains.h"
#include "config/Table.h"
#include "schema/LadderTrophyManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/models/PlacedModel.h"
#include "shared/screens/PieceTips.h"

// The trophies of the ladder, one for each month. They grow by levels, grades, stages and stamps, and the
// player wears one of them.
namespace layer::LadderTrophyManager {

inline constexpr std::string_view changed = "King1V1Trophy_Changed";

// A trophy's id (`cup`) is its month, 1 to 12.
List<int64_t> all();
LookupResult<msg::CupRecord> owned(int64_t cup);
int64_t worn();  // 0: none

struct Trophy {
  int64_t cup = 0, grade = 1, stage = 1, level = 0, stamps = 0;
};
Trophy trophy(int64_t cup);           // the player's own; if they lack it, as it would be when they get it
Trophy trophyOfItem(int64_t itemId);  // as the item gives it
std::string gradeName(int64_t grade);
std::string cupName(int64_t cup);
std::string nameOf(const Trophy& trophy);
std::string colouredName(const Trophy& trophy);
int64_t battleValue(const Trophy& trophy);

// ---- how it grows ----

enum Growing : int64_t { byLevel = 1, byGrade, byStamp };
// first: the item of food that is used up before the others.
Raise nextRaise(int64_t cup, Growing kind, int64_t first = 0);
bool canRaise(int64_t cup, Growing kind);  // it has a red dot
bool canRaise(int64_t cup);

struct Gain {  // the attributes that levels raise, now and after the next level
  PropertyList now, after;
  List<int64_t> order = {};  // as the table lists them
};
Gain levelGain(int64_t cup);  // at the last level `now` and `after` are the same

// How much a press feeds: one item, what the next level or grade takes, or what all further levels take.
enum class Portion { item, step, all };
void feed(int64_t cup, Growing kind, int64_t first, Portion portion);
void wear(int64_t cup);

struct Skill {
  SkillOffer now, next;  // no next one at the highest level
  bool isSoul = false;
};
List<Skill> skillsOf(int64_t cup, int64_t grade);      // the last one belongs to the trophy's soul
List<Skill> mainSkillsOf(int64_t cup, int64_t grade);  // only the first one and the soul's

// ---- its stamps ----

inline constexpr int64_t stamps = 4;
struct Condition {  // for activating a stamp
  int64_t needs = 0, has = 0;
  std::string_view missing, line, hint;  // text keys: for the list, for the stamp's screen, after a press
  bool tellsHasFirst = false;            // `line` takes `has`, then `needs`: "0 of 1"
  bool isMet() const { return has >= needs; }
};
List<Condition> conditionsOf(int64_t cup, int64_t number);
std::string stampName(int64_t number);
void activateStamp(int64_t cup);  // the next stamp of that trophy

// ---- screens ----

enum class Place { nextGrade, newGrade, first, second };  // where it stands, which tells its size and turn
std::optional<PlacedModel> model(int64_t cup, Place place);

inline constexpr int64_t tabOfTrophies = 10;  // of the player's screen

constexpr int64_t chain = Chains::ladderScreens;
inline const Screen<> LadderTrophyPanel{
    .path = "ui/1V1KingPanel/King1V1TrophyDevelopPanel", .chain = chain + 1, .layer = 2, .later = true};
struct TrophyStamp {
  int64_t cup = 0, number = 1;
};
inline const Screen<TrophyStamp> LadderTrophyStampPanel{
    .path = "ui/1V1KingPanel/King1V1DevelopStampPanel", .chain = chain + 1, .layer = 3, .later = true};
inline const Screen<Trophy> LadderTrophySkillPanel{
    .path = "ui/1V1KingPanel/King1V1SkillArrivedPanel", .chain = chain + 3, .layer = 3, .later = true};
inline const Screen<PieceTips> LadderTrophyTipsPanel{
    .path = PieceTips::screen, .name = "King1V1GrailRingTips", .chain = Chains::tipsScreens, .layer = 3};
void showTips(const Trophy& trophy);  // beside them stand those of the worn trophy

}  // namespace layer::LadderTrophyManager
