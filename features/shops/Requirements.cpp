/*
 * Judges whether the player meets the condition that a shop good sets, words that condition and
 * leads the player to where it can be met. A table pairs the types of condition with a test, a
 * text and a way. The shop screen calls requirementOf to filter its goods and to draw their
 * buttons, and a press on the button of an unmet condition goes on to leadTo. Both find the table
 * entry through kindOf, so button and way agree. Nothing is stored here: each answer is worked out
 * anew from the player's current state, and a caller has to ask again after a change.
 */
#include "features/shops/Requirements.h"

#include "features/achievements/CareerTitleManager.h"
#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/gods/DragonGodManager.h"
#include "features/godweapons/GodWeaponManager.h"
#include "features/guild/GuildManager.h"
#include "features/holies/HolyManager.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "schema/HolyManager.h"
#include "schema/Host.h"
#include "schema/MountGrowthManager.h"
#include "schema/PetManager.h"
#include "schema/RingFights.h"
#include "schema/WingManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/buying/ShopManager.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/VipManager.h"
#include "shared/player/forMe.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace ShopManager {
namespace {

using Asked = ShopConditionRow;

// What a good may ask for, by the numbers in the column Type of ShopCondition.
enum Type : int64_t {
  // The values count up from 0 and have to match the config column, so a name put in between would
  // shift those after it. ofFirstActivity comes out as 19.
  nothing,
  ofLevel,
  ofVip,
  ofArenaRank,
  ofTowerFloor,
  ofGuildLevel,
  ofOffice,
  ofCareerLevel,
  ofTitle,
  ofWingSpirit,
  ofMountSpirit,
  ofPetSpirit,
  ofGod,
  ofFunction,
  ofWorldLevel,
  ofMount,
  ofPet,
  ofWings,
  ofRelic,
  ofFirstActivity,  // from here to ofLastActivity: how often the player has taken part in an activity
  // Set by hand because the activities between have no names of their own. The count goes on after
  // 27, which makes ofGodWeapon 28 and ofLaw 32.
  ofDuels = 22,
  ofLastActivity = 27,
  ofGodWeapon,
  ofWeaponSoul,
  ofSeason,
  ofMilitaryRank,
  ofLaw
};

// The arguments for UIJumpManager::jumpTo. An id of 0 means that there is no jump.
struct Jump {
  int64_t id = 0, page = 0, tab = 0;
};
// How one type of condition is tested, worded and led to. Its functions are plain pointers, so the
// lambdas in the table can't capture anything and get all they need from the row. isMet is called
// without a check and has to be set; the other fields may stay at their defaults.
struct Kind {
  Type type;
  bool (*isMet)(const Asked& asked);
  std::string_view textKey = {};  // of a text into which Param is filled
  // In place of textKey, for texts into which something else is filled.
  std::string (*text)(const Asked& asked) = nullptr;
  bool showsAlways = false;  // the text shows even if the condition is met
  // The way to where the condition can be met.
  Jump jump = {};
  void (*lead)(const Asked& asked, const WayBack& way) = nullptr;  // in place of a jump
  std::string_view button = "NextTask_Text";                       // the text of the button for that way

  // Decides whether the button of an unmet condition can be pressed, so it has to be true for just
  // those kinds for which leadTo does something.
  bool leads() const { return jump.id || lead; }
};

// The table is a template argument, not a parameter, so that each instance fits the plain pointer
// Kind::text.
template <auto& table>
std::string ownershipText(const Asked& asked) {
  const auto row = table.Get(asked.Param);
  // An id without a row gives an empty text, and the shop then shows how many are left instead.
  return row ? phrase("AutoExport1090", row->Name) : "";
}

constexpr int64_t petsFunction = 48, mountsFunction = 82, wingsFunction = 103,
                  relicsFunction = 157;  // rows of Openaction
// Leaves the shop for the screen of that function. False: it isn't open, and the player has read why.
bool leaveIfOpen(int64_t functionId, const WayBack& way) {
  // This check comes before leaving, so that a player who is turned away stays in the shop.
  if (!CommonNotice::isOpenOrSays(functionId)) return false;
  way.leave();
  return true;
}

// Each type of god has its own jump and page; for another type nothing happens. No leave is needed
// here, since jumpTo gets the whole way.
void goToGods(const Asked& asked, const WayBack& way) {
  auto go = [&](int64_t jump, int64_t page) { UIJumpManager::jumpTo(jump, way, page, 1); };
  switch (DragonGodManager::typeOf(asked.Param)) {
    case mainGod: return go(60, 1);
    case secondGod: return go(63, 2);
    case godScroll: return go(66, 3);
    case godEquipment: return go(68, 4);
  }
}

std::string activityText(const Asked& asked) {
  // In the order of the activity numbers: type 19 takes the first name, 22 the fourth and 27 the
  // ninth. Another type would read outside the array, so this text belongs only to the entry that
  // kindOf picks for that range.
  constexpr std::string_view names[] = {"JumpWay_Desc139", "JumpWay_Desc36",  "JumpWay_Name132",
                                        "JumpWay_Desc137", "JumpWay_Desc138", "JumpWay_Desc136",
                                        "JumpWay_Desc108", "JumpWay_Desc140", "JumpWay_Desc96"};
  // The type is taken from the row, not from the table entry, because one entry serves all
  // activities. Only the number of duels gets a space in front.
  return phrase(
      "AutoExport1703", phrase(names[asked.Type - ofFirstActivity]),
      asked.Type == ofDuels ? str(' ', asked.Param) : str(asked.Param));
}

// Searched by type, so the order of the entries is free. A type without an entry can't be met, as
// kindOf then gives never.
const Kind kinds[] = {
    {.type = nothing, .isMet = [](const Asked&) { return true; }},
    {.type = ofLevel,
     .isMet = [](const Asked& asked) { return PlayerInfo::myLevel() >= asked.Param; },
     .textKey = "ShopDescDJ"},
    {.type = ofVip,
     .isMet = [](const Asked& asked) { return VipManager::levelInForce() >= asked.Param; },
     .textKey = "ShopDescVIP",
     .jump = {120, 1},
     .button = "Wing_text32"},
    {.type = ofArenaRank,
     .isMet =
         [](const Asked& asked) {
           // A smaller rank is better, and 0 counts as no rank at all. With a Param2 of 10, a best
           // rank of 7 is enough, while 11 and 0 are not.
           const int64_t best = ServerValueManager::info().bestArenaRank;
           return best && best <= asked.Param2;
         },
     .text = [](const Asked& asked) { return phrase("ShopDescSW", asked.Param2); },
     .jump = {132}},
    {.type = ofTowerFloor,
     .isMet = [](const Asked& asked) { return asked.Param < DragonTowerManager::nextFloorNumber(); },
     .textKey = "ShopDescZJ",
     .jump = {133}},
    {.type = ofGuildLevel,
     .isMet = [](const Asked& asked) { return GuildManager::guildLevel() >= asked.Param; },
     .textKey = "ShopDescBH",
     .jump = {29, 1}},
    {.type = ofOffice,
     .isMet = [](const Asked& asked) { return ShopManager::duelGrade() >= asked.Param; },
     .text =
         [](const Asked& asked) {
           return phrase("ShopDescBW", phrase(Fight1V1BaseData.Get(asked.Param).orEmpty().Name));
         },
     .jump = {137}},
    {.type = ofCareerLevel,
     .isMet = [](const Asked& asked) { return CareerStageManager::currentStage() >= asked.Param; },
     .text =
         [](const Asked& asked) {
           return phrase("ShopDescSB", ScriptCallHost::GetNumberString(asked.Param));
         },
     .lead = [](const Asked&,
                const WayBack& way) { CareerStageManager::openPromotion(way.back, way.leave); }},
    {.type = ofTitle,
     .isMet = [](const Asked& asked) { return CareerTitleManager::ownLevel() >= asked.Param; },
     .text =
         [](const Asked& asked) {
           // Only levels 1 to 3 have a name to show. For others the text stays empty, though the
           // condition still holds and the button still leads on.
           const bool isNamed = 1 <= asked.Param && asked.Param <= 3;
           return isNamed ? phrase("BloodStoneBuy_Desc1", phrase(str("ManorName", asked.Param))) : "";
         },
     .jump = {45}},
    {.type = ofWingSpirit,
     .isMet = [](const Asked& asked) { return WingManager::wings.spirit.level() >= asked.Param; },
     .textKey = "Shop_Buy_Text1",
     .jump = {6, 2, 1}},
    {.type = ofMountSpirit,
     .isMet = [](const Asked& asked) { return MountGrowthManager::mounts.spirit.level() >= asked.Param; },
     .textKey = "Shop_Buy_Text2",
     .jump = {14, 2, 1}},
    {.type = ofPetSpirit,
     .isMet = [](const Asked& asked) { return PetManager::pets.spirit.level() >= asked.Param; },
     .textKey = "Shop_Buy_Text3",
     .jump = {21, 2, 1}},
    {.type = ofGod,
     .isMet = [](const Asked& asked) { return DragonGodManager::ownsGod(asked.Param); },
     .text = ownershipText<DragonBaseNewData>,
     .lead = goToGods},
    {.type = ofFunction,
     .isMet =
         [](const Asked& asked) { return !GuideManager::isLocked(asked.Param) && isForMe(asked.Param2); },
     .text =
         [](const Asked& asked) {
           const auto row = OpenactionData.Get(asked.Param);
           return row ? phrase("AutoExport1271", row->Name) : "";
         },
     .lead =
         [](const Asked& asked, const WayBack&) {
           // The player stays in the shop. If the function is closed, the first call has told why;
           // if it is open, what is left unmet is the test of Param2, and this message tells of
           // that.
           if (CommonNotice::isOpenOrSays(asked.Param)) say("ShopDescZY1");
         }},
    {.type = ofWorldLevel,
     .isMet = [](const Asked& asked) { return ServerValueManager::info().worldLevel >= asked.Param; },
     .textKey = "AutoExport1479"},
    {.type = ofMount,
     .isMet = [](const Asked& asked) { return MountGrowthManager::mounts.isOwned(asked.Param); },
     .text = ownershipText<MountBaseNewData>,
     .lead =
         [](const Asked& asked, const WayBack& way) {
           // The shop closes first, and way.back is handed on so that the mount screen can bring
           // the player back to it. Pets, wings and relics go the same way.
           if (leaveIfOpen(mountsFunction, way)) MountGrowthManager::openScreen(asked.Param, 0, 0, way.back);
         }},
    {.type = ofPet,
     .isMet = [](const Asked& asked) { return PetManager::pets.isOwned(asked.Param); },
     .text = ownershipText<PetBaseData>,
     .lead =
         [](const Asked& asked, const WayBack& way) {
           if (leaveIfOpen(petsFunction, way)) PetManager::openScreen(asked.Param, 0, 0, way.back);
         }},
    {.type = ofWings,
     .isMet = [](const Asked& asked) { return WingManager::wings.isOwned(asked.Param); },
     .text = ownershipText<WingBaseNewData>,
     .lead =
         [](const Asked& asked, const WayBack& way) {
           if (leaveIfOpen(wingsFunction, way)) WingManager::openScreen(asked.Param, 0, 0, way.back);
         }},
    {.type = ofRelic,
     .isMet = [](const Asked& asked) { return HolyManager::ownsRelic(asked.Param); },
     .text = ownershipText<HallowsBaseNewData>,
     .lead =
         [](const Asked& asked, const WayBack& way) {
           if (leaveIfOpen(relicsFunction, way)) HolyManager::openRelic(asked.Param, 0, way.back);
         }},
    {.type = ofFirstActivity,  // stands for all activities up to ofLastActivity
     .isMet = [](const Asked& asked) { return timesTaken(asked.Type) >= asked.Param; },
     .text = activityText,
     .showsAlways = true},
    {.type = ofGodWeapon,
     .isMet =
         [](const Asked& asked) {
           return isForMe(asked.Param2) && GodWeaponManager::isWeaponActive(asked.Param);
         },
     .text =
         [](const Asked& asked) {
           return phrase("Sb_text107", GodWeaponData.Get(asked.Param).orEmpty().Name);
         },
     .showsAlways = true},
    {.type = ofWeaponSoul,
     .isMet =
         [](const Asked& asked) {
           return isForMe(asked.Param2) && GodWeaponManager::soulLevel() >= asked.Param;
         },
     .textKey = "Sb_text108",
     .showsAlways = true},
    {.type = ofSeason,
     .isMet = [](const Asked& asked) { return BorderInvasionManager::seasonNumber() == asked.Param; },
     .textKey = "BJRQText201",
     .showsAlways = true},
    {.type = ofMilitaryRank,
     .isMet = [](const Asked& asked) { return PlayerInfo::record().militaryRank >= asked.Param; },
     .text =
         [](const Asked& asked) {
           return phrase("Shop_Limit31", BorderInvasionManager::nameOfRank(asked.Param));
         },
     .showsAlways = true},
    {.type = ofLaw,
     // No feature gives the player laws of the holy veins: only a required level of 0 is met.
     .isMet = [](const Asked& asked) { return asked.Param <= 0; },
     .textKey = "Shop_Limit32"},
};
// Stands in for types that the table lacks. It has no text and no way, so such a good shows a
// button that can't be pressed.
const Kind never{.type = nothing, .isMet = [](const Asked&) { return false; }};

const Kind& kindOf(const Asked& asked) {
  const bool isActivity = ofFirstActivity <= asked.Type && asked.Type <= ofLastActivity;
  // Types 19 to 27 share the entry of 19, so 22 is looked up as 19. Callers pass the row itself on
  // to the entry's functions, which still see 22.
  const int64_t type = isActivity ? int64_t{ofFirstActivity} : asked.Type;
  const auto kind = std::ranges::find(kinds, type, &Kind::type);
  return kind == std::end(kinds) ? never : *kind;
}
std::string textOf(const Kind& kind, const Asked& asked) {
  // A function wins over a key. With neither, the text is empty.
  if (kind.text) return kind.text(asked);
  return kind.textKey.empty() ? "" : phrase(kind.textKey, asked.Param);
}

}  // namespace

Requirement requirementOf(const Asked& asked) {
  // Career comes before the type's own test. leads stays false here, so a good for another career
  // never offers a way, even if its type has one.
  if (!isForMe(asked.Career)) return {false, phrase("ShopDescZY1"), "ShopDescZY2"};
  const Kind& kind = kindOf(asked);
  Requirement requirement{.isMet = kind.isMet(asked)};
  // A met condition normally leaves the text empty, which makes room for the number left. Kinds
  // with showsAlways keep theirs.
  if (!requirement.isMet || kind.showsAlways) requirement.text = textOf(kind, asked);
  if (requirement.isMet) return requirement;
  requirement.leads = kind.leads();
  // Without a way, the kind's own button text is passed over, since it would promise one.
  requirement.button = kind.leads() ? kind.button : "Daily_Signed_Login_Award_Cannot";
  return requirement;
}
// Tests neither the career nor the condition again, so call it only when requirementOf has set
// leads. For a kind without a way it does nothing.
void leadTo(const Asked& asked, const WayBack& way) {
  const Kind& kind = kindOf(asked);
  const auto [jump, page, tab] = kind.jump;
  if (kind.lead) kind.lead(asked, way);
  else if (jump) UIJumpManager::jumpTo(jump, way, page, tab);
}

}  // namespace ShopManager
}  // namespace layer
