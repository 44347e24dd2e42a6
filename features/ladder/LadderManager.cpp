/*
 * Keeps the ladder's season as the server tells it, answers the screens' questions about it, and
 * ties the ladder to menus, jumps, activities and popups. Handlers for server messages write to
 * `state` and then call tellScreens(), whose `changed` event makes the screens ask again. Rounds,
 * fights and permissions are worked out from the stage and the season at each call, so no derived
 * value can go stale. A match answer leaves its two players in `state`, and takePair() hands them
 * over once.
 */
#include "features/ladder/LadderManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/ladder/Fighter.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "features/ladder/LadderRewardManager.h"
#include "features/ladder/WorldAuctionManager.h"
#include "features/ladder/bets.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/activities/TimedActivity.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/gates.h"
#include "shared/screens/onceOnMap.h"
#include "shared/start/TimeManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

namespace LadderManager {
namespace {

struct State {
  // Empty until the first answer has come. Questions read it through season().orEmpty(), and so
  // get zeros and empty lists instead of failing.
  std::optional<msg::KingSeason> season;
  // Kept apart from the season because it can be told before any season is known. It is to be
  // changed through setStage(), which also arms the opening hours; 0 means that no season runs.
  int64_t stage = 0;
  int64_t boughtBefore = 0;  // how many fights the player had bought today when they asked for the last ones
  std::optional<std::array<msg::KingPlayer, 2>> pair;
};
AccountState<State> state;
DayState<std::optional<msg::GS2U_King1v1DefNotice>> defenceNews;  // until the player has read it

const OpenWindow hours{{.functionId = gate.functionId, .switchId = gate.switchId, .event = changed}};

// ---- what other features are told ----

bool isRed() { return canFight() || fightWaits() || wonBetWaits() || LadderRewardManager::rewardsAreRed(); }
const MainMenuEntry entry{
    {.name = "King1V1Btn",
     .gate = gate,
     .area = MainMenuEntry::activities,
     .shows = isUnlocked,
     .red = isRed}};
const JumpTarget jump{
    {gate.functionId}, [](const JumpRequest& to) { openLadder(false, to.back); }, isUnlocked};

std::optional<CommonUI::NextDay> nextSeason() {
  // There is a next day to tell only if the season's data is here and its stage is still 0.
  if (!season() || seasonStage()) return {};
  constexpr double day = 24 * 60 * 60;
  const double start = calendar().start;
  // Part of a day counts as a whole one: a start in 30 hours is 1.25 days away and gives 2.
  return CommonUI::NextDay{timer::dayOfWeek(start), math::ceil((start - timer::time()) / day)};
}
const TimedActivity days{
    {.functionId = gate.functionId,
     .today = []() -> std::optional<bool> {
       // While a season runs this leaves the question open. Before it, the ladder is surely not on
       // today.
       if (seasonStage()) return {};
       return false;
     },
     .next = nextSeason,
     .hours = [](bool /*withEnds*/) -> std::optional<std::string> {
       return WorldServerManager::isOpenWorldServer() ? phrase("NEW_1v1_Des99") : "";
     }}};

// A button of the main menu calls the player to each round of the knockout, until they have pressed it.
std::string callMark() { return str("ShowKing1V1Tip", seasonStage()); }
void callToKnockout() {
  // Marked before the player answers, so the button goes away even if they cancel.
  ServerValueManager::markToday(callMark());
  ConfirmQuestion question = notice(phrase("NEW_1v1_Des97"));
  question.buttons = {{phrase("CANCEL")}, {phrase("SURE"), [](bool) { openLadder(); }}};
  CommonNotice::confirm(std::move(question));
}
// Indexed by openRound(). The empty first entry stands for its 0 and keeps the others at their
// round's number.
constexpr std::string_view shortNames[] = {  // by rounds
    "",
    "NEW_1v1_Des157",
    "NEW_1v1_Des158",
    "NEW_1v1_Des159",
    "NEW_1v1_Des160",
    "NEW_1v1_Des15",
    "NEW_1v1_Des14"};
const MainMenuEntry call{
    {.name = "King1V1GoToBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return isUnlocked() && openRound() && ServerValueManager::isNewDayFor(callMark()); },
     .press = callToKnockout,
     .textKey = "NEW_1v1_Des2",
     .says = [] { return phrase("NEW_1v1_Des156", phrase(shortNames[openRound()])); }}};

// Tells how many points the player got for fights in which others attacked them.
void showDefence() {
  // Takes the news out first, which hides the button even if the check below finds nothing to
  // show.
  const auto news = std::exchange(*defenceNews, {});
  const auto& scores = ScriptCallHost::GetGlobalSetupTextParam2("LMatch1v1_Score");
  // Four numbers are needed, as the last two are read below, and the third must be above 0 because
  // it serves as a divisor.
  if (!news || scores.empty() || scores[0].size() < 4 || scores[0][2] <= 0) return;
  const int64_t each = scores[0][2], most = scores[0][3], today = news->m_day_def_score;
  // With 10 points a fight and 30 today, type 1 puts 10 into the text, and any other type puts 30
  // / 10 = 3, the number of fights.
  const int64_t first = news->m_type == 1 ? each : today / each;
  CommonNotice::confirm(notice(phrase("NEW_1v1_Des79", first, today, most)));
}
const MainMenuEntry defence{
    {.name = "King1V1GetBtn",
     .gate = gate,
     .area = MainMenuEntry::strip,
     .shows = [] { return defenceNews->has_value(); },
     .press = showDefence,
     .textKey = "King1V1GetBtn_Points"}};

// On the day before a season LadderPreviewPanel tells the player in the city what it is about.
void showPreview() {
  static constexpr std::string_view mark = "ShowKing1V1PreViewPanel";
  const auto today = timer::localDate();
  // On the last day of a month day + 1 doesn't exist, so this relies on timeOf() carrying it over
  // into the next month.
  const double tomorrow = timer::timeOf({.year = today.year, .month = today.month, .day = today.day + 1});
  // After a season `start` still belongs to the one that has ended, so the next one's start
  // counts.
  const double start = seasonStage() == seasonOver ? calendar().nextStart : calendar().start;
  // Several events lead here, at times when nothing is certain, so every condition is checked
  // anew. The mark comes last and limits the preview to once a day.
  if ((seasonStage() && seasonStage() != seasonOver) || !isUnlocked() || !DungeonManager::isMainCity() ||
      !timer::isSameDate(tomorrow, start) || !ServerValueManager::isNewDayFor(mark))
    return;
  // Set as soon as the preview is queued, so that a second event can't queue it twice. The last
  // callback below removes it, which lets a later event try again.
  ServerValueManager::markToday(mark);
  PopupManager::openInTurn(
      PopupManager::guidance, [] { LadderPreviewPanel.Open(); },
      [](auto) { ServerValueManager::unmarkToday(mark); });
}
const EventHandler arrival{MainMenuManager::shown, showPreview};
// The world server may open only after the player has come to the city.
const EventHandler worldOpens{
    WorldServerManager::changed, [] { onceOnMap("King1V1PreviewPanel", showPreview); }};

void askForSeason() { send(msg::U2GS_GetKing1v1UI{}, quietly); }
const EventHandler newDay{TimeManager::newDay, [] {
                            if (season())
                              askForSeason();  // fights, purchases and tasks of the day begin anew
                          }};

// What the server tells

// The ladder opens at set hours once a season has begun.
void setStage(int64_t stage) {
  const int64_t before = std::exchange(state->stage, stage);
  // Compares only whether a season runs at all: a step from 0 to 2 or from 2 to 0 arms the hours
  // anew, one from 2 to 3 doesn't.
  if (!before != !stage) OpenWindow::armAll();
}

void GS2U_GetKing1v1UIRet(const msg::GS2U_GetKing1v1UIRet& all) {
  // A message without kings keeps those that are known.
  const auto kings = season().orEmpty().m_king_tops;
  // Replaces the whole season, which is why the kings had to be copied before. They are put back
  // before tellScreens(), so no screen sees the gap.
  state->season = all;
  setStage(all.m_state);
  if (all.m_king_tops.empty()) state->season->m_king_tops = kings;
  tellScreens();
  onceOnMap("King1V1PreviewPanel", showPreview);
}

void GS2U_King1v1PlayerInfoSync(const msg::GS2U_King1v1PlayerInfoSync& news) {
  // Without a season there is nothing to update. The news is dropped, and the full answer brings
  // the same counts later.
  if (auto now = seasonToChange()) {
    now->m_day_buy_times = news.m_day_buy_times;
    now->m_buy_times = news.m_buy_times;
    now->m_day_fight_times = news.m_day_fight_times;
    now->m_score = news.m_score;
    now->m_grade = news.m_grade;
    now->m_season_fight_times = news.m_season_fight_times;
    now->m_season_win_times = news.m_season_win_times;
    now->m_challenge_times = news.m_challenge_times;
    tellScreens();
  }
}

// The message holds just the stage. Screens are told of it at once, and the request then fetches
// the fights and times that go with it, whose answer tells the screens a second time.
void GS2U_King1v1AcStateSync(const msg::GS2U_King1v1AcStateSync& news) {
  setStage(news.m_state);
  if (auto now = seasonToChange()) now->m_state = news.m_state;
  tellScreens();
  askForSeason();
}

void GS2U_King1v1DefNotice(const msg::GS2U_King1v1DefNotice& news) { *defenceNews = news; }

// If the season's new counts have come ahead of this answer, they hold the purchase already.
void GS2U_King1v1BuyTimesRet(const msg::GS2U_King1v1BuyTimesRet& reply) {
  if (refused(reply.m_err_code)) return;
  // Say 2 fights were bought before and the player buys 3. If the sync came first, the count is 5
  // already, differs from 2, and nothing is added. Otherwise 2 + 3 gives the same 5.
  if (auto now = seasonToChange(); now && now->m_day_buy_times == state->boughtBefore) {
    now->m_buy_times += reply.m_buy_times;
    now->m_day_buy_times += reply.m_buy_times;
  }
  tellScreens();
}

void GS2U_King1v1MatchRet(const msg::GS2U_King1v1MatchRet& reply) {
  constexpr int64_t seasonIsOver = 8402;
  if (reply.m_err_code == seasonIsOver) {
    const auto next = timer::localDate(calendar().nextStart);
    ConfirmQuestion tells =
        notice(phrase("NEW_1v1_Des104") + "\n" + phrase("NEW_1v1_Des40", next.year, next.month, next.day));
    tells.title = phrase("Elitist_copy5");
    CommonNotice::confirm(std::move(tells));
  }
  // A refused match changes neither the challenges nor the pair.
  if (refused(reply.m_err_code)) return;
  // A match with a target is a challenge to a chosen rival. Counting it here shows it without
  // delay, and the next sync overwrites the count with the server's own.
  if (auto now = seasonToChange(); now && reply.m_target_id) ++now->m_challenge_times;
  state->pair = {reply.m_attacker, reply.m_defender};
  tellScreens();
}

const Handlers handlers{GS2U_GetKing1v1UIRet,  GS2U_King1v1PlayerInfoSync, GS2U_King1v1AcStateSync,
                        GS2U_King1v1DefNotice, GS2U_King1v1BuyTimesRet,    GS2U_King1v1MatchRet};

// The VIP functions that tell how many fights the player has a day, and how many they can buy.
const SuitTimeRow& limits() { return SuitTimeData.Get(GetGlobalSetupParam("Fight1V1_IntTime")).orEmpty(); }

}  // namespace

// Null until a season is known, so callers must test it. Changes made through it reach the screens
// only after tellScreens().
msg::KingSeason* seasonToChange() { return state->season ? &*state->season : nullptr; }
void tellScreens() { eventHub::emit(changed); }

ConfirmQuestion notice(std::string text) {
  return {.title = phrase("SZYJText9"), .content = std::move(text), .buttons = {{phrase("SURE")}}};
}

// What others ask

LookupResult<msg::KingSeason> season() { return seasonToChange(); }
int64_t seasonStage() { return state->stage; }

int64_t knownRounds() {
  // The number of known rounds is also the number of the latest one, as long as `rounds` lists
  // them in the order in which they become known. It is 0 before the first.
  return std::ranges::count_if(rounds, [](const Round& round) { return seasonStage() >= round.known; });
}
int64_t openRound() {
  // The stage has to match exactly, so the result is 0 while a round is fought. The position in
  // the array plus 1 is the round: rounds[2] gives 3.
  const auto open = std::ranges::find(rounds, seasonStage(), &Round::opens);
  return open == std::end(rounds) ? 0 : open - rounds + 1;
}
List<msg::KingFight> fightsOf(int64_t round) {
  List<msg::KingFight> fights;
  for (const auto& fight : season().orEmpty().m_rounds)
    if (fight.m_round == round) fights.push_back(fight);
  // Screens cut this list into halves and parts by position, so its order decides who stands
  // where. The stable sort leaves fights with equal m_group in the server's order.
  std::ranges::stable_sort(fights, {}, &msg::KingFight::m_group);
  return fights;
}
bool hasOwnFight(int64_t round) {
  return std::ranges::any_of(season().orEmpty().m_rounds, [=](const msg::KingFight& fight) {
    return fight.m_round == round && (isOwn(fight.m_attacker) || isOwn(fight.m_defender));
  });
}

List<msg::KingBest> bestOfCareers() {
  constexpr int64_t first = 1004, fourth = 1007;
  List<msg::KingBest> all;
  // The first three careers have an entry in any case, an empty one if nobody leads them yet. The
  // fourth appears only once it has a best player.
  for (int64_t career = first; career <= fourth; ++career) {
    if (auto best = lookUp(season().orEmpty().m_tops, career, &msg::KingBest::m_career)) all.push_back(*best);
    else if (career != fourth) all.push_back({{.m_career = career}});
  }
  return all;
}

bool isUnlocked() {
  // The days must exceed the number in the setup: with 7 there, the ladder unlocks at a count of
  // 8.
  return gate.isOpen() && WorldServerManager::isOpenWorldServer() &&
         timer::daysSinceMerger() > GetGlobalSetupParam("LMatch1v1_Openday1");
}
bool opensToday() { return !hours.today().empty(); }
// Gives the time to the end of the present turn, and 0 outside the opening hours.
double secondsOpen() {
  const auto turn = turnAt(timer::timeOfDay(), hours.today());
  return hours.isOpen() && turn ? double(turn->toEnd) : 0;
}

// Bought fights stay when the free ones of the day are used up.
int64_t fightsLeft() {
  const auto& now = season().orEmpty();
  const int64_t free = VipManager::valueOf(limits().RecTimeID);
  // With 5 free fights, 7 fought and 2 bought, 2 are left. Without the floor at 0 the extra fights
  // would be taken off the bought ones a second time.
  return now.m_buy_times + std::max<int64_t>(0, free - now.m_day_fight_times);
}
bool canFight() { return seasonStage() == regularSeason && hours.isOpen() && fightsLeft() > 0; }
bool fightWaits() { return openRound() && hasOwnFight(openRound()); }

std::string stageName() {
  if (seasonStage() == regularSeason) return phrase("NEW_1v1_Des1");
  // Finds a round only while it is fought. For the stages in between the name is empty, which
  // screens use to hide their line.
  const auto fought = std::ranges::find(rounds, seasonStage(), &Round::fights);
  return fought == std::end(rounds) ? "" : phrase(fought->name);
}
std::string gradeName(int64_t grade) {
  const auto row = LMatch1v1BaseData.Get(grade);
  return phrase(row ? row->Name : "no");
}

std::optional<std::array<msg::KingPlayer, 2>> takePair() {
  // Empties the state, so that a second call gets nothing.
  auto pair = std::exchange(state->pair, {});
  // The server names the attacker first. After the swap the player is at index 0 on either side.
  if (pair && !isOwn((*pair)[0])) std::swap((*pair)[0], (*pair)[1]);
  return pair;
}
void forgetPair() { state->pair.reset(); }

void requestFight(int64_t rival, Callback<> refused) {
  send(msg::U2GS_King1v1Match{rival}, {.otherwise = std::move(refused)});
}
void buyFights(int64_t count) {
  // Remembered only if the request went out, for GS2U_King1v1BuyTimesRet to tell whether the new
  // counts have overtaken the answer.
  if (send(msg::U2GS_King1v1BuyTimes{count})) state->boughtBefore = season().orEmpty().m_day_buy_times;
}

// Screens

Trait saysUntil(
    Function<std::string()> text, Function<double()> left, Node::Timer timer, Callback<> end,
    std::string over) {
  // Shared by the two functions below, which each copy what they capture. It is true from the
  // start of a countdown until its end has been reported.
  const auto runs = std::make_shared<bool>();
  const Callback<> ended = [=] {
    if (GameSceneManager::IsLoading()) return;  // the screen closes with the old map, or is drawn anew
    // The countdown and the posted call can both arrive here. The exchange lets `end` run once for
    // each countdown.
    if (std::exchange(*runs, false)) end();
  };
  // Shows the countdown while time is left, and `over` after that. If no countdown ever ran, `end`
  // isn't called, as nothing has ended for this screen. Otherwise a redraw from `end` would lead
  // to the next one without stopping.
  auto draw = [=](Node node) {
    if (const double seconds = left(); seconds > 0) {
      *runs = true;
      return node.countDown(text(), seconds, timer, ended);
    }
    node.stopCountDown();
    node.setText(over);
    // Posted instead of called, because `end` may redraw or close the very screen that is being
    // drawn.
    if (*runs) ScriptCallHost::PostCallScriptFunction(ended);  // the time ran out while this didn't show
  };
  return {.draw = draw, .hide = [](Node node) { node.stopCountDown(); }};
}

void openLadder(bool fromFight, Callback<> back) {
  // Drops a pair that nobody has taken, so that an earlier match can't turn up later.
  forgetPair();
  // Going on with the next fight makes sense in the regular season alone, so a return from a
  // knockout fight just opens the ladder.
  LadderMainPanel.Open({.fightsOn = fromFight && seasonStage() == regularSeason, .back = std::move(back)});
}
void closeLadder() {
  LadderRewardManager::LadderRewardPanel.Close();
  LadderMainPanel.Close();
}
static void openLoading() { LadderLoadingPanel.Open(); }

}  // namespace LadderManager

namespace King1V1Manager = LadderManager;  // its name outside the layer
MODULE(
    "ui/1V1KingPanel/King1V1Manager", King1V1Manager, knownAs("OpenKing1V1LoadingPanel", openLoading),
    knownAs("OpenKing1V1MainPanel", openLadder), knownAs("CloseKing1V1MainPanel", closeLadder))

}  // namespace layer
