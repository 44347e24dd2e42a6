/*
 * Lists the bosses that the opener's function returns and spends one bag item on the boss whose
 * button is pressed. Show calls that function once for the rows and keeps it, so that a press can
 * read the bosses afresh before the item is used. The panel closes after a press, whether or not
 * the item was spent, and also when the bag changes and no longer holds a stack with the item's
 * id.
 */
#include "core/lookUp.h"
#include "core/timeText.h"
#include "features/bosses/BossRespawn.h"
#include "host/Texts.h"
#include "schema/MonsterInfo.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/say.h"

namespace layer {

using BossHuntManager::MapBoss;

namespace {

// The bosses of the map, with the time until each comes back, and a button to bring it back now.
class Panel final : public PanelScript {
  Controls controls() override {
    const std::string list = "Panel/bgBox/PanelSite/Scroll/List";
    return {
        {"Panel/bgBox/title/Text", label("AutoExport395")},
        {"Panel/bgBox/quitBtn", press(&Panel::Close)},
        {list, live(copies(
                   list + "/Item", [this] { return bosses_; }, &Panel::drawBoss))},
    };
  }
  void awake() override {
    on(ItemBags::itemsChanged, [this] {
      if (!ItemBags::findStack(item_)) Close();
    });
  }

  void drawBoss(Node row, const MapBoss& boss) {
    auto monster = MonsterBaseData.Get(boss.bossId);
    row.child("BossHead/Text").setText(MonsterInfo::nameOf(boss.bossId));
    row.child("BossHead/Image").setTexture(monster ? str("Textures/png/itemicon/", monster->Icon) : "");
    row.child("Level").setText(ScriptCallHost::phrase("grade", boss.level));
    // A return time of 0 or less means that the boss is alive, whatever the clock says. With a
    // return time of 1000 and the clock at 940, the row shows 60 seconds and the button.
    double left = boss.returnsAt - timer::time();
    bool isAlive = boss.returnsAt <= 0 || left < 0;
    row.child("Refreshed").setActive(isAlive);
    row.child("Refreshed").setText(ScriptCallHost::phrase("AutoExport398"));
    row.child("Time").setText(isAlive ? "" : timer::hoursMinutesSeconds(std::floor(left)));
    Node button = row.child("Refresh");
    button.setActive(!isAlive);
    button.child("Text").setText(ScriptCallHost::phrase("AutoExport396"));
    button.onPress(whileHere([this, bossId = boss.bossId] {
      if (isStillDead(bossId)) ItemBags::useStack(item_, 1, bossId);
      else say("Notice_Changed");
      Close();
    }));
  }
  // Another player may have brought the boss back since the list was read.
  bool isStillDead(int64_t bossId) const {
    // A list that can't be read, or one without this boss, counts as not dead, so the item is kept
    // and the player gets the notice instead.
    const auto now = bossesNow_();
    const auto boss = now ? lookUp(*now, bossId, &MapBoss::bossId) : nullptr;
    return boss && boss->returnsAt > timer::time();
  }

  int64_t item_ = 0;
  List<MapBoss> bosses_;
  Function<std::optional<List<MapBoss>>()> bossesNow_;

 public:
  void Show(const BossHuntManager::BossRespawn& respawn) {
    auto bosses = respawn.bosses();
    if (!bosses) return Close();
    item_ = respawn.id;
    bosses_ = *bosses;
    bossesNow_ = respawn.bosses;
  }
};

}  // namespace

SCREEN(BossHuntManager::BossRespawnPanel, Panel)

}  // namespace layer
