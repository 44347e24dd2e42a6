#pragma once
#include "config/Chains.h"
#include "schema/DragonFireEquipManager.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Pieces.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/PieceTips.h"
#include "shared/screens/VisitedScreen.h"

// Dragon-fire equipment. Each type of dragon soul has places of its own, where pieces are worn or collected.
namespace layer::DragonFireEquipManager {

using msg::LinePiece;

enum Use : int64_t { EquipOn = 1, Collect };
inline constexpr int64_t kinds = 3, collectPlaces = 7;

// What the item alone says of a piece; one of soul 0 is worn with any.
struct Fit {
  int64_t soul = 0, kind = 1, place = 0, star = 0;
};
Fit fitOf(int64_t itemId);

struct Place {
  Use use = EquipOn;
  int64_t soul = 0, kind = 1, number = 0;
  auto operator<=>(const Place&) const = default;
};
List<Place> places(Use use, int64_t soul);  // those that are open
bool isOpen(const Place& place);
LookupResult<LinePiece> heldAt(const Place& place);
struct ClosedPlace {
  int64_t place = 0, atLevel = 0;  // of the player
};
List<ClosedPlace> closedPlaces(int64_t soul);  // where pieces will be worn
int64_t openingLevelOf(const LongyanEquipTypeRow& place);
int64_t openingLevelOf(int64_t soul);  // the player's level; 0 once a place of it is open

// Places where pieces are worn become stronger.
Raise nextStrength(const Place& place);
void strengthen(const Place& place);
PropertyList strengthAttributes(const Place& place, int64_t level);
bool canStrengthen(int64_t soul);  // any place of it

const Pieces<LinePiece>& pieces();
LookupResult<LinePiece> findPiece(int64_t uid);     // worn or in store
List<LinePiece> fittingPieces(const Place& place);  // in store, the best first
int64_t obtainableItem(const Place& place);         // the first item that fits; 0: none
List<int64_t> soulTypes();                          // whose pieces there are
void putIn(int64_t uid, Use use, int64_t soul);
void takeOut(int64_t uid, Use use, int64_t soul);
int64_t storeSize();
bool isStoreFull();
bool hasRedDot(const Place& place);  // something better is in store
bool anyPlaceIsRed(Use use);

struct Suit {
  int64_t soul = 0, kind = 0, quality = 0, number = 0;
  Rows attributes = {};
};
List<Suit> activeSuits();
PropertyList wornAttributes();
PropertyList collectedAttributes();
int64_t battleValue();  // of the worn pieces

// The dragon souls themselves rise, too.
List<int64_t> souls();
Raise nextSoul(int64_t soul);
void raiseSoul(int64_t soul);
bool isSoulRed(int64_t soul);
PropertyList soulAttributes(int64_t soul, int64_t level);
bool isAnyRed();

std::string text(int64_t number);  // of this line
std::string kindNameOf(int64_t itemId);
std::string kindName(int64_t kind);
std::string soulTypeName(int64_t type, bool standsAlone = false);  // else it follows a kind
std::string soulName(int64_t soul);
std::string chatLink(int64_t uid);  // what a chat link tells
ItemCellData cellOf(const LinePiece& piece);

inline const Screen<> DragonFireEquipPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEquipPanel",
    .chain = Chains::dragonFireScreens,
    .later = true};
inline const Screen<> DragonFireCollectionPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEqCollectPanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<> DragonFireSoulPanel{
    .path = "ui/DragonFireEquipPanel/DragonFireEqSoulPanel", .chain = Chains::dragonFireScreens, .layer = 1};
inline const Screen<BreakDown> DragonFireBreakDownPanel{
    .path = BreakDown::screen,
    .name = "DragonFireEqResolvePanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<Sections> DragonFireAttributesPanel{
    .path = Sections::screen,
    .name = "DragonFireEqAttrPanel",
    .chain = Chains::dragonFireScreens,
    .layer = 1};
inline const Screen<PieceTips> DragonFireTipsPanel{
    .path = PieceTips::screen, .name = "DragonFireEquipTips", .chain = Chains::tipsScreens, .layer = 3};

enum DragonFirePage : int64_t { Equip = 1, Strength };  // pages of the main screen
struct DragonFireVisit {
  int64_t page = Equip;
  int64_t soul = 0;  // 0: the first
  Callback<> back = {}, opened = {};
};
inline VisitedScreen<DragonFireVisit> visit{
    DragonFireEquipPanel,
    [] { closeShown(DragonFireCollectionPanel, DragonFireSoulPanel, DragonFireBreakDownPanel); }};
void openDragonFire(int64_t page = Equip, Callback<> back = {}, Callback<> opened = {});
void openBreakDown();
void openSouls();
void openCollection();
void openAttributes();

// A piece of anybody's; a remote one counts nothing that the player wears and is compared with nothing.
void showTips(
    const LinePiece& piece, const List<TipsButton>& buttons = {}, bool compares = true,
    bool isRemote = false);

inline constexpr std::string_view changed = "DragonFireEquipPanel_RefreshBagPanel";
inline constexpr std::string_view dragonFoodChanged = PlayerInfo::dragonFireChanged;

}  // namespace layer::DragonFireEquipManager
