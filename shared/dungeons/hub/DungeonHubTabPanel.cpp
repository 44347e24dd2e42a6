/*
 * Shows one hub tab's dungeons by difficulty and lets the player enter the chosen one, sweep it or
 * sweep it many times. Show() sets tab_ and dungeons_ first, because chooseDifficulty() reads both
 * to fill dungeon_ and rewards_ before it redraws. The controls work out their texts from these
 * fields and from the hub's counts at each drawing. The buttons check their conditions in order
 * and stop at the first that fails.
 */
#include "core/lookUp.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/FirstDay.h"
#include "shared/activities/PromotionTag.h"
#include "shared/activities/Schedule.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManagerPrivate.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

using namespace DungeonHubManager;
using ScriptCallHost::phrase;

namespace {

// A tab's dungeons by difficulty: what the chosen one asks for and gives, and buttons to enter or sweep it.
class TabPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", showsWhile([this] { return !tab_->backgroundPath.empty(); }),
         sprite([this] { return tab_->backgroundPath; })},
        {"Difficulty/Title", label("Chongwu_NewDesc27"),
         showsWhile([this] { return isResources(tab_->id); })},
        {"Difficulty/List", rows([this] { return difficultyCount(tab_->id); }, &TabPanel::drawDifficulty)},
        {"Fights/Text", says([this] {
           return phrase("Chongwu_NewDesc2", str(runs().m_fightCount, "/", runs().m_maxFightCount));
         })},
        {"Fights/Btn_Add", press([this] { offerRuns(tab_->id); }), showsWhile([this] {
           return DailyTaskManager::isOpenOnFirstDay(tab_->tabFunctionId) ||
                  CommonUI::secondsToGo(tab_->tabFunctionId) == 0;
         })},
        {"Info/Title", label("Chongwu_NewDesc3")},
        {"Info/Rule", label("Chongwu_NewDesc8")},
        {"Info/RuleText", label("Chongwu_Desc20")},
        {"Info/Power", says([this] {
           int64_t value = dungeon().BattlePoint;
           return phrase(
               "Chongwu_NewDesc6", Markup::inNeedColour(str(value), value, PlayerInfo::me().battleValue));
         })},
        {"Info/Level", showsWhile([this] { return level() > 0; }), says([this] {
           return phrase(
               "Chongwu_NewDesc5", Markup::inNeedColour(str(level()), level(), PlayerInfo::myLevel()));
         })},
        {"Info/Days", showsWhile([] { return shownGroup() == weekdays; }), says(&TabPanel::openDaysText)},
        {"Info/Tip", says([this] {
           return phrase(dungeon().StarItem3.empty() ? "Chongwu_NewDesc25" : "Chongwu_NewDesc26");
         })},
        {"Info/BestStars", label("Chongwu_NewDesc4")},
        {"Info/Star1", greyWhile([this] { return stars() < 1; })},
        {"Info/Star2", greyWhile([this] { return stars() < 2; })},
        {"Info/Star3", greyWhile([this] { return stars() < 3; })},
        {"Rewards/Title", label("Chongwu_NewDesc9")},
        {"Rewards/List", rows([this] { return rewards_.size(); }, &TabPanel::drawReward)},
        {"Btn_Challenge", press(&TabPanel::challenge), says([this] {
           // An open dungeon is free while it has free runs. One that isn't open is labelled free
           // only if the tab has no open dungeons at all; as soon as another is open, the button
           // shows the other text.
           bool isFree = progress() ? progress()->m_freeTimes > 0 : dungeonsOf(tab_->id).empty();
           return phrase(isFree ? "Chongwu_NewDesc24" : "Chongwu_NewDesc23");
         })},
        {"Btn_Sweep", label("Chongwu_NewDesc22"), press(&TabPanel::sweep)},
        {"Btn_OneKeyKill", label("Yjsd_text7"), press(&TabPanel::sweepAll), showsWhile([this] {
           return isResources(tab_->id) && PlayerInfo::me().vip >= limitOfSweeps(dungeonRuns).shows;
         })},
    };
  }
  void enable() override { redrawsOn(redPoints); }

  // Gives an empty row if the difficulty has no dungeon, so that the texts can still be drawn.
  // Code that uses dungeon_ directly needs a real one.
  const DungeonBaseNewRow& dungeon() const { return dungeon_.orEmpty(); }
  LookupResult<msg::ExtendDungeon> progress() const { return progress(dungeon().ID); }
  LookupResult<msg::ExtendDungeon> progress(int64_t dungeonId) const {  // none: it isn't open yet
    const auto& open = dungeonsOf(tab_->id);
    return lookUp(open, dungeonId, &msg::ExtendDungeon::m_dungeonID);
  }
  RunCounts runs() const { return countsOf(tab_->id); }
  int64_t stars() const { return progress().orEmpty().m_star; }
  int64_t level() const { return entryConditions(dungeon()).level; }
  // The days are green if the tab's function is open in the group of tabs now shown, and red if
  // not. A function open on all days gets a plain text without colour.
  std::string openDaysText() const {
    auto days = openDays(tab_->tabFunctionId);
    if (days.all) return phrase("AutoExport1878");
    return (isOpenInShownGroup(tab_->tabFunctionId) ? Markup::inGreen : Markup::inRed)(
        phrase("Chongwu_NewDesc39", days.text));
  }

  // Changes everything that depends on the difficulty, then redraws. If there is no dungeon for
  // it, the hub keeps the tab's earlier choice, as there is no id to record.
  void chooseDifficulty(int64_t difficulty) {
    difficulty_ = difficulty;
    dungeon_ = dungeonAt(difficulty);
    rewards_ = rewardsOf(dungeon());
    if (dungeon_) chooseDungeon(tab_->id, dungeon_->ID);
    redraw();
  }
  LookupResult<DungeonBaseNewRow> dungeonAt(
      int64_t difficulty) const {  // there may be fewer dungeons than difficulties
    // Difficulties count from 1 and the list from 0: of three dungeons, difficulty 3 gives
    // dungeons_[2] and difficulty 4 gives none. Only the upper end is checked, so callers must
    // pass at least 1.
    return difficulty <= dungeons_.size() ? dungeons_[difficulty - 1] : nullptr;
  }
  std::string nameOf(int64_t difficulty) const {
    return isResources(tab_->id) ? difficultyName(difficulty) : dungeonAt(difficulty).orEmpty().DungeonName;
  }
  void drawDifficulty(Node button, int64_t index) {
    // Pictures are used up to number 5, and higher difficulties share the last: index 6 is
    // difficulty 7 with look 5.
    int64_t difficulty = index + 1, look = std::min<int64_t>(difficulty, 5);
    bool isGrey = !progress(dungeonAt(difficulty).orEmpty().ID);
    Node name = button.child("Text"), mark = button.child("Selected");
    name.setText(nameOf(difficulty));
    name.setColor(isGrey ? Color::rgb(157, 157, 157) : Color::rgb(244, 210, 151));
    button.setSprite(str("Atlas16/16_btn_diff", look));
    button.setGrey(isGrey);
    mark.setSprite(str("Atlas16/16_btn_diff_sel", look));
    mark.setGrey(isGrey);
    mark.setActive(difficulty == difficulty_);
    // A difficulty that isn't open can be chosen too, which shows its conditions and rewards;
    // challenge() is what refuses to enter it.
    button.onPress(whileHere([=, this] {
      if (difficulty != difficulty_) chooseDifficulty(difficulty);
    }));
  }
  void drawReward(Node row, int64_t index) {
    showReward(row.child("Icon"), rewards_[index], wayToHub());
    Node first = row.child("First");
    first.setText(phrase("St_text3"));
    first.setActive(rewards_[index].isFirst);
  }

  // Reports the first obstacle: a closed function, a map that can't be entered, too low a level,
  // then a dungeon that isn't open. Runs come last, so that the player is offered more only if
  // nothing else stands in the way.
  void challenge() {
    // The check of the map uses the tab's own dungeon, whichever difficulty is chosen.
    auto first = DungeonBaseNewData.Get(tab_->dungeonID);
    if (isClosedAndSays(tab_->tabFunctionId) || !DungeonManager::canEnterMapOrSays(first.orEmpty().MapID))
      return;
    if (level() > PlayerInfo::myLevel()) return say("Fuben_BaseDesc8", level());
    if (!progress()) return say("NewMiaoShuDesc23");
    // A free run needs none of the tab's counted runs: with 1 free and 0 left the player goes in,
    // with 0 free and 0 left they are offered more.
    if (progress()->m_freeTimes <= 0 && !hasRunsOrOffers()) return;
    DungeonHubManager::enterDungeon(dungeon_->ID);
  }
  bool hasRunsOrOffers() const {  // if there are none, the player is offered some
    if (runs().left() > 0) return true;
    say("NewMiaoShuDesc24");
    offerRuns(tab_->id);
    return false;
  }

  // True without a word if sweeping is allowed; otherwise the player has been told the reason. The
  // chosen dungeon needs all 3 stars, so 2 are refused even at a sufficient level.
  bool maySweepOrSays() const {
    if (isClosedAndSays(tab_->tabFunctionId)) return false;
    int64_t least = ScriptCallHost::GetGlobalSetupParam("Chibang_SweepOpen");
    if (PlayerInfo::myLevel() < least) say("Chongwu_NewDesc20", least);
    else if (stars() < 3) say("Chongwu_NewDesc21");
    else return true;
    return false;
  }
  // Sweeps the chosen dungeon once, after a confirmation that shows the cost in tickets and, if
  // the tab has a price for it, a toggle to call the boss.
  void sweep() {
    if (!maySweepOrSays() || !hasRunsOrOffers()) return;
    auto ticket = sweepTicket(dungeon().ID);
    if (!ticket) return say("扫荡券id未配置");
    const int64_t held = ItemBags::countOf(ticket->item);
    // A tab without bossPrice gets an empty Cost. The toggle shows only for a count above 0, and
    // the answer checks the count again before it charges anything.
    const Cost boss = tab_->bossPrice ? tab_->bossPrice(dungeon_->ID) : Cost();
    // The dungeon, tab and ticket check are captured when the question opens, so the answer still
    // concerns them if another difficulty is chosen meanwhile. With 1 ticket held and 2 needed,
    // enough is false and hasTicketOrOffers() decides whether to go on.
    auto sure = [=, enough = held >= ticket->count, id = dungeon_->ID, tab = tab_](bool callsBoss) {
      if (!enough && !hasTicketOrOffers(id)) return;
      // The sweep with the boss is handed to pay() as the step that follows the payment; without
      // the boss, the plain sweep starts directly.
      if (callsBoss && boss.count > 0)
        pay(boss, "AutoExport1248", [=] { tab->sweepWithBoss(id); }, wayToHub());
      else DungeonHubManager::sweep(id);
    };
    CommonNotice::confirm(
        {.title = phrase("Chongwu_NewDesc36"),
         .content = phrase("Chongwu_NewDesc37"),
         .items = ticket->item,
         .itemCount = Markup::costText(ticket->count, held),
         .showsToggle = boss.count > 0,
         .toggleText = phrase("AcquireBranchPanel_Boss", ScriptCallHost::GetItemName(boss.item), boss.count),
         .buttons = noOrYes("NewMiaoShuDesc06", "NewMiaoShuDesc07", sure)});
  }
  // Unlike sweep(), this doesn't stop when no runs are left, because the offer itself carries both
  // the runs left and those for sale.
  void sweepAll() {
    if (!maySweepOrSays()) return;
    auto ticket = sweepTicket(dungeon().ID);
    if (!ticket) return say("扫荡券id未配置");
    const auto around = wayToHub();
    const SweepAllOffer wanted{
        .tab = tab_->id,
        .dungeonId = dungeon_->ID,
        .name = phrase("{0}{1}", tab_->tabName(), nameOf(difficulty_)) + phrase("Yjsd_text8", stars()),
        .ticketsOfRun = *ticket,
        .leave = around.leave,
        .back = around.back};
    // The offer is passed as a function, so that each call reads the counts afresh, for example
    // after runs were bought. The fixed part is captured by value and doesn't depend on this
    // panel.
    offerSweeps([wanted] {
      const RunCounts runs = countsOf(wanted.tab);
      SweepAllOffer now = wanted;
      now.runsLeft = runs.left();
      now.runsForSale = runsLeftToBuy(wanted.tab);
      now.boughtToday = runs.m_buyFightCountDay;
      return now;
    });
  }

  LookupResult<TabEntry> tab_;
  List<LookupResult<DungeonBaseNewRow>> dungeons_;
  int64_t difficulty_ = 1;  // the number of the chosen dungeon among these, from 1
  LookupResult<DungeonBaseNewRow> dungeon_;
  // Keeps the choice as a dungeon id rather than a position, and turns it back into a difficulty
  // by searching the dungeons of the tab that shows then.
  KeptChoice kept_{
      *this, "Difficulty/List", [this] { return List<int64_t>{dungeon().ID}; },
      [this](const List<int64_t>& ids) {  // the id isn't found if another tab shows by then
        for (int64_t i = 0; i < dungeons_.size(); ++i)
          if (dungeons_[i]->ID == ids[0]) chooseDifficulty(i + 1);
      }};
  List<DungeonReward> rewards_;

 public:
  // Opens on the dungeon asked for or, without one, on the last open one in the list.
  void Show(const HubTabVisit& branch) {
    tab_ = DungeonHubManager::tab(branch.tab);
    // The hub may have been closed before this tab gets to show; without its frame, the tab closes
    // as well.
    if (!tab_ || !DungeonHubPanel.isOpen()) return Close();
    auto around = wayToHub();
    PromotionCenterManager::showTag(child("PromotionTag"), tab_->promotionKind, around.leave, around.back);
    dungeons_ = allDungeons(tab_->id);
    int64_t difficulty = 1;
    // The loop runs to the end, so the last match wins: with the first four of six dungeons open,
    // difficulty becomes 4. If nothing matches, it stays 1.
    for (int64_t i = 0; i < dungeons_.size(); ++i)
      if (branch.dungeonId ? dungeons_[i]->ID == branch.dungeonId : bool(progress(dungeons_[i]->ID)))
        difficulty = i + 1;
    chooseDifficulty(difficulty);
    constexpr int64_t inView = 5;
    // Scrolls just far enough to bring the difficulty into view. For 7 of 8, before is 2 and the
    // list goes to 2 / (8 - 5), about 0.67. Up to difficulty 5 before is 0, which also avoids
    // dividing by zero when there are exactly five.
    const int64_t before = std::max<int64_t>(difficulty_ - inView, 0);
    child("Difficulty/List")
        .scrollTo(before ? double(before) / double(difficultyCount(tab_->id) - inView) : 0);
  }
};

}  // namespace

SCREEN(DungeonHubTabPanel, TabPanel)

}  // namespace layer
