/*
 * Runs the activity of the ten cards: its buttons in the main menu, its red dot, and the server's
 * replies to drawing, resetting and claiming. The drawn cards live in the player's record of the
 * activity, so a granted request leads to asking for that record and not to a change made here.
 * Whether the player has shuffled is known only to this device, in PlayerPrefs. The panel reads
 * both through the functions at the end.
 */
#include "features/wheels/LuckySevensManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/promotions/ActivityKind.h"
#include "features/promotions/ActivityPage.h"
#include "features/promotions/PromotionHub.h"
#include "host/PlayerPrefs.h"
#include "schema/LuckySevensManager.h"
#include "shared/gains/GotItems.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"

namespace layer {
namespace LuckySevensManager {
namespace {

using PromotionCenterManager::activity, PromotionCenterManager::askForPlayer, PromotionCenterManager::gate,
    PromotionCenterManager::player;
constexpr int64_t kind = 110;
const ActivityKind notInHub{{.type = kind, .isElsewhere = true}};

const MainMenuEntry entry{
    {.name = "DragonGod777Btn", .gate = gate, .area = MainMenuEntry::activities, .buttons = [] {
       List<MainMenuEntry::Button> buttons;
       for (int64_t id : PromotionCenterManager::activityIdsOfType(kind)) {
         const auto& record = *activity(id);
         if (!isRunning(id)) continue;
         buttons.push_back(
             {.text = record.m_teamName,
              .icon = hubButtonIcon(record.m_pic_list),
              .red = isRed(id),
              .press = [id] { openScreen(id); }});
       }
       return buttons;
     }}};

// The player's id is part of the key, so two players on one device don't share a shuffle.
std::string shuffleKey(int64_t id) {
  return str("DragonGod777_AlreadyShuffle", id, "_", PlayerInfo::me().id);
}

// The request that the server has granted; no value if it was refused. How the cards lie now is in the
// player's record of the activity, for which the server is asked.
template <class Request>
std::optional<Request> requestUnlessRefused(int64_t code) {
  auto request = asked<Request>();
  if (refused(code)) return {};
  // The request may be missing even when the server agreed, and then there is no activity to ask
  // about.
  if (request) askForPlayer(request->m_ac_id);
  return request;
}
void GS2U_Card777DrawRet(const msg::GS2U_Card777DrawRet& reply) {
  // The result isn't needed, as the new record shows the drawn card.
  requestUnlessRefused<msg::U2GS_Card777DrawReq>(reply.m_err_code);
}
void GS2U_Card777ResetRet(const msg::GS2U_Card777ResetRet& reply) {
  // Without this the old shuffle would still count, and the prizes wouldn't lie face up before the
  // next round.
  if (auto reset = requestUnlessRefused<msg::U2GS_Card777ResetReq>(reply.m_err_code))
    setShuffled(reset->m_ac_id, false);
}
void GS2U_GetCard777SpecAwardRet(const msg::GS2U_GetCard777SpecAwardRet& reply) {
  const auto request = requestUnlessRefused<msg::U2GS_GetCard777SpecAwardReq>(reply.m_err_code);
  if (!request) return;
  // The reply doesn't name the reward here, so it is found by the index that was sent. If the
  // activity has gone meanwhile, nothing is shown.
  for (const auto& entry : activity(request->m_ac_id).orEmpty().m_activityList)
    if (entry.m_id == request->m_award_index) CommonNotice::showGained(cellsOf(entry));
}
const Handlers handlers{GS2U_Card777DrawRet, GS2U_Card777ResetRet, GS2U_GetCard777SpecAwardRet};

}  // namespace

void openScreen(int64_t activityId, Callback<> back) {
  // The screen won't open, so `back` is called right away.
  if (!gate.isOpen()) {
    say("功能未开启或已关闭");
    return back();
  }
  LuckySevensPanel.Open({activityId, std::move(back)});
}

bool isRunning(int64_t activityId) {
  const auto record = activity(activityId);
  // An end time of 0 means that the activity has no end. An unknown activity isn't running.
  return record && (!record->m_endTime || timer::time() < double(record->m_endTime));
}

List<DrawnCard> drawnCards(int64_t activityId) {
  List<DrawnCard> all;
  for (const auto& card : player(activityId).m_player777.m_select_list)
    all.push_back({card.m_id1, card.m_id2});
  return all;
}
int64_t sevenCount(int64_t activityId) {
  // Drawn entries 0, 5 and 0 make two sevens.
  return std::ranges::count(drawnCards(activityId), 0, &DrawnCard::entryId);
}

bool isShuffled(int64_t activityId) { return PlayerPrefs::GetInt(shuffleKey(activityId)) != 0; }
void setShuffled(int64_t activityId, bool shuffled) { PlayerPrefs::SetInt(shuffleKey(activityId), shuffled); }

std::string dayMark(int64_t activityId) { return str("DragonGod777_RedPointShow_", activityId); }
// Red for one of three reasons. A free reset or undrawn cards count until the player has looked
// today. Fewer claimed rewards than drawn sevens, such as 2 for 3, and prizes still waiting to be
// shuffled count even after that.
bool isRed(int64_t activityId) {
  const auto& mine = player(activityId).m_player777;
  const int64_t count = mine.m_select_list.size();
  return ((mine.m_free_reset_times > 0 || count < cards) &&
          ServerValueManager::isNewDayFor(dayMark(activityId))) ||
         mine.m_award_spec_list.size() < sevenCount(activityId) || (!count && !isShuffled(activityId));
}

}  // namespace LuckySevensManager

namespace DragonGod777Manager = LuckySevensManager;  // its name outside the layer
// Callers outside the layer reach openScreen as OpenMainPanel.
MODULE("manager/DragonGod777Manager", DragonGod777Manager, knownAs("OpenMainPanel", openScreen))

}  // namespace layer
