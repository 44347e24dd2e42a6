#pragma once
#include <array>

#include "config/Chains.h"
#include "schema/DragonGodManager.h"
#include "schema/ItemBags.h"
#include "screens/Once.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/screens/gates.h"

namespace layer {

// The kinds of dragon gods. The server treats scrolls and equipment as gods too.
enum GodType : int64_t { mainGod = 1, secondGod, godScroll, godEquipment };

// What can be done with a god when its red dot of this kind shows.
enum GodDot : int64_t {
  gatherDot = 1,
  riseDot,
  starDot,
  lentSkillDot,
  godEquipmentDot,
  scrollAwakenDot,
  scrollExchangeDot,
  scrollBreakDownDot,
  holySkillDot = 11,
  holyPlaceDot,
  godWeaponDot
};

// Dragon gods help the player in battle, and make them stronger. The player wins one by handing in all of its
// pieces, with an item, or in a dungeon. Then it grows as its kind does: by levels and stars, by awakening or
// rebirth, by weapons and holy equipment.
namespace DragonGodManager {

// The game's functions for the gods: `gate` opens their screen.
inline constexpr Gate gate{.functionId = 144}, secondGodsGate{.functionId = 146},
    starsGate{.functionId = 147}, equipmentGate{.functionId = 148}, scrollsGate{.functionId = 155},
    weaponsGate{.functionId = 505, .switchId = 503}, holyGate{.functionId = 506, .switchId = 504};

struct God : msg::DragonHeld {
  bool owned = false;                   // false: the player hasn't won it yet
  bool hasPiece(int64_t piece) const {  // the player has handed in this piece; numbers begin with 1
    return piece >= 1 && piece < 64 && (m_active_mask >> (piece - 1) & 1);
  }
};
LookupResult<God> find(int64_t id);   // nothing: the server hasn't told about gods of this kind yet
LookupResult<God> owned(int64_t id);  // nothing: the player hasn't won it
int64_t typeOf(int64_t id);           // 0: there is no such god
const List<int64_t>& allOf(int64_t type);
List<int64_t> listedGods(int64_t type);  // those that the player may see, in the order of the screens
bool maySeeGod(int64_t id);
bool ownsGod(int64_t id);
int64_t battleGod();  // the one that the player has sent to battle; 0: none

// What the player can do for a god. A level takes many presses of its button: Step::level is one press.
// Step::reincarnate: the god is reborn, without which it can't grow on from some level or star.
enum class Step { activate, level, star, awaken, reincarnate };
Raise nextRaise(Step step, int64_t id);
void takeStep(Step step, int64_t id);
Raise nextWholeLevel(int64_t id);  // costs as much as all presses that the level still takes
void raiseWholeLevel(int64_t id);
extern AutoRaise autoLevelling;       // presses again and again, until no further press is possible
void setAutoLevelledGod(int64_t id);  // the god that autoLevelling raises
int64_t levelCap(int64_t id);

Raise nextPiece(int64_t id, int64_t piece);     // handing in this piece
int64_t shownPiece(int64_t id, int64_t piece);  // the item whose picture stands for the piece
void handIn(int64_t id, int64_t piece);
double activationProgress(int64_t id);  // how much of what the god or its next piece costs is there, up to 1
void sendToBattle(int64_t id);
void lendSkill(int64_t id, int64_t lender);  // the second god `lender` lends its skill to the main god `id`
void returnSkill(int64_t id);                // the main god gives it back

SkillOffer scrollSkill(int64_t id);  // the skill that a scroll teaches, or will teach once the player has it

PropertyList attributes(const God& god);
RaisePage::Gain gain(Step step, int64_t id, bool wholeLevel = false);
PropertyList fullyGrownAttributes(int64_t id);  // at its highest level and star, or fully awakened
int64_t battleValue(int64_t id);
int64_t highestBattleValue(int64_t id);  // once it is fully grown
bool mayLevelAutomatically();
// What the player's gods add by themselves and by their levels: the main
// gods for attribute 509, the second gods for 510.
PropertyList attributesBehind(int64_t attributeId);
int64_t mainGodStars();
int64_t secondGodStars();

bool hasRedDot(GodDot dot, int64_t id);
bool isAnyRed(int64_t type, int64_t dot);     // dot: a GodDot
int64_t firstRed(int64_t type, int64_t dot);  // the first god of this kind with that red dot; 0: none has it
int64_t nextToLevel(int64_t type);            // the screen begins with it; 0: with the first one
inline constexpr std::string_view godsChanged = "Dragon_Red_SetCheck";
void tellGodsChanged();  // raises the event godsChanged: screens and red dots are drawn anew

// A main god wears one weapon of each of two types. A blessed one can't be replaced.
inline constexpr int64_t weaponTypes = 2;
bool weaponsAreOpen();
int64_t wornWeapon(int64_t god, int64_t type);                    // its uid; 0: none
bool isWeaponWorn(int64_t uid);                                   // by any of the gods
const List<int64_t>& weaponsOf(int64_t god, int64_t type);        // the ids of all items that it can wear
List<msg::BagItemRecord> weaponsFor(int64_t god, int64_t type);   // those of them that the player has
void wear(int64_t weapon);                                        // if it can't be worn, the player reads why
PropertyList weaponAttributes(const msg::BagItemRecord& weapon);  // with those that it has earned since
int64_t weaponScore(int64_t itemId);
struct WeaponSuit {  // two weapons that belong together add attributes; isActive: the god wears both
  std::string name = {};
  PropertyList attributes = {};
  bool isBlessed = false, isActive = false;
};
WeaponSuit suitOf(const msg::BagItemRecord& weapon);
bool isWeaponRed(int64_t god, int64_t type);
bool weaponsAreRed(int64_t god);
void markWeaponsSeen(int64_t god);  // the player has looked at the page: the red dot for new weapons goes

// The holy equipment of a main god has eight places, which the player activates one by one. With 2, 4, 6 and
// 8 active places the god has a suit, which adds attributes, and lets it learn a skill.
inline constexpr int64_t holyPlaces = 8;
inline constexpr std::array<int64_t, 4> holySuits{2, 4, 6, 8};
Raise nextHoly(int64_t god, int64_t place);
Raise nextHolySkill(int64_t god, int64_t places);
void activateHoly(int64_t god, int64_t place);
void activateHolySkill(int64_t god, int64_t places);
PropertyList holyAttributes(int64_t god, int64_t place);
void startReceivingGear();  // hears the server's messages about weapons and holy equipment
void stopReceivingGear();

// The player uses a card that wins a god, or a god's weapon, from their bag: the gods' screen opens. `leave`
// closes the screen of the bag.
void useActivationCard(const msg::BagItemRecord& card, Callback<> leave = {});
void useWeapon(const msg::BagItemRecord& weapon, Callback<> leave = {});

// The gods' screen opens with this kind of god, tab and god. 0: the screen chooses.
enum GodTab : int64_t { levelsTab = 1, starsTab, weaponsTab, holyTab };
struct GodWish {           // what happens as soon as the screen is open
  bool raises = false;     // autoLevelling begins
  int64_t card = 0;        // the uid of an item, which is used: it wins the god
  Callback<> opened = {};  // runs last
};
struct GodVisit {
  int64_t type = mainGod, tab = 0, id = 0;
  Callback<> back = {};
  Once<GodWish> wish = {};
};
struct GodsView {                         // what the manager asks of the gods' screen
  virtual void showGods(bool shows) = 0;  // the screen hides while the film of a new god plays
};
inline ViewSlot<GodsView> godsView;
inline const Screen<GodVisit> DragonGodMainPanel{
    .path = "ui/DragonGodPanel/DragonGodHeroPanel",
    .chain = Chains::dragonGodScreens,
    .layer = 1,
    .later = true};
struct EquipVisit {
  int64_t id = 0;
  Callback<> back = {};
  Once<Callback<>> opened = {};
};
inline const Screen<EquipVisit> DragonGodEquipPanel{
    .path = "ui/DragonGodPanel/DragonGodEquipPanel",
    .chain = Chains::dragonGodScreens,
    .layer = 1,
    .later = true};
struct WeaponChoice {
  int64_t god = 0, type = 1;
};
inline const Screen<WeaponChoice> DragonGodWeaponPanel{
    .path = "ui/DragonGodPanel/DragonGodNewWeaponSelectPanel",
    .chain = Chains::dragonGodScreens,
    .layer = 1,
    .later = true};
struct GodPiece {
  int64_t god = 0, piece = 0;
};
inline const Screen<GodPiece> DragonGodPiecePanel{
    .path = "ui/DragonGodPanel/DragonEquipTips",
    .chain = Chains::dragonGodScreens + 1,
    .layer = 1,
    .later = true};
// Opens with the id of the main god that is to get a second god's skill.
inline const Screen<int64_t> DragonGodLenderPanel{
    .path = "ui/DragonGodPanel/DragonGodSkillEquipPanel",
    .chain = Chains::dragonGodScreens + 1,
    .layer = 1,
    .later = true};

// These open the screens as GodVisit and GodWish tell. Others call them by name, so the parameters keep their
// places, though some aren't used.
void openGods(
    int64_t type, int64_t tab = 0, int64_t id = 0, Callback<> back = {}, bool raises = false,
    int64_t extra = 0, Callback<> opened = {});
void openEquipment(int64_t id = 0, Callback<> back = {}, bool raises = false, Callback<> opened = {});
// Shows a god, scroll or piece of equipment that the player has won. noCard: only brings the gods' screen
// back. count: the player already had this god, and got this number of pieces instead.
enum GodCard : int64_t { godCard = 1, noCard, equipmentCard, scrollCard };
void openCard(int64_t id, int64_t kind = godCard, int64_t piece = 0, int64_t count = 0);

}  // namespace DragonGodManager
}  // namespace layer
