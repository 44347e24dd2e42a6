/*
 * Keeps which titles the player owns and which one is worn, and answers from this and the title
 * table what can be shown, worn or gained. Requests to wear or take off a title change nothing
 * here; the state follows when the server's answer arrives, and titlesChanged is then emitted with
 * the title's tag. New titles are also offered to the player for wearing, and a second copy of a
 * permanent one is announced as currency.
 */
#include "features/achievements/PlayerTitleManager.h"

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/rankings/BestPlayersManager.h"
#include "host/Items.h"
#include "host/Titles.h"
#include "schema/PlayerInfo.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/growth/Growable.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/PushedKind.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/ways/JumpTarget.h"

namespace layer {
namespace PlayerTitleManager {
namespace {

constexpr int64_t functionId = 46;
const MainMenuEntry entry{{.name = "TitleBtn", .gate = {functionId}, .area = MainMenuEntry::bottom}};
const JumpTarget jump{{functionId}, [](const JumpRequest& to) { openTitles(to.back); }};

struct State {
  List<msg::OwnedTitle> owned;
  // Tells an empty list of titles from one that hasn't arrived yet, so that openTitles() asks just
  // as long as it is needed.
  bool isTold = false;
  // 0 means that no title is worn.
  int64_t worn = 0;
};
AccountState<State> state;

// A title that comes again is appended to the list and the older entry stays, so the search runs
// to the end and the last match wins. The result refers into state->owned; use it before that list
// changes.
LookupResult<msg::OwnedTitle> find(int64_t titleId) {  // the latest one, if the player has got several
  LookupResult<msg::OwnedTitle> latest;
  for (const auto& title : state->owned)
    if (title.m_titleID == titleId) latest = &title;
  return latest;
}

int64_t tagOf(int64_t titleId) { return titleData.Get(titleId).orEmpty().TagLib; }
void tellChange(int64_t titleId) { eventHub::emit(titlesChanged, tagOf(titleId)); }

// What the server tells

void PlayerBaseInfo(const msg::PlayerBaseInfo& player) { state->worn = player.m_titleID; }
void GS2U_SendPlayerTitleInfo(const msg::GS2U_SendPlayerTitleInfo& all) {
  state->owned = all.m_title_list;
  state->isTold = true;
  BestPlayersManager::askForPlaces(BestPlayersManager::battleValues, false);
}
void GS2U_getNewtitle(const msg::GS2U_getNewtitle& news) {
  const int64_t id = news.m_titleID;
  // Has to be found out before the title is added below, because afterwards every title would
  // count as owned already.
  const bool lastsLonger = titleState(id) != notOwned && titleData.Get(id).orEmpty().TimeLimit;
  say(lastsLonger ? "Chognfujihuochenghao_01" : "Title_Reward_Text1");
  // The news is stored without an end time, so duration() gives the full time from the table for
  // it.
  state->owned.push_back({.m_titleID = id, .m_type = tagOf(id)});
  PushItemManager::offerTitle(id);
  tellChange(id);
}
void GS2U_equipTitleResult(const msg::GS2U_equipTitleResult& reply) {
  // Emitted before the result is looked at, so whoever waits for the answer also hears of a
  // refusal.
  eventHub::emit(PushItemManager::titleAnswered);
  if (refused(reply.m_result)) return;
  state->worn = reply.m_titleID;
  tellChange(reply.m_titleID);
  say("Title_Reward_Text2");
}
void GS2U_unEquipTitleResult(const msg::GS2U_unEquipTitleResult& reply) {
  // A result other than 0 means failure here, and the reason stands in a second field.
  if (reply.m_result) {
    refused(reply.m_errorCode);
    return;
  }
  state->worn = 0;
  say("卸下称号成功！");
  tellChange(reply.m_titleID);
}

const Handlers handlers{
    PlayerBaseInfo, GS2U_SendPlayerTitleInfo, GS2U_getNewtitle, GS2U_equipTitleResult,
    GS2U_unEquipTitleResult};

// Decides whether a new title is worth offering. Without a worn title any will do; otherwise its
// PointOrder must be at least that of the worn one: 30 against 30 is offered, 20 against 30 isn't.
bool isBetter(int64_t titleId) {
  if (!state->worn) return true;
  if (titleId == state->worn) return false;  // it has come again, and only lasts longer now
  const auto title = titleData.Get(titleId), worn = titleData.Get(state->worn);
  return title && worn && title->PointOrder >= worn->PointOrder;
}
const PushedKind offer{
    {.type = PushItemManager::PushType::Title,
     .functionId = functionId,
     .isUseful = [](const PushedKind::Item& title) { return isBetter(title.m_cfg_id); },
     .verb = "PushItemPanel_Wear",
     .use = [](const PushedKind::Push& push) { wearTitle(push.item.m_cfg_id); }}};

// Whoever already owns a title that lasts for ever gets a currency in place of a second one.
std::optional<Growable::DuplicateOffer> duplicateOffer(int64_t itemId) {
  const int64_t id = ScriptCallHost::GetItemUseParam1(itemId);
  auto row = titleData.Get(id);
  // Recount holds the currency and the amount, so both numbers must be there. A title with a time
  // limit gets no currency, as a second one prolongs it.
  if (!row || row->TimeLimit || row->Recount.size() < 2 || titleState(id) == notOwned) return {};
  return Growable::DuplicateOffer{
      .gives = {{.m_itemId = CurrencyType::asItem(row->Recount[0]), .m_itemNum = row->Recount[1]}}};
}
const Growable kind{
    {.number = WhatGrows::Title,
     .items = {{.type = ItemType::usable, .detailedType = 26}},
     .givers = {18},
     .insteadOfSecond = duplicateOffer}};

double battleValueOfTitles() { return double(BattleValueManager::battleValue(attributes())); }

}  // namespace

int64_t wornTitle() { return state->worn; }
// A title must be in the owned list to count as worn. Until that list has arrived, even the title
// from PlayerBaseInfo is notOwned.
TitleState titleState(int64_t titleId) {
  if (!find(titleId)) return notOwned;
  return titleId == state->worn ? worn : owned;
}

bool showTitle(Node image, int64_t titleId) {
  const auto title = titleData.Get(titleId);
  // Also hides the image for an unknown title, so that a reused one doesn't keep showing the title
  // before.
  image.setActive(bool(title));
  if (!title) return false;
  image.setSprite("UI/Atlas/NameTitle/" + title->Icon);
  image.setNativeSize();
  setTitleEffect(image, title->EffectType);
  return true;
}
Node createTitle(int64_t titleId, Node parent, double scale) {
  // Unity adds "(Clone)" to the name of a node made from a prefab, so this is the name it has
  // under the parent.
  const Node title = Prefabs::loadOnce(parent, "TitleItem(Clone)", "UI/Prefabs/AchievementPanel/TitleItem");
  if (!title) return {};
  if (showTitle(title.child("Image"), titleId)) {
    title.setScale(scale);
    title.setPosition({});
  }
  // Returned for an unknown title as well; its image is then hidden and its scale and position are
  // left alone.
  return title;
}

void openTitles(Callback<> back) {
  if (!CommonNotice::isOpenOrSays(functionId)) return back();
  // The panel opens without waiting for this answer, so it has to cope with a list that is still
  // empty.
  if (!state->isTold) send(msg::U2GS_getPlayerTitleInfo{});
  TitlesPanel.Open(std::move(back));
}

// The set removes duplicates and sorts the tags upwards. Tag 0 is skipped, so titles without a tag
// get no group.
List<int64_t> tags() {
  std::set<int64_t> tags;
  for (const auto& title : titleData.rows())
    if (title.TagLib) tags.insert(title.TagLib);
  return {tags.begin(), tags.end()};
}
// Titles the player owns are always listed. Others need Open in the table, and those with tag 3
// and type 5 stay hidden until they are owned.
List<int64_t> titles(int64_t tag) {
  constexpr int64_t secretTag = 3, secretType = 5;
  std::vector<std::pair<int64_t, int64_t>> order;
  for (const auto& title : titleData.rows()) {
    if (title.TagLib != tag) continue;
    const TitleState state = titleState(title.ID);
    // Negated so that the higher state comes first; titles of equal state follow by id.
    if (state != notOwned || (title.Open && !(tag == secretTag && title.Type == secretType)))
      order.emplace_back(-state, title.ID);
  }
  std::ranges::sort(order);
  List<int64_t> titles;
  for (auto [state, id] : order) titles.push_back(id);
  return titles;
}
// No time limit, or no such title, counts as permanent. For an owned title the rest is rounded up
// to whole hours: 5400 seconds are 1.5 hours and become 2. A time that has run out is held at 0
// and written as such. Without an end time, the limit from the table is shown.
std::string duration(int64_t titleId) {
  using ScriptCallHost::phrase;
  int64_t hours = titleData.Get(titleId).orEmpty().TimeLimit;
  if (hours <= 0) return phrase("永久");
  if (auto owned = find(titleId); owned && owned->m_expireTime)
    hours = std::max<int64_t>(math::ceil((double(owned->m_expireTime) - timer::time()) / 3600), 0);
  return hours ? inUnits(double(hours) * 3600) : phrase("{0}小时", 0);
}
// Goes through the table and not the owned list, so a title that came several times adds its
// attributes once.
PropertyList attributes() {
  PropertyList all;
  for (const auto& title : titleData.rows())
    if (find(title.ID)) all.addRows(title.Attribute);
  return all;
}

// Only asks the server; state->worn changes in GS2U_equipTitleResult.
void wearTitle(int64_t titleId) {
  if (GuideManager::isLocked(functionId)) return say("功能未开启");
  send(msg::U2GS_equipTitle{titleId});
}
void takeOffTitle() { send(msg::U2GS_unEquipTitle{state->worn}); }

}  // namespace PlayerTitleManager

namespace AchievementManager = PlayerTitleManager;  // its name outside the layer
// The quoted names are those by which code outside the layer calls these functions, and they must
// stay when a function here is renamed.
MODULE(
    "manager/AchievementManager", AchievementManager, knownAs("OpenNewAchievementPanel", openTitles),
    knownAs("GetAllTitleBattleValue", battleValueOfTitles), knownAs("mTitleHaved", wornTitle))

}  // namespace layer
