/*
 * Takes the player through changing career with a card from the bag. useCard stores the card in
 * the shared state and checks the conditions, then the screens set the new career and changeCareer
 * sends the request. The answer is awaited here and not in a screen, because the screens may be
 * gone by then. Success leaves a mark in PlayerPrefs and leads back to the login; when the
 * player's data arrives after that, the mark starts the questions about equipment, skills and
 * talents.
 */
#include "shared/careers/CareerChangeManager.h"
#include "config/columns.h"
#include "screens/leaveForGood.h"

#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/LocalPlayer.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "schema/CareerChangeManager.h"
#include "schema/GuideManager.h"
#include "schema/Host.h"
#include "schema/ItemBagMessage.h"
#include "schema/ItemBags.h"
#include "schema/PlayerInfo.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/bag/ItemUse.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Talents.h"
#include "shared/screens/gates.h"
#include "shared/screens/onceOnMap.h"

namespace layer {

using ScriptCallHost::phrase;

namespace CareerChangeManager {
namespace {

constexpr ServerValue lastChange{valueOfPlayer, 96};

constexpr Gate gate{.functionId = 338, .switchId = 449};

// What is needed of the card after the bag's record is gone: id names the stack in the request,
// and the rest comes from the item's row. A career of 0 means that the player chooses it.
struct Card {
  int64_t id = 0, kind = 0, career = 0, cooldown = 0;
  Callback<> leave = {};
};
struct State {
  Card card;
  int64_t career = 0;  // the new one
  Subscription answer, login;
};
AccountState<State> state;

// The first condition of the function that the player doesn't meet, in words, or "".
std::string missingCondition() {
  enum { level = 7, serverDay = 5, stage = 13 };
  // Conditions are tested in the table's order, and kinds other than these three are passed over.
  for (const auto& condition : OpenactionData.Get(gate.functionId).orEmpty().Type1) {
    const auto [kind, least] = columns<2>(condition);
    if (kind == serverDay && ServerValueManager::info().serverDaysOpen < least)
      return phrase("ChangRoles15", least);
    if (kind == stage && CareerStageManager::currentStage() < least) return phrase("ChangRoles16", least);
    if (kind == level && PlayerInfo::me().level < least) return phrase("ChangRoles17", least);
  }
  return "";
}

// The reason to refuse the card, or "" if it may be used. Only the first obstacle is told.
std::string whyNot(const Card& card) {
  constexpr int64_t city = 0, field = 3;
  if (!ServerSwitchManager::activityIsOpen(gate.switchId)) return phrase("ChangRoles18");
  if (std::string lacks = missingCondition(); !lacks.empty()) return lacks;
  if (GuideManager::isLocked(gate.functionId)) return phrase("ChangRoles19");
  if (const int64_t map = DungeonManager::map().type; map != city && map != field)
    return phrase("ChangRoles20");
  if (LocalPlayer::isFighting()) return phrase("ChangRoles21");
  const int64_t last = lastChange();
  // A last change of 0 means that there is nothing to wait for. With a change at 1000 and a
  // cooldown of 600, the card is refused up to and including 1600.
  if (last && double(last) + double(card.cooldown) >= timer::time()) return phrase("ChangRoles23");
  if (card.career == PlayerInfo::me().career) return phrase("ChangRoles22");
  return "";
}

// The server has changed the career. The player has to log in again, even if they have closed the screen.
void finishChange() {
  constexpr std::string_view tag = "CareerChangeManager_Login";
  constexpr double seconds = 4;
  // The mark has to outlast the return to the login, which the state in memory needn't do. It
  // carries the player's id, so another character on this device doesn't set off the questions.
  PlayerPrefs::SetInt(str("CareerChangeSucess", PlayerInfo::me().id), 1);
  // Held in the state so that giving it up cancels the delayed return.
  state->login = Subscription([tag] { timer::cancelDelay(tag); });
  timer::delay(seconds, returnToLogin, tag);
  view.tell(&View::changing);
}
void takeAnswer(const msg::GS2U_UseItem& reply) {
  // One answer settles the request. Without this, a later use of the same stack would be taken for
  // another answer to it.
  state->answer = {};
  if (reply.m_errorCode == 0) finishChange();
  else view.tell(&View::denied);
}

// Equipment, skills and talents of the old career don't fit any more. The player is asked about one after the
// other whether to open its screen.
void askToDress(size_t from) {
  struct Dress {
    std::string_view text;
    void (*open)(Callback<> back);
  };
  static constexpr Dress all[] = {
      {"ChangRoles28", [](Callback<> back) { BagMainPanel.Open(1, back); }},
      {"ChangRoles26", [](Callback<> back) { Talents::openPage(0, back); }},
      {"ChangRoles27", [](Callback<> back) { Talents::openPage(2, back); }}};
  // Past the last entry the chain of questions ends.
  if (from >= std::size(all)) return;
  // Used both for declining and as the way back from an opened screen, so the next question
  // follows in either case.
  const auto goOn = [from] { askToDress(from + 1); };
  CommonNotice::confirm(
      {.title = phrase("Yingqin_text100"),
       .content = phrase(all[from].text),
       .buttons = noOrYes(
           "RotaryNewText8", "RotaryNewText9", [=] { all[from].open(goOn); }, goOn),
       .news = {{"new career"}}});
}
void PlayerBaseInfo(const msg::PlayerBaseInfo& player) {
  const std::string mark = str("CareerChangeSucess", player.m_id);
  if (!PlayerPrefs::GetInt(mark)) return;
  // Deleted before the questions are asked, so that they come once for a change and not at every
  // later login.
  PlayerPrefs::DeleteKey(mark);
  onceOnMap("CareerChangeManager", [] { askToDress(0); });
}
const Handlers handlers{PlayerBaseInfo};
void reg() { handlers.reg(); }
void unreg() { handlers.unreg(); }

}  // namespace

void useCard(const msg::BagItemRecord& card, Callback<> leave) {
  const auto& item = ItemData.Get(card.m_cfg_id).orEmpty();
  // Stored before the check, which reads it, and kept for the screens and changeCareer, which get
  // no card of their own.
  state->card = {card.m_id, item.UseParam1, item.UseParam2, item.UseParam3, std::move(leave)};
  if (std::string why = whyNot(state->card); !why.empty()) return CommonNotice::floatText(why);
  CareerConfirmPanel.Close();  // the screen may be left from a request whose answer was lost
  // A card that names its career skips the selection and goes straight to the confirmation.
  if (!item.UseParam2) return CareerSelectPanel.Open();
  state->career = item.UseParam2;
  CareerConfirmPanel.Open();
}
const ItemUse cards{
    {.useTypes = {80}, .use = [](const ItemUse::Used& card) { useCard(card.stack, card.wayOut()); }}};

// Null for an id that isn't in the list, so callers must test the result.
const Career* findCareer(int64_t id) {
  const auto found = std::ranges::find(careers, id, &Career::id);
  return found == std::end(careers) ? nullptr : found;
}
int64_t chosenCareer() { return state->career; }
void chooseCareer(int64_t career) {
  // 0 stands for no choice and leaves the earlier one in place.
  if (career) state->career = career;
}

// Lists what the mail will hold for the chosen change. If the player is at stage 5 and the rows
// are 1, 4 and 6, row 4 counts; below the first row the list is empty.
List<ItemCellData> itemsByMail() {
  LookupResult<ChangeProMailRow> mail;  // the last row whose stage the player has reached
  for (const auto& row : ChangeProMailData.rows())
    if (row.ID <= CareerStageManager::currentStage() && (!mail || row.ID > mail->ID)) mail = &row;
  List<ItemCellData> all;
  // Equipment is picked by the new career, but the items further down by the present career and
  // the kind of card. The list is therefore right only before the change.
  for (const auto& [career, piece, quality, stars, isBound] : rowsOf<5>(mail.orEmpty().MailEq))
    if (career == state->career)
      all.push_back(
          {.m_itemId = piece, .m_itemNum = 1, .m_bind = isBound, .quality = quality, .m_star = stars});
  for (const auto& [career, card, item, isBound] : rowsOf<4>(mail.orEmpty().MailItem))
    if (career == PlayerInfo::me().career && card == state->card.kind)
      all.push_back({.m_itemId = item, .m_itemNum = 1, .m_bind = isBound});
  return all;
}

// Returns false if the request couldn't be sent; then nothing is awaited and the player stays
// where they are. True means only that it is under way: the outcome reaches the view as changing
// or denied.
bool changeCareer() {
  const msg::U2GS_UseItem request{state->card.id, 1, state->career, 1};
  const After after{.otherwise = [] { view.tell(&View::denied); }};
  if (!send(request, after)) return false;
  state->answer = message::subscribe<msg::GS2U_UseItem>([id = state->card.id](const auto& reply) {
    if (reply.m_itemDBID == id) takeAnswer(reply);  // other items may be used meanwhile
  });
  // Left only after sending has succeeded. The subscription sits in the state, so leaving doesn't
  // end the wait for the answer.
  leaveForGood(state->card.leave);
  return true;
}

void returnToLogin() {
  // If this is called before the delay has run out, the waiting call is cancelled, and the return
  // happens once.
  state->login = {};
  callFeature(
      "AntiAddictionSysManager.ReturnLoginAfter",
      {10, phrase("RotaryNewText6"), phrase("ChangRoles24"), phrase("ChangRoles25")});
}

}  // namespace CareerChangeManager

MODULE("ui/CarrerChangePanel/CareerChangeManager", CareerChangeManager, reg, knownAs("UnReg", unreg))

}  // namespace layer
