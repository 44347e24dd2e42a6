#pragma once
#include <cstdint>
#include <string_view>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "host/Callback.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/screens/GrownNotice.h"
#include "shared/screens/TabHost.h"
#include "shared/screens/gates.h"

namespace layer {

// A card of the collection, owned or not.
struct CardEntry {
  int64_t id = 0;  // also the item of its pieces
  bool isActive = false;
  int64_t star = 0, quality_lv = 0;
  int64_t source = 0, row = 0, order2 = 0;  // its type, the line on the page, and the place in that
};

// The card collection. It stands on the help-battle screen, beside the astrolabes.
namespace AlbumManager {

// Events
inline constexpr std::string_view bondsChanged = "TujianAssemblePanel_Refresh";

inline constexpr Gate gate{.functionId = 172, .switchId = 48};
inline bool isOpen() { return gate.isOpen(); }  // the collection is open
inline constexpr int64_t bag = 17;              // of the pieces of cards

Found<CardEntry> cardOf(int64_t id);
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

Found<CardEntry> firstToActivate();
Found<CardEntry> firstForStar();
Found<CardEntry> firstForQuality();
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
struct Quality {
  int64_t character = 0, level = 0;
};
Quality qualityOf(const CardEntry& card);
std::string inColour(int64_t character, std::string_view text);
std::string qualityText(Quality quality);  // in its colour
std::string shortQualityText(int64_t qualityLevel);
std::string nextStepText(int64_t cardId);  // what the next step needs

inline constexpr std::string_view changed = "TujianLeftRedPoint";

// The help-battle screen. Each feature tells its own tab.
enum HelpBattleTab : int64_t { cardsTab = 1, astrolabesTab, equipmentTab };
inline constinit TabHost panel{.name = "HelpBattlePanel", .chain = UISceneChainDef::DragonTowerChain - 1};
bool isRed();
void openRaising(int64_t kind, Callback<> back = {});  // 1 a star, 2 the quality of any card
inline void openHelpBattle(int64_t tab, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0) {
  panel.Open(tab, std::move(back), page, subpage);
}

// Opens at that type.
inline const Screen<int64_t> TujianPanel{
    .path = "ui/TujianPanel/TujianPanel", .chain = UISceneChainDef::DragonTowerChain, .later = true};
struct CardVisit {
  enum Kind : int64_t { star = 1, quality } kind = star;
  int64_t id = 0;
};
inline const Screen<CardVisit> TujianDevelopPanel{
    .path = "ui/TujianPanel/TujianDevelopPanel",
    .chain = UISceneChainDef::DragonTowerChain + 1,
    .layer = 1,
    .later = true};
inline const Screen<> TujianBagPanel{
    .path = "ui/TujianPanel/TujianBagPanel",
    .chain = UISceneChainDef::DragonTowerChain + 1,
    .layer = 1,
    .later = true};
inline const Screen<> TujianJibanPanel{
    .path = "ui/TujianPanel/TujianJibanPanel",
    .chain = UISceneChainDef::DragonTowerChain + 1,
    .layer = 1,
    .later = true};
inline void openBonds() { TujianJibanPanel.Open(); }

// A card was won, has another star or quality, or a bond has grown.
inline const Screen<GrownNotice> TujianActivePanel{
    .path = GrownNotice::screen,
    .name = "TujianActivePanel",
    .chain = UISceneChainDef::DragonTowerChain + 1,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> TujianUpStarPanel{
    .path = GrownNotice::screen,
    .name = "TujianUpStarPanel",
    .chain = UISceneChainDef::DragonTowerChain + 2,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> TujianUpQualityPanel{
    .path = GrownNotice::screen,
    .name = "TujianUpQualityPanel",
    .chain = UISceneChainDef::DragonTowerChain + 2,
    .layer = 1,
    .later = true};
inline const Screen<GrownNotice> TujianAssembleGetShowPanel{
    .path = GrownNotice::screen, .name = "TujianAssembleGetShowPanel", .chain = 301, .layer = 2};

}  // namespace AlbumManager
}  // namespace layer
