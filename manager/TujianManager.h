#pragma once
#include <cstdint>

#include "CommonClass/GrownNotice.h"
#include "CommonClass/TabHost.h"
#include "Config/Table.h"
#include "Config/UISceneChainDef.h"
#include "core/notBuilt.h"
#include "host/Callback.h"

// A card of the collection, owned or not.
struct CardEntry {
  int64_t id = 0;  // also the item of its pieces
  bool isActive = false;
  int64_t star = 0, quality_lv = 0;
};

// The card collection. It stands on the help-battle screen, beside the astrolabes.
namespace TujianManager {

inline bool IsDisplay() { return notBuilt(); }  // the collection is open

inline Found<CardEntry> GetDataById(int64_t /*id*/) { return notBuilt(); }
inline int64_t GetNumById(int64_t /*itemId*/) { return notBuilt(); }  // how many of its pieces are in store
inline bool CanTujianActive(const CardEntry&) { return notBuilt(); }
inline bool CanUpStar(const CardEntry&) { return notBuilt(); }

inline bool AnyCanTujianActive() { return notBuilt(); }
inline bool AnyCanUpStar() { return notBuilt(); }
inline bool AnyCanUpQuality() { return notBuilt(); }
inline bool AnyCanActiveJiban() { return notBuilt(); }

// Whoever shows the dots of the help-battle screen's tabs asks again.
inline void RefreshRedPoint(int64_t /*tab*/ = 0) { notBuilt(); }

// The help-battle screen. Its tabs are told by their features: 1 cards, 2 astrolabes, 3 collected equipment.
inline constinit TabHost panel{.name = "HelpBattlePanel",
                               .chain = UISceneChainDef::DragonTowerChain - 1,
                               .redPoints = "RefreshHelpBattleToggleRedPoint"};
inline void OpenHelpBattlePanel(int64_t tab, Callback<> back = {}, int64_t page = 0, int64_t subpage = 0) {
  panel.Open(tab, std::move(back), page, subpage);
}

// A card was won, has another star or quality, or a bond has grown.
inline const Screen<GrownNotice> TujianActivePanel{.path = "ui/TujianPanel/TujianActivePanel",
                                                   .chain = UISceneChainDef::DragonTowerChain + 1,
                                                   .layer = 1,
                                                   .later = true};
inline const Screen<GrownNotice> TujianUpStarPanel{.path = "ui/TujianPanel/TujianUpStarPanel",
                                                   .chain = UISceneChainDef::DragonTowerChain + 2,
                                                   .layer = 1,
                                                   .later = true};
inline const Screen<GrownNotice> TujianUpQualityPanel{.path = "ui/TujianPanel/TujianUpQualityPanel",
                                                      .chain = UISceneChainDef::DragonTowerChain + 2,
                                                      .layer = 1,
                                                      .later = true};
inline const Screen<GrownNotice> TujianAssembleGetShowPanel{
    .path = "ui/TujianPanel/TujianAssembleGetShowPanel", .chain = 301, .layer = 2};

}  // namespace TujianManager
