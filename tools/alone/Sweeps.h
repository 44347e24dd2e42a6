/*
 * Plays twenty rounds of dungeon sweeps in a simulated game and reports purchases that can't be
 * paid or aren't used. Each round begin() sets the player's means, one of three ways of sweeping
 * follows, and check() compares the supplies with those from before. Commands go through run(),
 * which also notes the requests sent and counts the sweeps among them. Missing money arrives
 * separately through lacks(), which depends on needsTickets_, so each way of sweeping sets that
 * flag before it starts.
 */
#pragma once
#include <sstream>

#include "app/Character.h"
#include "app/Commands.h"
#include "features/assistant/DaySweep.h"
#include "features/assistant/DungeonSweep.h"
#include "features/trials/boneyard/BoneYardManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "tools/alone/RandomRun.h"
#include "tools/alone/UnkindServers.h"

namespace layer {

// Has the assistant sweep dungeons again and again, each time with other options and another purse. Checks
// that the player can pay for what it buys, and that this is used.
class Sweeps final : RandomRun, Character::Witness {
 public:
  Sweeps(uint32_t seed, bool tells) : RandomRun("sweeps", seed, tells) { Character::witness = this; }
  // Character::witness is a single pointer, so two Sweeps can't watch at the same time, and it has
  // to be cleared before this object is gone.
  ~Sweeps() { Character::witness = nullptr; }

  void play() {
    game_.play("login");
    game_.handOver();
    run("level 80");
    run("server sends GS2U_CopyMapProgress(m_infoList [(m_dungeonType 29, m_winDungeonID 2510002), "
        "(m_dungeonType 37, m_winDungeonID 2430001)]) GS2U_VipInfoSync(m_lv 5, m_expire_time {in 604800}) "
        "GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 181, m_value {in 604800})])");
    for (int round = 0; round < 20; ++round) {
      begin();
      // Taken after begin(), so that check() sees only what changed from the sweep on.
      const SweepSupplies before = supplies();
      // Of the draws 0 to 4, 0 and 1 sweep all, 2 and 3 sweep chosen dungeons, and 4 sweeps by
      // hand.
      if (const uint32_t how = randomBelow(5); how < 2) sweepAll();
      else if (how < 4) sweepChosen();
      else sweepByHand();
      run("wait 12");
      check(before);
      run("wait 12 min");  // until another potion may be drunk
    }
  }

 private:
  void pays(const Cost&) override {}
  void gains(const Cost&) override {}
  void lacks(const List<Cost>& missing) override {
    // Each missing item is a fault of its own. Tickets are passed over while needsTickets_ is
    // false, but money missing in the same list is still reported.
    for (const Cost& cost : missing)
      if (needsTickets_ || cost.item != ticket) fault("can't pay", str(cost.count, " of ", cost.item));
  }

  void run(const std::string& line) {
    game_.run(line);
    for (const std::string& request : game_.happened().sent) {
      note(request);
      // Adds 1 for a sweep request and 0 for another one.
      sweeps_ += request.starts_with("U2GS_HelperMopUp");
    }
    // Takes the text out and leaves an empty stream in the same object, so game_ can go on writing
    // to it and the next call won't note old lines again.
    std::istringstream all(std::exchange(output_, std::ostringstream()).str());
    for (std::string text; std::getline(all, text);)
      if (text.starts_with("* ")) note(text);
  }

  // Gives the player all runs of a day again, other amounts of money, and shops that are full.
  void begin() {
    servers_.restock();
    run("server sends GS2U_ActiveExtendDungeonInfo(m_groupList ["
        "(m_type 1, m_fightCount 0, m_maxFightCount 2, m_buyFightCountDay 0, m_dungeonList [(m_dungeonID "
        "2340001, m_star 3)]), "
        "(m_type 4, m_fightCount 0, m_maxFightCount 2, m_buyFightCountDay 0, m_dungeonList [(m_dungeonID "
        "2380001, m_star 3)])]) "
        "GS2U_DungeonBoneYardInfoRet(m_max_count 2, m_fight_ount 0, m_buy_count_day 0) "
        "GS2U_DungeonDragonInfoRet(m_fightCount 0, m_maxFightCount 2, m_buyFightCountDay 0, m_dungeonList "
        "[(m_dungeonID 2510001, m_star 3)]) "
        "GS2U_DungeonOrnamentInfoRet(m_fightCount 0, m_maxFightCount 2, m_buyFightCountDay 0, m_dungeonList "
        "[(m_dungeonID 2430001, m_star 3)])");
    run("server sends GS2U_GetMainCopyMapInfo(m_chapterInfoList [(m_chapterID 1, m_dungeonInfoList ["
        "(m_dungeonID 101101, m_selfFightCount 0, m_resetSelfFightCount 0, m_starsIndexList [1, 2]), "
        "(m_dungeonID 101102, m_selfFightCount 0, m_resetSelfFightCount 0, m_starsIndexList [1, 2])])]) "
        "GS2U_GetExcellenceDungeonInfoResult(m_dungeonInfoList ["
        "(m_dungeonID 940001, m_selfFightCount 0, m_resetSelfFightCount 0, m_bestTime 5), "
        "(m_dungeonID 940002, m_selfFightCount 0, m_resetSelfFightCount 0, m_bestTime 5)])");
    // Half of the time the first currency is drawn below 200, otherwise below 900, and the second
    // is 0 at least half of the time. So purses that run dry in the middle of a sweep are common.
    run(
        str("server sends GS2U_currency_list(m_currencyList [(m_id 0, m_value ",
            randomBelow(oneIn(2) ? 200 : 900), "), (m_id 11, m_value ", oneIn(2) ? 0 : randomBelow(150),
            ")]) ", "PlayerBasePropertyChanged(m_index 9, m_value ", randomBelow(40), ")"));
    run("wait 5");
  }

  void sweepAll() {
    using namespace AssistantManager;
    std::string options;
    for (int64_t option = 1; option <= buysPotion; ++option) {
      // Each option is on three times out of four.
      daySweep(option).set(!oneIn(4));
      if (daySweep(option).isOn()) options += str(" ", option);
    }
    const bool isPaid = oneIn(2);
    note(str("all, with the options", options, isPaid ? ", paid" : ""));
    needsTickets_ = true;
    // The first pass should use up whatever can be swept. If the second still sends a sweep
    // request, the first has left something out, so the count starts at 0 for each pass.
    for (const bool again : {false, true}) {
      sweeps_ = 0;
      AssistantManager::sweepAll(isPaid);
      run("wait 150");
      if (again && sweeps_) fault("passes over", "a sweep");
    }
  }
  void sweepChosen() {
    using namespace AssistantManager;
    // The row is kind - 1: the draw 1 + randomBelow(4) gives 1 to 4, and kind 2 takes {940002,
    // 940001}. A new kind needs its row at the matching place.
    static const List<int64_t> dungeons[] = {{101102, 101101}, {940002, 940001}, {2510001}, {2430001}};
    const auto kind = static_cast<DungeonKind>(1 + randomBelow(std::size(dungeons)));
    DungeonSweep::Selection wanted{.kind = kind};
    std::string options;
    for (int64_t option = 1; option <= buysExpPotion; ++option)
      if (!oneIn(4)) wanted.options.push_back(option), options += str(" ", option);
    for (int64_t id : dungeons[kind - 1])
      if (isMastered(kind, id)) wanted.dungeons.push_back(id);
    note(str(wanted.dungeons.size(), " dungeons of the kind ", int64_t{kind}, ", with the options", options));
    needsTickets_ = false;  // here the server refuses a run without enough tickets, and says so
    DungeonSweep sweep([] {});
    sweep.begin(wanted);
    // Allows 199 waits, as the 200th decrement gives 0 and ends the loop. A sweep that has ended
    // stops the loop ahead of the decrement, so 0 left over means that it didn't end in time.
    int patience = 200;
    while (sweep.stage() != DungeonSweep::ended && --patience) run("wait 3");
    if (!patience) fault("never ends", str("the kind ", int64_t{kind}));
  }

  // Sweeps on the hub's own screen, where the player is asked before something is bought.
  void sweepByHand() {
    note("by hand");
    needsTickets_ = true;
    DungeonHubManager::openHubTab(oneIn(2) ? DungeonHubManager::pet : DungeonHubManager::treasury);
    run("wait 3");
    // How many questions come depends on the purse and the runs left, so up to three are
    // confirmed. Each press is guarded on its own, so one without its button doesn't keep the
    // others from being tried.
    for (const std::string_view button :
         {"press AcquireBranchPanel/Btn_OneKeyKill", "press NewConfirm/Buttons/1",
          "press NewConfirm/Buttons/1", "press NewConfirm/Buttons/1"})
      guarded([&] { run(str(button)), run("wait 2"); });
    run("wait 20");
    guarded([&] { run("press GainWayPanel/Btn_Quit"); });
    DungeonHubManager::closeHub();
  }

  struct SweepSupplies {
    int64_t tickets = 0, drinks = 0, potions = 0;
  };
  static SweepSupplies supplies() {
    using ItemBags::countOf;
    return {countOf(ticket), countOf(drink), countOf(AssistantManager::commonPotion)};
  }
  void check(const SweepSupplies& before) const {
    // Tickets may be left over from a pack, but not a whole pack: going from 3 to 7 is fine, from
    // 3 to 8 is a fault. Drinks and potions have no such allowance, so a single one more than
    // before is reported.
    constexpr int64_t pack = 5;
    const auto [tickets, drinks, potions] = supplies();
    if (tickets - before.tickets >= pack || drinks > before.drinks || potions > before.potions)
      fault("buys in vain", str(tickets, " tickets, ", drinks, " drinks, ", potions, " potions"));
    const auto checkRuns = [this](const RunCounts& runs, int64_t of) {
      // A run bought today while runs are still left wasn't needed.
      if (runs.m_buyFightCountDay > 0 && runs.left() > 0) fault("buys in vain", str("a run of ", of));
    };
    checkRuns(BoneYardManager::counts(), BoneYardManager::mapID);
    // Relies on the tabs from pet to seaOfAbyss having consecutive numbers.
    for (int64_t tab = DungeonHubManager::pet; tab <= DungeonHubManager::seaOfAbyss; ++tab)
      checkRuns(DungeonHubManager::countsOf(tab), tab);
  }

  static constexpr int64_t ticket = 1100029, drink = 1100052;
  UnkindServers servers_{
      seed_, [this](std::string_view kind, const std::string& what) { fault(kind, what); }};
  std::ostringstream output_;
  // Must stay below output_, since members are initialised in the order of their declaration and
  // game_ is given that stream.
  Commands game_{output_, false};
  bool needsTickets_ = true;
  int64_t sweeps_ = 0;
};

}  // namespace layer
