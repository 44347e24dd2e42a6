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

// A card of the collection, owned or not.
struct CardEntry {
  int64_t id = 0;  // also the item of its pieces
  bool isActive = false;
  int64_t star = 0, qualityLevel = 0;
  int64_t type = 0, line = 0, placeInLine = 0;  // its type, the line on the page, and the place in that
};

// The card collection. It stands on the help-battle screen, beside the astrolabes.
namespace AlbumManager {

// Events
inline constexpr std::string_view bondsChanged = "TujianAssemblePanel_Refresh";

inline constexpr Gate gate{.functionId = 172, .switchId = 48};
inline bool isOpen() { return gate.isOpen(); }  // the collection is open
inline constexpr int64_t bag = 17;              // of the pieces of cards

LookupResult<CardEntry> cardOf(int64_t id);
List<CardEntry> cardsOf(int64_t type);        // that its page shows, in order
List<List<CardEntry>> linesOf(int64_t type);  // the lines in which they stand there
List<int64_t> cardTypes();
int64_t piecesHeld(int64_t itemId);

Raise nextActive(const CardEntry& card);
Raise nextStar(const CardEntry& card);
Raise nextQuality(const CardEntry& card);
bool canActivate(const CardEntry& card);
inline bool canRaiseStar(const CardEntry& card) { return nextStar(card).can(); }
inline bool canRaiseQuality(const CardEntry& card) { return nextQuality(card).can(); }
bool canGrow(const CardEntry& card);  // whatever comes next for it

LookupResult<CardEntry> firstToActivate();
LookupResult<CardEntry> firstForStar();
LookupResult<CardEntry> firstForQuality();
bool canActivateAnyCard();
bool canRaiseAnyStar();
bool canRaiseAnyQuality();

// Bonds between cards, as far as each has grown.
struct Bond {
  int64_t id = 0, level = 0;
};
List<Bond> allBonds();  // those that can grow first
bool canActivateBond(const Bond& bond);
bool canActivateAnyBond();

PropertyList attributesOf(const CardEntry& card);
PropertyList allAttributes();  // of the whole collection
int64_t totalScore();
int64_t totalQuality();

// How cards are written.
struct CardQuality {
  int64_t quality = 0, level = 0;
};
CardQuality qualityOf(const CardEntry& card);
std::string inColour(int64_t character, std::string_view text);
std::string qualityText(CardQuality quality);  // in its colour
std::string shortQualityText(int64_t qualityLevel);
std::string nextStepText(int64_t cardId);  // what the next step needs

inline constexpr std::string_view changed = "TujianLeftRedPoint";

// The help-battle screen. Each feature tells its own tab.
enum HelpBattleTab : int64_t { cardsTab = 1, astrolabesTab, equipmentTab };
inline constinit TabbedScreen helpBattlePanel{
    .name = "HelpBattlePanel", .chain = Chains::dragonTowerScreens - 1};
bool isRed();
void openRaising(int64_t kind, Callback<> back = {});  // 1 a star, 2 the quality of any card
inline void openHelpBattle(int64_t tab, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0) {
  helpBattlePanel.Open(tab, std::move(back), page, subpage);
}

// Opens at that type.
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

// A card was won, has another star or quality, or a bond has grown.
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
