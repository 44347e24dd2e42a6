#include <deque>
#include <fstream>
#include <iostream>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "app/Commands.h"
#include "config/MapAi.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/JobRunner.h"
#include "features/assistant/chores.h"
#include "features/trials/square/DemonSquareManager.h"
#include "headless/Battle.h"
#include "headless/Captions.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/PlayerView.h"
#include "host/Screens.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "shared/player/Currencies.h"
#include "tools/alone/RandomRun.h"
#include "tools/alone/Sweeps.h"
#include "tools/alone/UnkindServers.h"
#include "tools/walk/Copy.h"

using namespace layer;
using namespace AssistantManager;

namespace {

constexpr double anHour = 3600;

std::string_view nameOf(std::string_view request) { return request.substr(0, request.find('(')); }

// Names a card in the table HelperTrusteeshipNew, which has none in data/, so that the assistant may use it
// when it hunts bosses.
constexpr int64_t runCardItem = 1100046, entryPassItem = 1100031;
bool letHuntsUseCards() {
  std::ifstream file("data/tables/HelperTrusteeshipNew.tsv");
  std::string table;
  for (std::string row; std::getline(file, row); table += row + "\n")
    if (contains(std::array<int64_t, 4>{5, 6, 8, 9}, toWhole(row.substr(0, row.find('\t')))))
      row.replace(row.rfind('\t') + 1, row.npos, std::to_string(runCardItem));
  headless::config::setTable("HelperTrusteeshipNew", table);
  return true;
}

// Lets the assistant play for some hours, with random jobs and settings. Servers refuse or are silent, bosses
// are dead or too strong, shops sell out, functions are closed, news comes late, maps load slowly,
// connections break, the bag is full, the guild throws the player out, the phone sleeps, and now and then the
// player stops the assistant.
class World final : RandomRun {
 public:
  World(uint32_t seed, bool tells) : RandomRun("world", seed, tells) {
    constexpr double slow[] = {0, 3, 10};
    headless::engineFlaws.mapSeconds = slow[seed % 3];
  }

  void play() {
    begin();
    for (const double end = timer::time() + 4 * anHour; timer::time() < end;) {
      letSomethingHappen();
      passTime();
      checkWayOut();
      checkIcon();
      checkPurse();
      checkIdling();
    }
    pressChores();
  }

 private:
  void run(const std::string& line) {
    game_.run(line);
    for (const std::string& request : game_.happened().sent) {
      note(request);
      countRequest(request);
    }
    hearLines();
  }

  // Counts what the player reads: the same words more than 30 times in an hour are a fault.
  void hearLines() {
    std::istringstream all(std::exchange(output_, std::ostringstream()).str());
    for (std::string line; std::getline(all, line);) {
      const bool isRefusal =
                     line.find("Nobody here") != line.npos || line.find("The server refuses") != line.npos,
                 isGain = line.find(" +") != line.npos;
      if (!line.starts_with("* ") || isRefusal || isGain) continue;
      auto& times = heard_[line];
      times.push_back(timer::time());
      while (times.front() < timer::time() - anHour) times.pop_front();
      if (times.size() > 30) fault("says", line);
    }
  }

  // The world

  void begin() {
    game_.play("login");
    game_.handOver();
    run(str("level ", 60 + randomBelow(40)));
    isPoor_ = oneIn(3);
    run("server sends GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 181, m_value {in "
        "604800})])");
    run("server sends GS2U_ActiveExtendDungeonInfo(m_groupList ["
        "(m_type 1, m_maxFightCount 2, m_dungeonList [(m_dungeonID 2340001, m_star 3)]), "
        "(m_type 4, m_maxFightCount 2, m_dungeonList [(m_dungeonID 2380001, m_star 2)])])");
    run("server sends gain([[1100033, 5], [1100046, 9]])");
    if (oneIn(2))  // a season of the border war runs
      run("server sends GS2U_WorldServerForeShowInfo(m_state 9) "
          "GS2U_border_war_season_info(m_season_start_time {now}, m_season_end_time {in 604800})");
    run(isPoor_ ? str("server sends gain([[1000, ", 1 + randomBelow(120), "]])")
                : str("server sends gain([[1000, 5000], [1011, 5000], [1100032, 5], [1100031, ",
                      randomBelow(5), "]])"));
    if (oneIn(2)) {
      run("press Guild");
      run("press Guilds/0/Btn_Join");
      run("wait 60");
      run("press Close");
    }
    run(str("wait ", randomBelow(14), " h"));
    isKind_ = oneIn(2);
    isLate_ = oneIn(2);
    isThrifty_ = oneIn(2);
    if (!isThrifty_) run("server sends GS2U_VipInfoSync(m_lv 5, m_expire_time {in 604800})");
    isDeadly_ = oneIn(4);
    isDeserted_ = !isDeadly_ && oneIn(3);
    setAnswers();
    for (int64_t number = 1; number <= smelts; ++number) generalSetting(GeneralSetting(number)).set(oneIn(2));
    for (const AssistantJob* job : AssistantJob::all()) {
      if (!job->isOffered()) continue;
      for (const Option& option : options(job->definition.id))
        option.setting.set(isThrifty_ ? oneIn(2) && isFree(option.id) : !oneIn(4));
      if (!job->definition.timeLimited) jobs_.push_back({job->definition.id, !oneIn(3)});
    }
    start();
  }
  static bool isFree(int64_t option) {
    constexpr int64_t free[] = {10, 14, 15, 20, 26, 29, 30};
    return contains(free, option);
  }
  // Being revived on the spot costs something, and the server counts that. Fights take long where bosses are
  // too strong, and never end where they are dead.
  void setAnswers() {
    const std::string paid = "GS2U_VariantDataSet(m_variant_type 2, m_info_list [(m_index 7)])";
    game_.run(str(
        "on U2GS_PlayerReborn: ",
        "GS2U_VariantDataSet(m_variant_type 2, m_info_list [(m_index 7, m_value {m_value of ", paid, "})])"));
    game_.run(str("on U2GS_PlayerReborn(m_reviveID 1): pay([[0, 20]]) count(", paid, ", m_value)"));
    if (isLate_)
      for (const auto& [asked, told] :
           {std::pair("U2GS_DungeonTeamExpInfo", "GS2U_DungeonTeamExpInfo(m_maxFightCount 2)"),
            {"U2GS_ActiveExtendDungeonInfo", "GS2U_ActiveExtendDungeonInfo()"},
            {"U2GS_GetArtiDungeonInfo", "GS2U_GetArtiDungeonInfoResult(m_enterCount 2)"}})
        game_.run(str("on ", asked, ": later(6, remember(", told, "))"));
    if (isDeadly_ || isDeserted_)
      for (int64_t kind : {23, 101, 110, 111, 112, 113, 114})
        if (isDeadly_ || kind >= 110) game_.run(str("let goal of ", kind, isDeadly_ ? ": 900" : ": 90000"));
    constexpr std::pair<int64_t, std::string_view> kinds[] = {
        {1,
         "(m_mapDataID 3100001, m_demon_list [(m_bossID 9001, m_deadTime 5), (m_bossID 9002, m_deadTime "
         "6)]), "
         "(m_mapDataID 3100004, m_demon_list [(m_bossID 9101, m_deadTime 7)])"},
        {2, "(m_mapDataID 3100002, m_demon_list [(m_bossID 9404, m_deadTime 5)])"},
        {4,
         "(m_mapDataID 3110001, m_demon_list [(m_bossID 9403, m_deadTime 5), (m_bossID 9201, m_deadTime "
         "6)])"},
        {6, "(m_mapDataID 3120001, m_demon_list [(m_bossID 9405, m_deadTime 5)])"},
        {8, "(m_mapDataID 3130001, m_demon_list [(m_bossID 9101, m_deadTime 5)])"}};
    if (isDeserted_)
      for (const auto& [kind, dead] : kinds)
        game_.run(
            str("on U2GS_getDemonsMsg(m_type ", kind, "): GS2U_sendDemonsMsg(m_awardTimes 2, m_demon_list [",
                dead, "])"));
  }
  void start() {
    std::string all;
    for (const JobSwitch& job : jobs_)
      if (job.isOn) all += str(" ", job.job);
    note(
        str("it plays", all, isThrifty_ ? ", thriftily" : "", isPoor_ ? ", poor" : "",
            isKind_ ? ", kind" : "", isLate_ ? ", late" : "", isDeadly_ ? ", among deadly bosses" : "",
            isDeserted_ ? ", where bosses are dead" : ""));
    startJobs(jobs_);
    played_ = true;
    sent_.clear();  // the assistant tries all jobs at once
    heard_.clear();
    changedAt_ = timer::time();
  }

  // What happens to the player without their doing.
  void meddle() {
    // The guild throws the player out.
    if (oneIn(60)) run("server sends PlayerBasePropertyChanged(m_index 47) GS2U_GuildFullInfo()");
    if (oneIn(60)) {
      note("the bag is full");
      run("server sends GS2U_item_bag_change(m_bag_type 1, m_capacity 5)");
      isKind_ = false;  // without room the assistant may not use all that it has bought
    } else if (oneIn(20)) {
      run("server sends GS2U_item_bag_change(m_bag_type 1, m_capacity 200)");
    }
    if (oneIn(60)) {
      note("the servers close functions, and open others");
      std::string open = "(m_activityID 255)";
      for (int64_t activity = 1; activity < 255; ++activity)
        if (!oneIn(6)) open += str(", (m_activityID ", activity, ")");
      run(str("server sends GS2U_ActivityOpenList(m_activity_list [", open, "])"));
      changedAt_ = timer::time();
    }
    if (oneIn(60) && !game_.isPlayerFighting())
      run("server sends GS2U_RequestEnterMapResult(m_mapDataID 2000000)");
    if (oneIn(60) && !isThrifty_ && assistantIsPlaying() && !doesChores()) doChores();
  }
  void letSomethingHappen() {
    meddle();
    if (oneIn(40)) run("lose connection");
    if (oneIn(40)) sleep();
    if (!isKind_ && oneIn(15) && !seen_.empty()) refuse(*std::next(seen_.begin(), randomBelow(seen_.size())));
    if (oneIn(60)) {
      note("all is answered again");
      game_.answerAsAtFirst();
      setAnswers();
      refused_.clear();
      sent_.clear();
      changedAt_ = timer::time();
    }
    if (!assistantIsPlaying()) {
      if (oneIn(5) && showsIcon()) start();
    } else if (oneIn(80)) {
      note("the player stops it");
      stopChores();
      stopJobs();
    }
  }
  // A phone wakes with one long frame, or with a short one before which its clock has jumped.
  void sleep() {
    constexpr double nap = 300;
    note("the phone sleeps");
    headless::clock::set(Clock::Now() + nap);
    const bool isLong = oneIn(2);
    if (!isLong) timer::set_cur_ser_time(timer::time() + nap);
    headless::runFrame(isLong ? nap : 1.0 / 16);
    overSince_ += nap;
  }
  void refuse(const std::string& request) {
    std::string answer;  // the server says nothing
    if (oneIn(2)) answer = "GS2U_GenErrorNotify(m_errorCode 900001)";
    else if (headless::lower(request).find("enter") != request.npos)
      answer = "GS2U_RequestEnterMapResult(m_result 9)";
    game_.run(str("on ", request, ": ", answer));
    note(str("from now on ", request, " gets: ", answer));
    refused_[request] = timer::time();
  }
  // In the cursed land a curse grows with time, until the player can do nothing there.
  void curse() {
    if (DungeonManager::map().ai != MapAi::cursedLands) return;
    constexpr int64_t most = 100;
    if (cursed_ < most) cursed_ += 10, cursedSince_ = timer::time();
    run(str(
        "server sends GS2U_SyncMapCurse(m_mapDataID ", DungeonManager::map().id, ", m_value ", cursed_, ")"));
    if (assistantIsPlaying() && cursed_ >= most && timer::time() - std::max(cursedSince_, changedAt_) > 900 &&
        !refused_.contains("U2GS_RequestEnterMap")) {
      fault("stays", "cursed");
      cursedSince_ = timer::time();
    }
  }
  void passTime() {
    curse();
    const bool fought = game_.isPlayerFighting();
    const int64_t where = DungeonManager::map().id;
    run(str("wait ", isDeadly_ ? 30 : 100));
    if (fought && !game_.isPlayerFighting()) {
      overOn_ = where;
      overSince_ = timer::time();
      if (++ends_ % 3 == 0) run("lose connection");
    }
    const AssistantJob* job = AssistantJob::find(JobRunner::job());
    if (!isDeadly_ || !job || job->definition.fightsAt != JobRunner::step() || JobRunner::inCity()) return;
    if (!headless::fight().playerIsDead) {
      run("fall to Wyrm");
      diedAt_ = timer::time();
    }
    run("wait 12");
    revivePlayer();
  }
  // The player gets up if the assistant may pay for it or has asked the server for it, or if the map offers
  // no way to be revived.
  void revivePlayer() {
    if (!headless::fight().playerIsDead || refused_.contains("U2GS_PlayerReborn")) return;
    constexpr int64_t price = 20;
    const bool isPaid =
        JobRunner::mayRevive() && PlayerInfo::purse().diamonds + PlayerInfo::purse().boundDiamonds >= price;
    const bool hasWay = !MapsettingData.Get(DungeonManager::map().id).orEmpty().ReviveID.empty();
    if (isPaid || !hasWay || askedToRise_ >= diedAt_) run("rise");
    else if (assistantIsPlaying() && timer::time() - std::max(diedAt_, changedAt_) > 300)
      fault("lies dead", str("in job ", JobRunner::job()));
  }

  // Does all chores twice in a row: the second time nothing that costs something may be left to do.
  void pressChores() {
    constexpr double longest = 600;
    stopJobs();
    game_.answerAsAtFirst();
    run("server sends gain([[1000, 9000], [1011, 9000], [1001, 900000], [1100051, 20]]) "
        "GS2U_ResourseFindBackData(m_resList ["
        "(m_resID 11, m_count_nor 1), (m_resID 12, m_count_nor 2), (m_resID 13, m_count_nor 1)])");
    for (const bool isAgain : {false, true}) {
      run("wait 20");
      doChores();
      for (const double end = timer::time() + longest; doesChores() && timer::time() < end;) {
        run("wait 1");
        for (const std::string& request : game_.happened().sent)
          if (isAgain && spends(request)) fault("leaves out", request);
      }
      if (doesChores()) fault("never ends", "the chores");
    }
  }
  static void doChores() {
    for (const Chore& each : chores()) chore(each.id).set(true);
    startChores();
  }
  static bool spends(std::string_view request) {
    constexpr std::string_view all[] = {
        "U2GS_ResourseFindBack",   "U2GS_FeteGod", "U2GS_getFeteGodAward", "U2GS_getGuildSalary",
        "U2GS_get_guild_envelope", "U2GS_EqFade",  "U2GS_UseItem",         "U2GS_ShopBuyNew"};
    return contains(all, nameOf(request));
  }

  // Checks of what the assistant does

  void countRequest(const std::string& request) {
    // The assistant asks each half minute whether these activities have begun.
    constexpr std::string_view asks[] = {
        "U2GS_getDemonsMsg",  "U2GS_MeleeState",      "U2GS_AshuraState",
        "U2GS_RequestXOInfo", "U2GS_RequesYanMoInfo", "U2GS_GetBossWorldInfo",
        "U2GS_GetManorInfo",  "U2GS_RequestGCInfo",   "U2GS_getHelpRequst"};
    constexpr size_t mostInVain = 35, most = 40, mostRevivals = 30, mostForDead = 6;
    const std::string name(nameOf(request));
    if (name == "U2GS_PlayerReborn") askedToRise_ = timer::time();
    if (name == "U2GS_EnterDemonMap") cursed_ = 0;
    if (name == "U2GS_RequestEnterMap") overOn_ = 0;  // it leaves, and may soon fight on the same map again
    seen_.insert(name);
    auto& times = sent_[request];
    times.push_back(timer::time());
    const auto refused = refused_.find(name);
    const bool isRefused = refused != refused_.end();
    while (times.front() < std::max(timer::time() - anHour, isRefused ? refused->second : 0))
      times.pop_front();
    size_t limit = isRefused ? mostInVain : contains(asks, name) ? SIZE_MAX : most;
    if (name == "U2GS_getHangData") limit = SIZE_MAX;  // the screen of the idle rewards asks each minute
    if (request == "U2GS_PlayerReborn(m_reviveID 1)" && !isRefused)
      limit = generalSetting(jobLimit).isOn() ? mostRevivals : SIZE_MAX;
    if (isDeserted_ && !isRefused && name == "U2GS_EnterDemonMap") limit = mostForDead;
    // To be revived in the city costs nothing.
    if (request == "U2GS_PlayerReborn(m_reviveID 2)") limit = SIZE_MAX;
    if (times.size() > limit) fault(isRefused ? "insists" : "again", request);
  }
  // After a fight the assistant has to leave the map, unless the server doesn't let it.
  void checkWayOut() {
    constexpr double longest = 300;
    if (game_.isPlayerFighting() || DungeonManager::map().id != overOn_ || !assistantIsPlaying() ||
        refused_.contains("U2GS_RequestEnterMap"))
      overOn_ = 0;
    if (!overOn_ || DungeonManager::isMainCity() || timer::time() - overSince_ < longest) return;
    fault("stays", str("after a fight on map ", overOn_, ", at job ", JobRunner::job()));
    overOn_ = 0;
  }
  static bool showsIcon() { return bool(ScriptCallHost::OnlyFindActiveUIScene("AiFridayIcon")); }
  // The assistant rests while its icon is hidden: that mustn't last.
  void checkIcon() {
    constexpr double longest = 900;
    if (!assistantIsPlaying() || showsIcon()) shownAt_ = timer::time();
    if (timer::time() - shownAt_ < longest) return;
    fault("pauses", str("on map ", DungeonManager::map().id, " behind ", headless::show()));
    shownAt_ = timer::time();
  }
  void checkPurse() {
    const int64_t owned = PlayerInfo::purse().diamonds + PlayerInfo::purse().boundDiamonds;
    const int64_t before = std::exchange(owned_, owned);
    if (owned < before && (!played_ || isThrifty_))
      fault(played_ ? "pays" : "pays on", str(before - owned, " diamonds"));
    const int64_t cards = ItemBags::countOf(runCardItem);
    if (cards < std::exchange(cards_, cards) && (isThrifty_ || isDeserted_)) fault("wastes", "a card");
    played_ = assistantIsPlaying();
  }
  // Before the assistant rests, it has to use what it has bought.
  void checkBought() {
    if (!isKind_ || isDeadly_) return;
    const auto check = [this](const RunCounts& runs, int64_t dungeon) {
      if (runs.m_buyFightCountDay > 0 && runs.left() > 0) fault("buys in vain", str("a run of ", dungeon));
    };
    check(DemonSquareManager::counts(), DemonSquareManager::mapID);
    for (int64_t tab = DungeonHubManager::pet; tab <= DungeonHubManager::dragon; ++tab)
      check(DungeonHubManager::countsOf(tab), tab);
    const int64_t passes = ItemBags::countOf(entryPassItem);
    constexpr int64_t pack = 5;
    if (passes >= (isPoor_ ? pack : 2 * pack)) fault("buys in vain", str(passes, " passes"));
  }
  // When the assistant has rested for long, it is started anew and tries all jobs at once. If one of them
  // leads to a fight now, the assistant had passed it over.
  void checkIdling() {
    constexpr double longest = 900;
    if (!assistantIsPlaying() || JobRunner::doing() != idles) idleSince_ = timer::time();
    if (timer::time() - std::max(idleSince_, changedAt_) > 200) checkBought();
    if (isDeadly_ || timer::time() - std::max(idleSince_, changedAt_) < longest) return;
    stopJobs();
    start();
    const int64_t hour = timer::timeOfDay() / 3600;  // a new one may open an activity
    for (int tenth = 0; tenth < 12 && timer::timeOfDay() / 3600 == hour; ++tenth) {
      run("wait 10");
      const AssistantJob* job = AssistantJob::find(JobRunner::job());
      if (job && job->definition.fightsAt && job->definition.fightsAt == JobRunner::step())
        fault("idles", str("instead of job ", job->definition.id));
    }
  }

  const bool huntsUseCards_ = letHuntsUseCards();
  UnkindServers servers_{
      seed_, [this](std::string_view kind, const std::string& what) { fault(kind, what); }};
  std::ostringstream output_;
  Commands game_{output_, false};
  List<JobSwitch> jobs_;
  bool isThrifty_ = false;  // the settings allow the assistant to spend nothing
  // Bosses are too strong for the player, or dead.
  bool isDeadly_ = false, isDeserted_ = false;
  double changedAt_ = 0, idleSince_ = 0;
  int64_t overOn_ = 0;  // the map of the latest fight that has ended
  double overSince_ = 0, shownAt_ = 1e18;
  int64_t ends_ = 0;
  int64_t owned_ = 0, cards_ = 0;  // diamonds of both kinds, and cards, when they were counted last
  bool played_ = false;            // whether the assistant played then
  // The player has little money; the servers refuse nothing; some answers come late.
  bool isPoor_ = false, isKind_ = false, isLate_ = false;
  double diedAt_ = 0, askedToRise_ = -1;
  int64_t cursed_ = 0;
  double cursedSince_ = 0;
  std::map<std::string, std::deque<double>> heard_;  // by text: when it was read in the last hour
  std::set<std::string> seen_;                       // names of all requests so far
  std::map<std::string, double> refused_;            // by request: since when the server refuses it
  std::map<std::string, std::deque<double>> sent_;   // by request: when it went out in the last hour
};

}  // namespace

// alone [SEED [COUNT]]  lets the assistant play in COUNT random worlds, beginning with number SEED.
//                       With COUNT 0 it plays in that world, and prints what happens.
int main(int count, char** arguments) {
  const auto first = count > 1 ? static_cast<uint32_t>(std::atoi(arguments[1])) : 1;
  const auto worlds = count > 2 ? static_cast<size_t>(std::atoi(arguments[2])) : 32;
  if (!worlds) World(first, true).play(), Sweeps(first, true).play();
  walk::runInCopies(worlds, [&](size_t index) {
    const auto seed = first + static_cast<uint32_t>(index);
    walk::wayHere = str("world ", seed);
    World(seed, false).play();
    walk::wayHere = str("sweeps ", seed);
    Sweeps(seed, false).play();
  });
  const int faults = walk::printFound();
  std::cout << worlds << " worlds, " << faults << " faults\n";
  return faults != 0;
}
