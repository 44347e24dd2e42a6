/*
 * Draws a treasure dungeon's difficulties with their rewards and today's runs, and leads into the
 * chosen one. One class serves both hoards: which_ picks the Hoard in HoardManager, where the
 * chosen difficulty and the runs are kept, so they outlast the panel. Changes from the server
 * arrive as runsChanged and redraw it, while chooseDungeon() redraws by itself. enter() checks
 * first that the difficulty is open and then that runs are left.
 */
#include "screens/PanelScript.h"
#include "shared/activities/PromotionTag.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/group/HoardManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace HoardManager;

namespace {

// The difficulties of a treasure dungeon, today's runs, and the way in.
class HoardPanel : public PanelScript {
 protected:
  explicit HoardPanel(HoardKind which) : which_(which) {}

 private:
  Controls controls() override {
    return {
        {"Dungeons", rows([this] { return hoard().dungeons().size(); }, &HoardPanel::draw)},
        {"Text_Name", says([this] { return chosenDungeon().DungeonName; })},
        {"Text_Rewards", label("DemonSquare_Desc21")},
        {"Rewards", itemCells([this] { return rewardItems(chosenDungeon()); })},
        {"Text_Runs", label("DemonSquare_Desc9")},
        {"Runs", says([this] {
           const auto& today = runs().today;
           return (today.left() ? Markup::inDarkGreen : Markup::inDarkRed)(
               str(today.m_fightCount, "/", today.m_maxFightCount));
         })},
        {"Btn_Add", press([this] { runs().buyMore(); }),
         showsWhile([this] { return runs().vipFunctionId() > 0; })},
        {"Tog_Merge", label("DemonSquare_Desc13"), onWhile([this] { return runs().merges(); }),
         toggles([this](bool on) { toggleMerging(runs(), on, MergeNumberPanel.onLayer(1)); })},
        {"Btn_Enter", label("DemonSquare_Desc14"), press(&HoardPanel::enter)},
    };
  }
  void enable() override {
    redrawsOn(runsChanged);
    // What follows is for the dwarves' hoard alone, as the promotion tag is made for it.
    if (which_ != dwarf) return;
    const WayBack way = wayBack();
    PromotionCenterManager::showTag(
        child("PromotionTag"), PromotionCenterManager::dwarfHoard, way.leave, way.back);
  }
  // The number panel is a screen of its own, opened by the merge toggle, so it is closed along
  // with this one.
  void disable() override { MergeNumberPanel.Close(); }

  Hoard& hoard() const { return hoardOf(which_); }
  DungeonRuns& runs() const { return hoard().runs; }
  const DungeonBaseNewRow& chosenDungeon() const {
    return DungeonBaseNewData.Get(runs().dungeonId).orEmpty();
  }

  void draw(Node row, int64_t index) {
    // dungeons() lists the table's rows in the same order at each call, so the index fits the
    // count given to rows().
    const auto dungeon = hoard().dungeons()[index];
    row.child("Name").setText(dungeon->DungeonName);
    row.setGrey(!hoard().isOpen(dungeon->ID));
    row.child("Chosen").setActive(dungeon->ID == runs().dungeonId);
    row.onPress(whileHere([this, id = dungeon->ID] { chooseDungeon(id); }));
  }
  void chooseDungeon(int64_t dungeonId) {
    if (!hoard().isOpen(dungeonId)) {
      const EntryConditions asked = entryConditions(DungeonBaseNewData.Get(dungeonId).orEmpty());
      // The dungeon to pass first is named only once the level is reached. If level 50 and another
      // dungeon are asked for, a player of level 40 is told the level, and one of level 60 to pass
      // the dungeon.
      if (asked.dungeon && asked.level <= PlayerInfo::myLevel()) return say("通关前置关卡解锁");
      return say("AutoExport1624", asked.level);
    }
    runs().dungeonId = dungeonId;
    redraw();
  }
  void enter() {
    if (!hoard().isOpen(runs().dungeonId)) return chooseDungeon(runs().dungeonId);  // which says why
    if (runs().today.left()) return StoryDungeonManager::enterDungeon(runs().dungeonId);
    say("DemonSquare_Desc24");
    // A vipFunctionId() of 0 means that no runs are for sale here, and the message above is all
    // that happens. The same test hides Btn_Add.
    if (runs().vipFunctionId()) runs().buyMore();
  }

  const HoardKind which_;
};

struct DwarfPanel final : HoardPanel {
  DwarfPanel() : HoardPanel(dwarf) {}
};
struct ElfPanel final : HoardPanel {
  ElfPanel() : HoardPanel(HoardManager::elf) {}
};

}  // namespace

SCREEN(HoardManager::DwarfHoardPanel, DwarfPanel)
SCREEN(HoardManager::ElfHoardPanel, ElfPanel)

}  // namespace layer
