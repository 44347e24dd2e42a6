/*
 * Lists the dungeons of the personal bosses and lets the player fight or sweep the chosen one.
 * Both buttons go through run, which checks the levels, then the fights left today, and then hands
 * the ticket to enterFor with the action to carry out. If no fights are left, the player is
 * offered more instead. The number of fights is asked for when the page is enabled and again after
 * each message that may change it.
 */
#include "config/columns.h"
#include "core/message.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "features/bosses/HubPage.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ServerValueManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using ScriptCallHost::phrase;

namespace BossHuntManager {
namespace {

constexpr ServerValue boughtToday{valueOfToday, 25};

// The hub's page of personal bosses.
class Personal final : public HubPage {
 public:
  using HubPage::HubPage;

  void focus(BossAt at) override {
    // Without a given dungeon, the last one whose levels the player meets is chosen, or the first
    // if there is no such dungeon. With no personal bosses at all, dungeon_ is 0 and the controls
    // under Chosen are hidden.
    auto isOpen = [](const DungeonBaseNewRow& row) { return !missingFor(row).any(); };
    dungeon_ = at.mapId ? at.mapId : lastOpen(personalBosses(), isOpen);
    redraw();
  }
  BossAt chosen() const override { return {dungeon_}; }

 private:
  // Toggling Repeat redraws the page, because the Diamonds toggle is shown only while Repeat is
  // on. Toggling Diamonds needs no redraw, as no other control here depends on it. Both settings
  // are kept by repeat(), outside the page.
  Controls controls() override {
    return {
        {"Dungeons", copies("Dungeon", personalBosses, &Personal::draw)},
        {"Left", showsWhile([] { return areRunsKnown(ofPersonalBosses); }),
         says([] { return phrase("PersonPage_Left", runs(ofPersonalBosses).left); })},
        {"Btn_More", label("PersonPage_More"), press(&Personal::buyRuns), showsWhile(sellsRuns)},
        {"Chosen", showsWhile([this] { return dungeon_ != 0; })},
        {"Chosen/Boss", says([this] { return MonsterInfo::nameOf(boss()); })},
        {"Chosen/Gains", itemCells([this] { return prizes(); })},
        {"Chosen/Ticket", costs([this] { return List<Cost>{ticketOf(dungeon_).item}; }),
         showsWhile([this] { return ticketOf(dungeon_).item.count > 0; })},
        {"Chosen/Price", showsWhile([this] { return ticketOf(dungeon_).asksMoney(); }), says([this] {
           // Either the item or the money pays for an entry. The wording therefore differs when
           // the ticket has an item too and the money is the alternative to it.
           const auto [item, money] = ticketOf(dungeon_);
           return phrase(item.count > 0 ? "PersonPage_Price" : "PersonPage_QuickMoney", money.count);
         })},
        {"Chosen/Btn_Enter", label("TheOmenMainPanel_Enter"), press([this] { run(enterPersonalBoss); })},
        {"Chosen/Btn_Sweep", label("PersonPage_Sweep"),
         press([this] { run(StoryDungeonManager::sweepDungeon); })},
        {"Repeat", onWhile([] { return repeat().on; }), toggles([this](bool on) {
           repeat().on = on;
           redraw();
         })},
        {"Repeat/Text", label("PersonPage_Repeat")},
        {"Diamonds", showsWhile([] { return repeat().on; }), onWhile([] { return repeat().diamonds; }),
         toggles([](bool on) { repeat().diamonds = on; })},
        {"Diamonds/Text", label("KSSY_Text18")},
    };
  }
  void enable() override {
    redrawsOn(changed);
    // After each of these records another number of fights may be left today.
    keep(message::subscribe<msg::GS2U_CopyMapFightCount>(askRuns));
    keep(message::subscribe<msg::GS2U_buyDungeonFightCountResult>(askRuns));
    keep(message::subscribe<msg::GS2U_BuyDungeonCountResult>(askRuns));
    // Asks once without waiting for a message, since those subscribed above come only after
    // something has happened.
    askRuns();
  }

  void draw(Node row, const DungeonBaseNewRow* dungeon) {
    row.child("Name").setText(dungeon->DungeonName);
    row.child("Level").setText(phrase("grade", entryConditions(*dungeon).level));
    row.child("Chosen").setActive(dungeon->ID == dungeon_);
    row.onPress(whileHere([this, id = dungeon->ID] { focus({id}); }));
  }
  // An unknown dungeon, 0 included, gives an empty row, so boss() and prizes() need no check of
  // their own for it.
  const DungeonBaseNewRow& dungeon() const { return DungeonBaseNewData.Get(dungeon_).orEmpty(); }
  int64_t boss() const { return dungeon().MonsterShow.empty() ? 0 : dungeon().MonsterShow[0]; }
  List<ItemCellData> prizes() const {
    List<ItemCellData> cells;
    for (const auto& reward : rewardsOf(dungeon())) cells.push_back(reward.item);
    return cells;
  }

  bool mayEnterOrSays() {  // false: the player has read why not
    // Levels come first, so a player who may not enter at all isn't offered more fights.
    if (sayMissingLevels(missingFor(dungeon()))) return false;
    // While the number of fights isn't known yet, the player is let through rather than held up.
    if (!areRunsKnown(ofPersonalBosses) || runs(ofPersonalBosses).left > 0) return true;
    say("KSSY_Text2");
    // The press ends here even if the player goes on to buy fights. Entering takes another press.
    buyRuns();
    return false;
  }
  void run(void (*how)(int64_t dungeon)) {  // `how` fights or sweeps: both cost the same ticket
    if (!mayEnterOrSays()) return;
    // The dungeon's id is copied, so the action goes to the dungeon whose ticket was taken, even
    // if the player chooses another one in the meantime.
    enterFor(ticketOf(dungeon_), [how, id = dungeon_] { how(id); }, wayBack());
  }

  static const List<List<int64_t>>& offer() {
    return ScriptCallHost::GetGlobalSetupTextParam2("PersonBoss_Buy");
  }
  // The offer's first row must hold the VIP function and the prices, which buyRuns splits into two
  // columns. Without both, the button is hidden.
  static bool sellsRuns() { return !offer().empty() && offer()[0].size() > 1; }
  void buyRuns() {
    // The hidden button isn't enough, because mayEnterOrSays calls this too.
    if (!sellsRuns()) return;
    const auto [vipFunction, prices] = columns<2>(offer()[0]);
    const WayBack way = wayBack();
    CommonNotice::openBuyCountOrVip(
        vipFunction, boughtToday, prices, {},
        [id = dungeon_](int64_t count) { buyPersonalFights(id, count); }, way);
  }

  int64_t dungeon_ = 0;
};

}  // namespace

void buyPersonalFights(int64_t dungeonId, int64_t count) {
  send(msg::U2GS_buyDungeonFightCount{dungeonId, count}, until<msg::GS2U_VariantDataSet>([] {
         return boughtToday();
       }));
}

std::unique_ptr<HubPage> personPage(Page& hub) { return std::make_unique<Personal>(hub, "Person"); }

}  // namespace BossHuntManager
}  // namespace layer
