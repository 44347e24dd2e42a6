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

// The kinds of dragon gods; scrolls and equipment count as gods too.
enum GodType : int64_t { mainGod = 1, secondGod, godScroll, godEquipment };

// What a red dot of theirs stands for.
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

// Dragon gods are gathered, mostly piece by piece, and then grow.
namespace DragonGodManager {

// What opens their screen, the other kinds of gods, and what gods grow by.
inline constexpr Gate gate{.functionId = 144}, secondGodsGate{.functionId = 146},
    starsGate{.functionId = 147}, equipmentGate{.functionId = 148}, scrollsGate{.functionId = 155},
    weaponsGate{.functionId = 505, .switchId = 503}, holyGate{.functionId = 506, .switchId = 504};

struct God : msg::DragonHeld {
  bool owned = false;                   // else it is being gathered
  bool hasPiece(int64_t piece) const {  // from 1; a piece that has been handed in
    return piece >= 1 && piece < 64 && (m_active_mask >> (piece - 1) & 1);
  }
};
LookupResult<God> find(int64_t id);  // nothing until the server has told of its kind
LookupResult<God> owned(int64_t id);
int64_t typeOf(int64_t id);  // 0 of one that no kind lists
const List<int64_t>& allOf(int64_t type);
List<int64_t> listedGods(int64_t type);  // those that the player may see, as screens list them
bool maySeeGod(int64_t id);
bool ownsGod(int64_t id);
int64_t battleGod();  // 0 without one

// The next step of a god. A level takes many presses: `level` is one of them.
enum class Step { activate, level, star, awaken, reincarnate };
Raise nextRaise(Step step, int64_t id);
void takeStep(Step step, int64_t id);
Raise nextWholeLevel(int64_t id);  // all the presses that finish the level at once
void raiseWholeLevel(int64_t id);
extern AutoRaise autoLevelling;       // by levels, until its items are used up
void setAutoLevelledGod(int64_t id);  // which god it is for
int64_t levelCap(int64_t id);

Raise nextPiece(int64_t id, int64_t piece);     // handing it in
int64_t shownPiece(int64_t id, int64_t piece);  // the item that stands for it
void handIn(int64_t id, int64_t piece);
double activationProgress(int64_t id);       // how far it is, up to 1
void sendToBattle(int64_t id);               // becomes the god in battle
void lendSkill(int64_t id, int64_t lender);  // a main god gets the skill of a second god
void returnSkill(int64_t id);                // the second god is free again

SkillOffer scrollSkill(int64_t id);  // what a scroll teaches, or would

PropertyList attributes(const God& god);
RaisePage::Gain gain(Step step, int64_t id, bool wholeLevel = false);
PropertyList fullyGrownAttributes(int64_t id);  // what it will have then
int64_t battleValue(int64_t id);
int64_t highestBattleValue(int64_t id);  // fully grown
bool mayLevelAutomatically();
PropertyList attributesBehind(int64_t attributeId);  // of all that the attribute 509 or 510 stands for
int64_t mainGodStars();
int64_t secondGodStars();

bool hasRedDot(GodDot dot, int64_t id);
bool isAnyRed(int64_t type, int64_t dot);     // a GodDot
int64_t firstRed(int64_t type, int64_t dot);  // whose
int64_t nextToLevel(int64_t type);
inline constexpr std::string_view godsChanged = "Dragon_Red_SetCheck";
void tellGodsChanged();  // raises `changes`: screens and red dots ask again

// A main god wears a weapon of each of two types. One that is blessed is never replaced.
inline constexpr int64_t weaponTypes = 2;
bool weaponsAreOpen();
int64_t wornWeapon(int64_t god, int64_t type);                    // 0 without one
const List<int64_t>& weaponsOf(int64_t god, int64_t type);        // all items that are made for it
List<msg::BagItemRecord> weaponsFor(int64_t god, int64_t type);   // that the player holds
void wear(int64_t weapon);                                        // or it is said why not
PropertyList weaponAttributes(const msg::BagItemRecord& weapon);  // with what it has grown by
int64_t weaponScore(int64_t itemId);
struct WeaponSuit {
  std::string name = {};
  PropertyList attributes = {};
  bool isBlessed = false, isActive = false;
};
WeaponSuit suitOf(const msg::BagItemRecord& weapon);
bool isWeaponRed(int64_t god, int64_t type);
bool weaponsAreRed(int64_t god);
void markWeaponsSeen(int64_t god);  // puts out the red dot, as the player has pressed the button

// Its holy equipment has eight places. So many of them make suits, which teach it skills.
inline constexpr int64_t holyPlaces = 8;
inline constexpr std::array<int64_t, 4> holySuits{2, 4, 6, 8};
Raise nextHoly(int64_t god, int64_t place);
Raise nextHolySkill(int64_t god, int64_t places);
void activateHoly(int64_t god, int64_t place);
void activateHolySkill(int64_t god, int64_t places);
PropertyList holyAttributes(int64_t god, int64_t place);
void startReceivingGear();
void stopReceivingGear();

// Cards and weapons that are used from the bag.
void useActivationCard(const msg::BagItemRecord& card, Callback<> leave = {});
void useWeapon(const msg::BagItemRecord& weapon, Callback<> leave = {});

// The gods' screen: at that kind, tab and god; 0 leaves the choice to the screen.
enum GodTab : int64_t { levelsTab = 1, starsTab, weaponsTab, holyTab };
struct GodWish {
  bool raises = false;  // goes on to raise the god by itself
  int64_t card = 0;     // an item that wakes the god
  Callback<> opened = {};
};
struct GodVisit {
  int64_t type = mainGod, tab = 0, id = 0;
  Callback<> back = {};
  Once<GodWish> wish = {};
};
struct GodsView {
  virtual void showGods(bool shows) = 0;  // hides while a film plays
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
// Takes the main god.
inline const Screen<int64_t> DragonGodLenderPanel{
    .path = "ui/DragonGodPanel/DragonGodSkillEquipPanel",
    .chain = Chains::dragonGodScreens + 1,
    .layer = 1,
    .later = true};

void openGods(
    int64_t type, int64_t tab = 0, int64_t id = 0, Callback<> back = {}, bool raises = false,
    int64_t extra = 0, Callback<> opened = {});
void openEquipment(int64_t id = 0, Callback<> back = {}, bool raises = false, Callback<> opened = {});
// Shows what the player has won, or only the gods' screen again.
enum GodCard : int64_t { godCard = 1, noCard, equipmentCard, scrollCard };
void openCard(int64_t id, int64_t kind = godCard, int64_t piece = 0, int64_t count = 0);

}  // namespace DragonGodManager
}  // namespace layer
