/*
 * Checks the loop that plays the assistant's jobs, using a few scripted jobs in place of real
 * ones. A test sets in a Script what a job answers, lets seconds pass one by one and reads from
 * the log what the loop asked: a question mark for able, a digit for a step, a d for a death.
 * Meanwhile it plays the server and the host, with maps, refusals, lost connections and paid
 * revivals. Together the tests follow the loop from choosing a job through its steps to waiting,
 * giving way, giving up, the main task and the idle fight.
 */
#include "config/MapAi.h"
#include "core/timer.h"
#include "features/assistant/AssistantJob.h"
#include "features/assistant/AssistantManager.h"
#include "headless/Battle.h"
#include "headless/EngineFlaws.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Networker.h"
#include "headless/Platform.h"
#include "headless/Tasks.h"
#include "schema/DungeonManager.h"
#include "schema/IdleManager.h"
#include "schema/ServerSwitchManager.h"
#include "schema/ServerValueManager.h"
#include "schema/TaskManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "tests/Game.h"

using namespace JobRunner;
using AssistantManager::startJobs, AssistantManager::stopJobs, AssistantManager::generalSetting;

namespace {

constexpr int64_t cave = 3100001, caveAi = MapAi::demonBoss;

// What the test's jobs answer, and a log of what they were asked.
struct Script {
  std::string log;
  AssistantJob::Answer able = AssistantJob::yes;
  // While this is 1 the job stays at step 1, so the log shows a 1 for each second in which it is
  // played.
  int64_t next = 1;  // the next step, or how the job ends
  // waits holds for a single step and then resets itself, while leaves stays on until a test turns
  // it off.
  bool waits = false, leaves = false;
};
// digs belongs to job 901. Jobs 900 and 902 share sings, so that log doesn't tell which of the two
// was played.
Script digs, sings;

template <Script& script>
int64_t step(int64_t at) {
  // Logged before await and leave, so a step is seen even if the job has to wait afterwards.
  script.log += std::to_string(at);
  if (std::exchange(script.waits, false)) await(msg::GS2U_GetGuildTaskPartRewardRet::id);
  if (script.leaves) leave();
  return script.next;
}
template <Script& script>
AssistantJob::Answer able() {
  script.log += '?';
  return script.able;
}
// Tests name this job only by its id. On a map with the cave's AI it resumes at step 5 without
// being asked able, and reaching step 6, its fight, puts an end to the ever longer waits.
const AssistantJob digging{
    {.id = 901,
     .able = able<digs>,
     .step = step<digs>,
     .resumes = {caveAi, 5},
     .died = [] { digs.log += 'd'; },
     .fightsAt = 6,
     .revives = [] { return true; }}};
bool rides = false;
// Has no able and no map of its own: it resumes at step 3 for as long as rides is true.
const AssistantJob riding{
    {.id = 900, .step = step<sings>, .resumes = {.step = 3, .isUnderWay = [] { return rides; }}}};
int64_t askedAnew = 0;
// Its 950 in HelperTrusteeshipNew is also the ID of the FunctionFore rows that some tests add, and
// those rows give it its hours.
const AssistantJob singing{
    {.id = 902, .timeLimited = true, .able = able<sings>, .step = step<sings>, .asksAnew = [] {
       ++askedAnew;
     }}};

struct Hosting : InGame {
  Hosting() {
    // The scripts are globals that outlive a test, so each test has to begin with fresh ones.
    digs = sings = {};
    rides = false;
    table(
        "HelperTrusteeshipNew",
        "ID Describe OpenactionId Order Set\n901 Dig 0 1 [[9,1],[3,0]]\n902 Sing 950 2 []\n");
    text("AssistantPlay_Text119", "now: {0}");
    text("AssistantPlay_Text120", "done: {0}");
    text("AssistantPlay_Text118", "plays {0}");
    for (auto key : {"AssistantPlay_Text092", "AutoExport2482"}) text(key, "");
    opens({311, 950});
    receive(msg::GS2U_ActivityOpenList{{{255}}});
    tick();
    forgetSent();
  }
  // Ticks second by second because the loop takes one step a second and the tests count them. A
  // single long frame is a case of its own, tried further down.
  void seconds(int64_t count) {
    for (; count > 0; --count) tick(1);
  }
  // Reading empties the log, so a call shows only what has happened since the one before.
  std::string came(Script& script = digs) { return std::exchange(script.log, ""); }
  // The last tick lets a second pass on the new map, so a job that is being played may take a step
  // before the test starts to count.
  void arrive(int64_t map) {
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
    tick();
    tick(1);
  }
  // The value is the running total of paid revivals, not the number for this death. With 0 the job
  // still hears that the player died.
  void dies(int64_t paid) {
    receive(msg::GS2U_VariantDataSet{.m_variant_type = 2, .m_info_list = {{7, paid}}});
  }
};

TEST_F(Hosting, AJobTakesAStepASecondAndStartsAgainWhileItCan) {
  startJobs({{901, true}});
  floatTexts();
  seconds(1);
  EXPECT_EQ(came(), "?");
  EXPECT_EQ(floatTexts(), "now: Dig");
  // The question took the first second; from then on each second brings a step.
  seconds(2);
  EXPECT_EQ(came(), "11");
  EXPECT_EQ(read("AiFridayIcon", "InHosting/Image/Text"), "plays Dig");
  // The new value is what the next step returns, so step 1 is played once more before 4.
  digs.next = 4;
  seconds(2);
  EXPECT_EQ(came(), "14");
  // Job 901 is moved to step 7 from outside. The 9 is meant for 902 and must not touch the job
  // that is being played.
  setStep(901, 7), setStep(902, 9);
  digs.next = AssistantJob::done;
  seconds(1);
  EXPECT_EQ(came(), "7");
  EXPECT_EQ(floatTexts(), "done: Dig");
  // After done the job is asked again and begins at step 1, not where it ended.
  seconds(2);
  EXPECT_EQ(came(), "?1");
  stopJobs();
  seconds(40);
  EXPECT_EQ(came(), "");
  EXPECT_FALSE(sees("AiFridayIcon", "InHosting"));
}

TEST_F(Hosting, EquipmentIsSmeltedIfThePlayerWantsThat) {
  table("Item", "ID ItemType\n2801 28\n");
  own(2801);
  for (const bool isWanted : {false, true}) {
    generalSetting(AssistantManager::smelts).set(isWanted);
    startJobs({{901, true}});
    // The request has to go out with startJobs itself, before any time has passed.
    EXPECT_EQ(sentNothing(), !isWanted);
  }
}

// pause() counts the seconds until the job begins again.
TEST_F(Hosting, WhoHasNothingToDoWaitsLongerEachTimeUntilItFights) {
  // Each look at the log empties it, so the loop ends in the very second in which step 1 is
  // played. The first came() drops what was logged earlier.
  auto pause = [this] {
    int64_t seconds = 0;
    for (came(); !came().ends_with("1"); ++seconds) tick(1);
    return seconds;
  };
  digs.next = AssistantJob::nothingNow;
  startJobs({{901, true}, {902, false}});
  pause();
  // The wait doubles from 30 to 480 seconds and then stays there. When it is over, the job still
  // has to be reached by the list, so a wait of 60 may show as up to 95.
  for (const int64_t least : {30, 60, 120, 240, 480, 480}) {
    const int64_t waited = pause();
    EXPECT_GE(waited, least);
    EXPECT_LE(waited, least + 35) << "the list begins anew each half minute";
  }
  digs.next = 6;
  pause();
  // In this second step 6, the fight, is played. That puts the wait back to 30 seconds, and 30 +
  // 35 makes the 65 below.
  seconds(1);
  digs.next = AssistantJob::nothingNow;
  EXPECT_LE(pause(), 65);
  generalSetting(AssistantManager::bossLimit).set(true);
  digs.next = 6;
  pause();
  setHuntedBoss(88);
  // Five paid revivals are more than bossLimit accepts, so the job is put aside for an hour at
  // least instead of half a minute.
  for (int64_t paid = 1; paid <= 5; ++paid) dies(paid);
  digs.next = AssistantJob::nothingNow;
  EXPECT_GE(pause(), 3600) << "each death was paid for";
}

TEST_F(Hosting, AnswersAreAwaitedButNotForEver) {
  startJobs({{901, true}, {902, false}});
  // later leaves the question open: it is put again each second, and no step is played meanwhile.
  digs.able = AssistantJob::later;
  seconds(3);
  EXPECT_EQ(came(), "???");
  digs.able = AssistantJob::yes, digs.waits = true;
  // The question and step 1 take two seconds; the other four pass in silence because the answer
  // hasn't come.
  seconds(6);
  EXPECT_EQ(came(), "?1");
  receive(msg::GS2U_GetGuildTaskPartRewardRet{});
  seconds(1);
  EXPECT_EQ(came(), "1");
  digs.waits = true;
  // The step itself takes the first of these seconds, so 29 have been spent waiting. One more
  // makes it 30, and the job is dropped.
  seconds(30);
  EXPECT_EQ(came(), "1");
  seconds(1);
  EXPECT_EQ(job(), 0);
  digs.able = AssistantJob::later;
  // The answer is still later. The loop puts up with it for 30 seconds or more, but by the end of
  // these 70 it has stopped asking.
  seconds(70);
  EXPECT_GE(came().size(), 30) << "it is asked again";
  seconds(25);
  EXPECT_EQ(came(), "") << "nobody answers: that has time";
  EXPECT_EQ(came(sings), "") << "not chosen";
}

TEST_F(Hosting, APhoneThatSleptEndsNoJob) {
  digs.leaves = true;
  arrive(cave);
  startJobs({{901, true}});
  seconds(2);
  // One frame of 300 seconds, ten times as long as an answer is awaited. Time that passes in one
  // jump must not count as waiting, or each sleep of the phone would end the job.
  headless::runFrame(300);
  digs.leaves = false, digs.waits = true;
  seconds(1);
  EXPECT_EQ(job(), 901) << "it is on its way out";
  timer::set_cur_ser_time(timer::time() + 300);  // on other phones only the server's clock has moved on
  seconds(1);
  EXPECT_EQ(job(), 901);
  receive(msg::GS2U_GetGuildTaskPartRewardRet{});
  came();
  seconds(1);
  EXPECT_EQ(came(), "1");
}

TEST_F(Hosting, NobodyLiesDeadAllNight) {
  arrive(cave);
  startJobs({{901, true}});
  money(0, 90);
  // The host gets about half a minute to revive the player; the loop steps in between 28 and 32
  // seconds, and only if the host did nothing. It takes the free way although 90 diamonds are
  // there.
  for (const bool revivesByItself : {true, false}) {
    headless::platform().revivesByItself = revivesByItself;
    headless::fight().playerIsDead = true;
    forgetSent();
    seconds(28);
    EXPECT_TRUE(sentNothing()) << "the host may have them get up";
    seconds(4);
    EXPECT_EQ(sentNothing(), revivesByItself);
  }
  EXPECT_EQ(sent<msg::U2GS_PlayerReborn>().m_reviveID, 2) << "for free";
  // The constructor of Hosting doesn't set this back, so the test does.
  headless::fight().playerIsDead = false;
}

TEST_F(Hosting, WhereThePlayerStandsTellsWhatGoesOn) {
  arrive(cave);
  EXPECT_TRUE(isOpen("AiFridayIcon"));
  forgetSent();
  startJobs({{902, false}, {901, false}});
  // Neither job is chosen, yet the map decides: 901 goes straight to step 5 without a question.
  seconds(2);
  EXPECT_EQ(came(), "5") << "also when it wasn't chosen";
  digs.next = 6;
  seconds(2);
  came();
  setHuntedBoss(88);
  dies(0);
  EXPECT_EQ(came(), "d");
  auto host = [](std::string_view asks) { return callByPath(asks).whole(); };
  EXPECT_EQ(host("AiFridayHost.AutoRebornHost"), 1);
  EXPECT_EQ(host("AiFridayMgr.CostZSHost"), 1);
  generalSetting(AssistantManager::bossLimit).set(true);
  // Three paid revivals are still accepted. The fourth gives up boss 88 alone, not 89 and not the
  // job as a whole, and it turns off reviving while the hosting goes on.
  for (int64_t paid = 1; paid <= 3; ++paid) dies(paid);
  EXPECT_FALSE(gaveUp(901, 88));
  dies(4);
  EXPECT_TRUE(gaveUp(901, 88));
  EXPECT_FALSE(gaveUp(901, 89));
  EXPECT_FALSE(gaveUp(901));
  EXPECT_EQ(host("AiFridayHost.AutoRebornHost"), 0);
  EXPECT_EQ(host("AiFridayMgr.IsHostedInt"), 1);
  // Stopping also forgets which bosses were given up.
  stopJobs();
  EXPECT_EQ(host("AiFridayMgr.IsHostedInt"), 0);
  EXPECT_FALSE(gaveUp(901, 88));
}

TEST_F(Hosting, TheJobOfTheMapComesAheadOfOneThatIsUnderWayElsewhere) {
  // Now both jobs could resume, 901 because of the map and 900 because it is under way. Away from
  // the cave only 900 is left, and it goes on at step 3.
  rides = true;
  arrive(cave);
  startJobs({{900, true}, {901, true}});
  seconds(2);
  EXPECT_EQ(came() + "," + came(sings), "5,");
  arrive(2000000);
  stopJobs();
  startJobs({{900, true}, {901, true}});
  seconds(2);
  EXPECT_EQ(came(sings), "3");
}

TEST_F(Hosting, ALostConnectionEndsNoJob) {
  startJobs({{901, true}});
  // Four losses in a row must not add up to a failure: each time the job is asked anew and played.
  for (int64_t times = 0; times < 4; ++times) {
    seconds(3);
    EXPECT_TRUE(came().starts_with("?1")) << times;
    headless::loseConnection();
    receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  }
}

TEST_F(Hosting, ItRestsWhileAMapLoads) {
  headless::engineFlaws.mapSeconds = 10;
  startJobs({{901, true}});
  seconds(2);
  EXPECT_EQ(came(), "?1");
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = cave});
  // The map loads for 10 seconds, so these 9 are silent. Of the next 3 the first still belongs to
  // the loading and two bring steps, at 1 where the job was and not at 5, since it was never
  // interrupted.
  seconds(9);
  EXPECT_EQ(came(), "");
  seconds(3);
  EXPECT_EQ(came(), "11") << "and goes on";
  headless::engineFlaws = {};
}

TEST_F(Hosting, AWayThatIsRefusedIsTriedAgainLater) {
  startJobs({{901, true}});
  seconds(2);
  EXPECT_EQ(came(), "?1");
  // A refusal ends the attempt at once, and within 40 seconds the job begins anew with its
  // question.
  receive(msg::GS2U_RequestEnterMapResult{.m_result = 9, .m_mapDataID = cave});
  seconds(5);
  EXPECT_EQ(came(), "");
  seconds(35);
  EXPECT_TRUE(came().starts_with("?1"));
}

TEST_F(Hosting, WhoCantLeaveAMapGoesOnWithSomethingElse) {
  arrive(cave);
  // The script asks to leave whenever it is played, but in nine seconds only one request for map
  // 0, the way out, may be sent.
  digs.leaves = true;
  digs.next = 5;
  forgetSent();
  startJobs({{901, false}});
  seconds(9);
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
  EXPECT_TRUE(sentNothing()) << "not each second";
  seconds(60);
  EXPECT_NE(job(), 901);
  startJobs({{901, true}});
  forgetSent();
  // One request in nine seconds would make more than 130 in this time, so fewer than nine show how
  // far the pauses have grown.
  seconds(1200);
  EXPECT_LT(std::exchange(headless::net::sentRecords(), {}).size(), 9u)
      << "and less and less, whichever job asks";
}

TEST_F(Hosting, AJobThatLeadsNowhereIsPassedOverAlsoOutsideTheCity) {
  arrive(3200001);
  // One question and one step in 20 seconds mean that the job is put aside here too, instead of
  // being tried over and over.
  digs.next = AssistantJob::nothingNow;
  startJobs({{901, true}});
  seconds(20);
  EXPECT_EQ(came(), "?1");
}

TEST_F(Hosting, JobsOfAnHourComeFirst) {
  generalSetting(AssistantManager::timeLimitedFirst).set(true);
  // Hours from 0 to 86400 on all seven days make the activity due at whatever time the test runs.
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week WeekUnite\n950 1 0 86400 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n");
  digs.next = AssistantJob::nothingNow;
  startJobs({{901, true}, {23, true}});
  seconds(2);
  EXPECT_EQ(came(), "");
  EXPECT_EQ(came(sings), "?1");
  EXPECT_FALSE(mustGiveWay()) << "it is the one that is due";
  sings.able = AssistantJob::no;
  sings.next = AssistantJob::nothingNow;
  seconds(2);
  came(sings);
  seconds(1);
  EXPECT_EQ(came(), "?1") << "then the list goes on";
}

TEST_F(Hosting, AnActivityThatLeadsNowhereIsTriedLessAndLess) {
  generalSetting(AssistantManager::timeLimitedFirst).set(true);
  table(
      "FunctionFore",
      "ID Oder TimeStart TimeEnd Week WeekUnite\n950 1 0 86400 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n");
  sings.next = AssistantJob::nothingNow;
  startJobs({{23, true}});
  seconds(3600);
  // If the waits double here as they do for other jobs, 30 + 60 + 120 + 240 + 480 fill 930
  // seconds, and the rest of the hour has room for five or six more of 480. That stays below 15.
  EXPECT_LT(std::ranges::count(came(sings), '1'), 15) << "each rest would forget that it was tried";
}

TEST_F(Hosting, WhatWasKnownBeforeTheHoursOfAJobNoLongerHolds) {
  generalSetting(AssistantManager::timeLimitedFirst).set(true);
  // The hours begin 60 seconds from now: the first check comes 2 seconds after the start of the
  // jobs, the later ones after 62.
  table(
      "FunctionFore", str("ID Oder TimeStart TimeEnd Week WeekUnite\n950 1 ", timer::timeOfDay() + 60,
                          " 86400 [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n"));
  startJobs({{901, true}, {23, true}});
  seconds(2);
  askedAnew = 0;
  EXPECT_FALSE(mustGiveWay());
  EXPECT_EQ(askedAnew, 0);
  seconds(60);
  EXPECT_TRUE(mustGiveWay());
  // Asked twice on purpose: asksAnew has to run once for the beginning of the hours, not once for
  // each question.
  EXPECT_TRUE(mustGiveWay());
  EXPECT_EQ(askedAnew, 1);
  digs.next = sings.next = AssistantJob::nothingNow;
  seconds(4);
  EXPECT_EQ(askedAnew, 2) << "it may be over by now";
}

TEST_F(Hosting, AnActivityComesFirstEachTimeThatItsHoursBegin) {
  generalSetting(AssistantManager::timeLimitedFirst).set(true);
  const int64_t now = timer::timeOfDay();
  const std::string days = " [1,2,3,4,5,6,7] [1,2,3,4,5,6,7]\n";
  // One activity with two spans, the first from now on for 60 seconds, the second from 600 to 900.
  table(
      "FunctionFore", str("ID Oder TimeStart TimeEnd Week WeekUnite\n950 1 ", now, ' ', now + 60, days,
                          "950 2 ", now + 600, ' ', now + 900, days));
  startJobs({{901, true}, {23, true}});
  seconds(2);
  EXPECT_EQ(job(), 902);
  sings.able = AssistantJob::no, sings.next = AssistantJob::nothingNow;
  seconds(5);
  EXPECT_EQ(job(), 901);
  // The activity could be played again, but it has had its turn. The checks in the loop fall
  // between 7 and 487 seconds; the one after it comes at 607, inside the second span.
  sings.able = AssistantJob::yes, sings.next = 1;
  for (int64_t minute = 0; minute < 9; ++minute) {
    EXPECT_FALSE(mustGiveWay()) << "it had its turn";
    seconds(60);
  }
  seconds(60);
  EXPECT_TRUE(mustGiveWay());
}

TEST_F(Hosting, TheMainTaskIsPlayedFirstWhereThePlayerCan) {
  generalSetting(AssistantManager::mainTaskFirst).set(true);
  // The player can do a task that asks for 80 but not one that asks for 81, so task 8 has to leave
  // the turn to the job.
  table("Task", "ID target_type target_num\n7 5 80\n8 5 81\n");
  auto& tasks = headless::tasks();
  tasks.main = HostTaskManager::Task{7};
  startJobs({{901, true}});
  seconds(3);
  EXPECT_EQ(came(), "");
  EXPECT_EQ(tasks.working, 7);
  tasks.main = HostTaskManager::Task{8};
  seconds(2);
  EXPECT_EQ(came(), "?1") << "a level is missing";
}

TEST_F(Hosting, AMainTaskWithoutProgressIsLeftToThePlayerLaterInADungeon) {
  constexpr int64_t city = 2000000, fourSeas = 2109000, frostfall = 3400001, tower = 840001, gate = 101101;
  generalSetting(AssistantManager::mainTaskFirst).set(true);
  table("Task", "ID type\n7 0\n");
  headless::tasks().main = HostTaskManager::Task{7};
  // 400 seconds without progress are too many on the first three maps but still accepted on the
  // last two, where a fight may take its time.
  for (auto [map, isLeft] :
       {std::pair(city, true), {fourSeas, true}, {frostfall, true}, {tower, false}, {gate, false}}) {
    arrive(map);
    startJobs({{901, true}});
    seconds(400);
    EXPECT_EQ(!came().empty(), isLeft) << map;
    // Stopping lets the next map start with a new count.
    stopJobs();
  }
}

TEST_F(Hosting, AMainTaskWhoseFightsAreLostAgainAndAgainIsLeftToThePlayer) {
  constexpr int64_t city = 2000000, tower = 840001, gate = 101101;
  generalSetting(AssistantManager::mainTaskFirst).set(true);
  table("Task", "ID type\n7 0\n");
  headless::tasks().main = HostTaskManager::Task{7};
  for (const int64_t dungeon : {tower, gate}) {
    startJobs({{901, true}});
    int64_t fights = 0;
    // The 10 only bounds the loop. Each round spends 90 seconds in the dungeon and 5 in the city
    // without progress; the first sign of digging ends it, and that has to come after the fourth
    // fight.
    for (; fights < 10 && came().empty(); ++fights) {
      arrive(dungeon);
      seconds(90);
      arrive(city);
      seconds(5);
    }
    EXPECT_EQ(fights, 4) << dungeon;
    stopJobs();
    // Now a single stay that doesn't end: in a dungeon the task is kept for longer, but not for a
    // whole hour.
    arrive(dungeon);
    startJobs({{901, true}});
    seconds(3600);
    EXPECT_NE(came(), "") << "no fight takes that long";
    stopJobs();
  }
}

TEST_F(Hosting, AMainTaskWithoutProgressIsLeftToThePlayerAlsoIfJobsComeInBetween) {
  table("Task", "ID type\n7 0\n");
  headless::tasks().main = HostTaskManager::Task{7};
  startJobs({{901, true}});
  for (int64_t round = 0; round < 15; ++round) {
    // mainTaskFirst isn't switched on here, so the task gets only the five seconds in which
    // digging has nothing to do. It is still played in the eleventh round, after 1155 seconds, and
    // dropped in the twelfth: the jobs in between don't make the loop forget that there was no
    // progress.
    digs.able = AssistantJob::yes, digs.next = 1;
    seconds(100);
    digs.able = AssistantJob::no, digs.next = AssistantJob::done;
    seconds(5);
    EXPECT_EQ(headless::tasks().working, round <= 10 ? 7 : 0) << round;
  }
  EXPECT_EQ(read("AiFridayIcon", "InHosting/Image/Text"), "plays Nothing is left");
}

TEST_F(Hosting, WhenNothingIsLeftTheIdleFightBegins) {
  digs.able = AssistantJob::no;
  generalSetting(AssistantManager::startsIdleMode).set(true);
  opens({311, 159});
  startJobs({{901, true}});
  seconds(3);
  EXPECT_EQ(read("AiFridayIcon", "InHosting/Image/Text"), "plays Nothing is left");
  sent<msg::U2GS_startHang>();
  receive(msg::GS2U_startHangResult{});
  tick();
  ASSERT_TRUE(isOpen("Autohost_Online"));
  came();
  // Together with the 3 seconds above this stays under half a minute, so the list isn't gone
  // through yet and the idle fight goes on undisturbed.
  seconds(25);
  EXPECT_EQ(came(), "");
  seconds(10);
  EXPECT_EQ(came(), "?") << "the list begins anew";
}

TEST_F(Hosting, TheIdleFightIsAskedForLessAndLessWhereItIsRefused) {
  digs.able = AssistantJob::no;
  generalSetting(AssistantManager::startsIdleMode).set(true);
  opens({311, 159});
  startJobs({{901, true}});
  int64_t asked = 0;
  for (int64_t second = 0; second < 3600; ++second) {
    tick(1);
    // The records are taken directly because sent() throws where nothing was sent. As each refusal
    // comes at once, a small number in an hour can only mean that the loop itself waits longer
    // between requests.
    for (const auto& request : std::exchange(headless::net::sentRecords(), {})) {
      if (request.id != msg::U2GS_startHang::id) continue;
      ++asked;
      receive(msg::GS2U_startHangResult{.m_result = 7});
    }
  }
  EXPECT_GE(asked, 5);
  EXPECT_LE(asked, 12);
}

TEST_F(Hosting, WhoLeavesAFightByHandIsAskedFirst) {
  arrive(cave);
  startJobs({{901, false}});
  seconds(2);
  forgetSent();
  press("BattleBasePanel", "Exit");
  EXPECT_TRUE(sentNothing());
  tick();
  // After this answer a press on Exit leaves at once, without a further question.
  press("NewConfirm", "Stop it");
  press("BattleBasePanel", "Exit");
  EXPECT_EQ(sent<msg::U2GS_RequestEnterMap>().m_mapDataID, 0);
}

TEST_F(Hosting, AnotherCharacterIsntPlayed) {
  startJobs({{901, true}});
  seconds(2);
  came();
  // Forgetting the account must end the hosting by itself, as nothing calls stopJobs here.
  DungeonManager::forgetAccount();
  seconds(3);
  EXPECT_EQ(came(), "");
  EXPECT_FALSE(AssistantManager::assistantIsPlaying());
}

}  // namespace
