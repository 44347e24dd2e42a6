#pragma once
#include <cstdint>
#include <string_view>

#include "config/Chains.h"
#include "config/Table.h"
#include "host/Callback.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/GrownNotice.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"

namespace layer {

// A card of the collection, whether the player has it or not.
struct CardEntry {
  int64_t id = 0;  // also the item id of the pieces from which it is made
  bool isActive = false;
  int64_t star = 0, qualityLevel = 0;
  int64_t type = 0, line = 0, placeInLine = 0;  // where it stands: the page of its type, the line, the place
};

// The card collection. It is a tab of the help-battle screen, beside the astrolabes.
namespace AlbumManager {

// Events
inline constexpr std::string_view bondsChanged = "TujianAssemblePanel_Refresh";

inline constexpr Gate gate{.functionId = 172, .switchId = 48};
inline bool isOpen() { return gate.isOpen(); }
inline constexpr int64_t bag = 17;  // holds the pieces of cards

LookupResult<CardEntry> cardOf(int64_t id);
List<CardEntry> cardsOf(int64_t type);        // the cards on the page of that type, in their order
List<List<CardEntry>> linesOf(int64_t type);  // the same cards, by the lines in which they stand
List<int64_t> cardTypes();
int64_t piecesHeld(int64_t itemId);

Raise nextActivation(const CardEntry& card);
Raise nextStar(const CardEntry& card);
Raise nextQuality(const CardEntry& card);
bool canActivate(const CardEntry& card);
inline bool canRaiseStar(const CardEntry& card) { return nextStar(card).can(); }
inline bool canRaiseQuality(const CardEntry& card) { return nextQuality(card).can(); }
bool canGrow(const CardEntry& card);  // the card can be activated, or get another star or quality

LookupResult<CardEntry> firstToActivate();
LookupResult<CardEntry> firstForStar();
LookupResult<CardEntry> firstForQuality();
bool canActivateAnyCard();
bool canRaiseAnyStar();
bool canRaiseAnyQuality();

// A bond between several cards adds attributes. Once these cards have enough stars and quality, the player
// can raise its level.
struct Bond {
  int64_t id = 0, level = 0;
};
List<Bond> allBonds();  // first those whose level can rise now
bool canActivateBond(const Bond& bond);
bool canActivateAnyBond();

PropertyList attributesOf(const CardEntry& card);
PropertyList allAttributes();  // of the whole collection
int64_t totalScore();
int64_t totalQuality();

// A card's qualityLevel counts all steps. Players read it as a quality, with a colour, and a level within it.
struct CardQuality {
  int64_t quality = 0, level = 0;
};
CardQuality qualityOf(const CardEntry& card);
std::string inColour(int64_t quality, std::string_view text);  // in the colour of that quality
std::string qualityText(CardQuality quality);
std::string shortQualityText(int64_t qualityLevel);
std::string nextStepText(int64_t cardId);  // what the card's next star needs, or its activation

inline constexpr std::string_view changed = "TujianLeftRedPoint";

// The help-battle screen. The feature of each tab adds it.
enum HelpBattleTab : int64_t { cardsTab = 1, astrolabesTab, equipmentTab };
inline constinit TabbedScreen helpBattlePanel{
    .name = "HelpBattlePanel", .chain = Chains::dragonTowerScreens - 1};
bool isRed();
// Opens the first card that can get a star (kind 1) or a better quality (kind 2), or says that none can.
void openRaising(int64_t kind, Callback<> back = {});
inline void openHelpBattle(int64_t tab, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0) {
  helpBattlePanel.Open(tab, std::move(back), page, subpage);
}

// Takes the type of cards that shows first.
inline const Screen<int64_t> AlbumPanel{
    .path = "ui/TujianPanel/TujianPanel", .chain = Chains::dragonTowerScreens, .later = true};
struct CardVisit {
  enum Kind : int64_t { star = 1, quality } kind = star;
  int64_t id = 0;
};
inline const Screen<CardVisit> AlbumCardPanel{
    .path = "ui/TujianPanel/TujianDevelopPanel",
    .chain = Chains::dragonTowerScreens + 1,
    .layer = 1,
    .later = true};
inline const Screen<> AlbumBagPanel{
    .path = "ui/TujianPanel/TujianBagPanel",
    .chain = Chains::dragonTowerScreens + 1,
    .layer = 1,
    .later = true};
inline const Screen<> AlbumBondPanel{
    .path = "ui/TujianPanel/TujianJibanPanel",
    .chain = Chains::dragonTowerScreens + 1,
    .layer = 1,
    .later = true};
inline void openBonds() { AlbumBondPanel.Open(); }

// These four celebrate a new card, a star, a better quality and a bond's new level.
inline const Screen<GrownNotice> AlbumCardWonPanel{
    .path = GrownNotice::screen,
    .name = "TujianActivePanel",
    .chain = Chains::dragonTowerScreens + 1,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> AlbumStarRaisedPanel{
    .path = GrownNotice::screen,
    .name = "TujianUpStarPanel",
    .chain = Chains::dragonTowerScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> AlbumQualityRaisedPanel{
    .path = GrownNotice::screen,
    .name = "TujianUpQualityPanel",
    .chain = Chains::dragonTowerScreens + 2,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> AlbumBondRaisedPanel{
    .path = GrownNotice::screen, .name = "TujianAssembleGetShowPanel", .chain = 301, .layer = 2};

}  // namespace AlbumManager
}  // namespace layer
