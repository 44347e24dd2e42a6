/*
 * Runs a promotion that is fought layer by layer; a Kind supplies the ids, texts and messages that
 * differ. Lists from the server fill the activities, and enter() or buyEntry() checks them before
 * it sends a request. In the map, news of layers, experience and bosses updates the state, and the
 * gate's dialogue leads on for keys until the end message shows the result. Each hear() emits one
 * event so that screens can redraw. Activities can vanish while a question is open, so callbacks
 * keep an id or a copied request and look again.
 */
#include "features/trials/layers/LayeredActivity.h"

#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"
#include "host/MapTriggers.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonEnd.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::phrase;

namespace {

// An end time of 0 means that there is no end. The second of the end itself already counts as
// ended.
bool hasEnded(const msg::ActivityBaseRecord& activity) {
  return activity.m_endTime && double(activity.m_endTime) <= timer::time();
}
std::string coloured(const LayeredActivity::Keys& keys, int64_t number) {
  return (keys.enough() ? Markup::inDarkGreen : Markup::inDarkRed)(number);
}

}  // namespace

// The lambdas hold `this`, so the object must stay where it was built. The other members read
// `kind` while they are built, so it has to be declared before them.
LayeredActivity::LayeredActivity(Kind definition)
    : kind(std::move(definition)),
      notInHub_({.type = kind.type, .isElsewhere = true}),
      entry_(
          {.name = kind.name,
           .area = MainMenuEntry::strip,
           .shows = [this] { return isUnlocked(); },
           .buttons =
               [this] {
                 List<MainMenuEntry::Button> buttons;
                 for (const auto& [id, activity] : state_->activities)
                   if (!hasEnded(activity))
                     buttons.push_back(
                         {.text = activity.m_teamName,
                          .icon = activity.m_pic_list.empty() ? "" : activity.m_pic_list[0],
                          .red = canEnter(activity),
                          .press = [this, id] { openScreen(id); }});
                 return buttons;
               }}) {}

// Numbers have two digits at least: with the prefix "hfsl_desc", 7 gives "hfsl_desc07" and 12
// gives "hfsl_desc12".
std::string LayeredActivity::text(Text number, std::initializer_list<Piece> arguments) const {
  return ScriptCallHost::FormatByName(str(kind.textPrefix, number < 10 ? "0" : "", number), arguments);
}

// The activities

bool LayeredActivity::isUnlocked() const {
  return PromotionCenterManager::gate.isOpen() &&
         Gate{.functionId = kind.functionId, .switchId = kind.switchId}.isOpen();
}
LookupResult<msg::ActivityBaseRecord> LayeredActivity::find(int64_t id) const {
  return lookUp(state_->activities, id);
}

// A list for team type 0 replaces all that was known; any other is merged into it by id.
void LayeredActivity::hear(const msg::GS2U_sendActivityBaseListEx& list) {
  constexpr int64_t all = 0;
  if (list.m_teamType == all) state_->activities.clear();
  for (const auto& activity : list.m_activity_list) {
    // Only activities with at least one play are kept. entriesLeft(), requestFor() and buyEntry()
    // rely on this when they read the first play without a check.
    if (activity.m_type != kind.type || activity.m_ac_play_list.empty()) continue;
    state_->activities.insert_or_assign(activity.m_id, activity);
    state_->name = activity.m_teamName;
  }
  eventHub::emit(changed);
}

void LayeredActivity::openScreen(int64_t id, Callback<> back) {
  if (!isUnlocked()) return say("功能未开启或已关闭");
  if (!find(id)) return floatText(text(notOpen));
  LayeredMainPanel.named(str(kind.name, "Panel")).Open({this, id, std::move(back)});
}
// The way back from the panel is looked up now, before `leave` closes it, and goes along when the
// panel opens again.
WayBack LayeredActivity::way(int64_t id) {
  const std::string panel = str(kind.name, "Panel");
  return {
      [panel] { ScriptCallHost::TryCloseUIScene(panel); },
      [this, id, back = wayBackFrom(panel)] { openScreen(id, back); }};
}

// Gives the state, the seconds since the interval began and the seconds until the next change. For
// an interval from 36000 to 39600, 30000 is waiting with 6000 left, 36600 is open with 600 gone
// and 3000 left, and 39600 is still open with 0 left.
LayeredActivity::Hours LayeredActivity::hours(const msg::ActivityBaseRecord& activity) const {
  if (hasEnded(activity)) return {Hours::over};
  if (const auto left = activity.m_startTime - static_cast<int64_t>(timer::time()); left > 0)
    return {Hours::waiting, 0, left};
  const int64_t now = timer::timeOfDay();
  // The first interval that starts later ends the search, so they have to be in ascending order.
  for (const auto& [start, end] : activity.m_interval_list) {
    if (now < start) return {Hours::waiting, 0, start - now};
    if (now <= end) return {Hours::open, now - start, end - now};
  }
  // After the last interval the day is over. Without any intervals the activity counts as waiting.
  return {activity.m_interval_list.empty() ? Hours::waiting : Hours::over};
}

bool LayeredActivity::canEnter(const msg::ActivityBaseRecord& activity) const {
  return hours(activity).state == Hours::open && entriesLeft(activity) > 0;
}
int64_t LayeredActivity::entriesLeft(const msg::ActivityBaseRecord& activity) const {
  const int64_t last = kind.enteredAt();
  // Used entries are subtracted only if a time of entry is known and isn't in the future. With 3
  // free and 2 used that leaves 1; with no such time it leaves 3.
  const bool counts = last && last <= timer::time();
  return activity.m_ac_play_list[0].m_free_num - (counts ? kind.entries() : 0);
}

namespace {
msg::LayeredAsk requestFor(const msg::ActivityBaseRecord& activity) {
  return {activity.m_id, activity.m_ac_play_list[0].m_q_id};
}
}  // namespace

void LayeredActivity::askDrops(const msg::ActivityBaseRecord& activity) const {
  kind.askDrops(requestFor(activity));
}
void LayeredActivity::hear(const msg::LayeredDrops& reply) {
  state_->drops = reply.m_records;
  eventHub::emit(changed);
}
void LayeredActivity::openDrops() { LayeredDropPanel.named(str(kind.name, "DropPanel")).Open(this); }

// The way in

void LayeredActivity::enter(int64_t id) {
  auto activity = find(id);
  if (!activity) return floatText(text(notOpen));  // it has ended meanwhile
  const auto [state, gone, left] = hours(*activity);
  if (state == Hours::over) return floatText(text(isOver));
  if (state == Hours::waiting) return say("{0}！", phrase("AutoExport1440"));
  if (entriesLeft(*activity) < 1) {
    floatText(text(noneFree));
    return buyEntry(id);
  }
  // Runs at once or after a question, so it holds a copy of the request and checks the map only
  // when it runs.
  auto go = [this, ask = requestFor(*activity)] {
    if (DungeonManager::map().ai == kind.mapAi) return say("AutoExport2277");
    if (!DungeonManager::canEnterMapOrSays(kind.mapAi)) return;
    kind.enter(ask);
    // What is noted here later tells enteredActivity() which activity the fight belongs to. The
    // marks of the last visit are cleared with it, so that the keys can be announced anew.
    state_->entered = ask;
    state_->atGate = state_->wasReady = false;
  };
  auto isOpen = [this, id] {
    const auto now = find(id);
    return now && hours(*now).state == Hours::open;
  };
  constexpr int64_t late = 300;  // seconds; from then on the player is asked whether it's still worth it
  // 299 seconds after the start the player goes in at once; from 300 on there is a question first.
  // At 725 seconds it says that 12 minutes are gone.
  if (gone < late) return go();
  CommonNotice::confirm(
      {.title = phrase("AutoExport941"),
       .content = phrase("AutoExport2258", gone / 60, math::howMany(left, 60)),
       .buttons = noOrYes("CANCEL", "SURE", unlessChanged(isOpen, go))});
}

void LayeredActivity::buyEntry(int64_t id) {
  auto activity = find(id);
  if (!activity) return floatText(text(notOpen));  // it has ended meanwhile
  if (entriesLeft(*activity) > 0) return floatText(text(stillFree));
  const auto& price = activity->m_ac_play_list[0].m_buy_cost;
  if (price.empty()) return;  // this activity sells no entries
  const Cost cost{price[0].m_p1, price[0].m_p2};
  constexpr int64_t lastCurrency = 100;  // elsewhere 99
  // An id up to 100 is a currency, so 100 is paid as money and 101 is an item.
  const bool isItem = price[0].m_p1 > lastCurrency, isThere = cost.enough();
  // The price is what the player agrees to. Once the activity is gone or over it becomes an empty
  // list, which differs from what was offered.
  auto offer = [this, id] {  // no entry is of use once the activity has ended
    const auto now = find(id);
    const bool isSold = now && hours(*now).state != Hours::over;
    return isSold ? now->m_ac_play_list[0].m_buy_cost : decltype(msg::ActivityPlay::m_buy_cost)();
  };
  // Guarded on its own as well, since paying or getting the items can take the player through
  // further screens first.
  const Callback<> buy = unlessChanged(offer, [this, ask = requestFor(*activity)] { kind.buy(ask); });
  // Only missing items go this way. Missing money still leads to the question, with the price in
  // red, and pay() deals with it.
  if (isItem && !isThere) return buyWithoutItems(*activity, cost, buy);

  const auto colour = isThere ? Markup::inDarkGreen : Markup::inDarkRed;
  auto sure = [isItem, cost, buy, way = way(id)] {
    if (isItem) buy();
    else pay(cost, {}, buy, way);
  };
  CommonNotice::confirm(
      {.title = phrase("AutoExport941"),
       .content = text(asksToBuy, {colour(cost.count), ItemDisplay::itemName(cost.item)}),
       .items = cost.item,
       .itemCount = str(colour(cost.held()), "/", cost.count),
       .buttons = noOrYes("CANCEL", "SURE", unlessChanged(offer, sure))});
}
// Called only when items are missing, so `missing` is above 0. The second price, if there is one,
// is what the whole count costs in a currency; without it the player is shown where to get the
// item.
void LayeredActivity::buyWithoutItems(
    const msg::ActivityBaseRecord& activity, const Cost& cost, const Callback<>& buy) {
  const auto& price = activity.m_ac_play_list[0].m_buy_cost;
  const WayBack way = this->way(activity.m_id);
  if (price.size() < 2) return ItemWayManager::show(cost.item, way);
  const int64_t currency = price[1].m_p1, forAll = price[1].m_p2, missing = cost.count - cost.held();
  // Set once the player has asked for no more questions. If 5 items cost 100 and 3 are held, the 2
  // missing ones cost 100 * 2 / 5 = 40.
  if (state_->buysAtOnce)
    return pay(Cost{currency, math::howMany(math::product(forAll, missing), cost.count)}, {}, buy, way);
  CommonNotice::BuyAndUsePanel.Open(
      {.itemId = cost.item,
       .count = missing,
       .currencyType = currency,
       .unitPrice = math::howMany(forAll, cost.count),
       .callback =
           [this, buy](bool asksNoMore) {
             if (asksNoMore) state_->buysAtOnce = true;
             buy();
           },
       .leave = way.leave,
       .back = way.back});
}
void LayeredActivity::hear(const msg::LayeredBought& reply) {
  if (refused(reply.m_err_code)) return;
  say("Fuben_BaseDesc10");
  eventHub::emit(changed);
}

// In the map

LookupResult<msg::ActivityBaseRecord> LayeredActivity::enteredActivity() const {
  // A noted id is final: if that activity is gone, the result is empty. Only without a noted id
  // does the first activity that is open now stand in. The result points into the known
  // activities, so it must not be kept across a new list.
  if (state_->entered.m_ac_id) return find(state_->entered.m_ac_id);
  for (const auto& [id, activity] : state_->activities)
    if (hours(activity).state == Hours::open) return &activity;
  return {};
}

void LayeredActivity::openBesideFight() {
  if (!enteredActivity() && !kind.noActivityText.empty()) say(kind.noActivityText, state_->entered.m_ac_id);
  LayeredProgressPanel.named(str(kind.name, "BattlePanel")).Open(this);
  LayeredGatePanel.named(str(kind.name, "BattleUIPanel")).Open(this);
}

void LayeredActivity::hear(const msg::LayerInfo& layer) {
  // Bosses are known by their index, so those of the last layer would mix with the new ones.
  state_->bosses.clear();
  state_->layer = layer;
  eventHub::emit(changed);
}
void LayeredActivity::hear(const msg::LayerExp& update) {
  // Experience that comes before any layer is dropped, as there is nothing to add it to.
  if (state_->layer) state_->layer->m_total_exp = update.m_total_exp;
  eventHub::emit(changed);
}
void LayeredActivity::hear(const msg::LayerBosses& update) {
  // An update may name only some bosses; the others stay as they were.
  for (const auto& boss : update.m_boss_list) state_->bosses.insert_or_assign(boss.m_index, boss);
  eventHub::emit(changed);
}

LayeredActivity::Keys LayeredActivity::keys() const {
  // Empty before the first layer is known and on a layer that asks for nothing to go on. Only the
  // first cost is looked at.
  if (!layer() || layer()->m_to_next_cost.empty()) return {};
  const auto& [item, needed] = layer()->m_to_next_cost[0];
  return {item, needed, ItemBags::countOf(item)};
}
bool LayeredActivity::noteEnoughKeys() {
  // True just once, when the keys are first enough. The order matters: the mark is set only after
  // the other checks pass, and enter() clears it.
  return layer() && keys().enough() && !std::exchange(state_->wasReady, true);
}

void LayeredActivity::goToNextLayer() {
  constexpr int64_t gate = 9998;  // the trigger on the map that marks the gate
  if (!layer()) return;
  // At the gate the dialogue opens at once. Elsewhere the player is teleported if this kind has a
  // teleport and the VIP level reaches the layer's m_vip_lv, and otherwise walks to the gate.
  if (state_->atGate) openGateDialogue();
  else if (kind.teleport && PlayerInfo::me().vip >= layer()->m_vip_lv) kind.teleport();
  else GameSceneManager::LocalPlayerMoveToTrigger(gate);
}

void LayeredActivity::openGateDialogue() {
  const auto dialogue = LayeredDialoguePanel.named(kind.dialogue);
  if (!layer() || dialogue.isOpen()) return;
  LocalPlayer::Stop();
  auto go = [this] {
    // The answer may come much later than the question, so the layer and the keys are checked
    // again.
    if (!layer()) return;
    if (!keys().enough()) return floatText(text(lacksKeys));
    const auto activity = enteredActivity();
    const msg::U2GS_AcPlayEnterNextLayer next{
        {activity ? requestFor(*activity) : state_->entered}, layer()->m_now_layer};
    // Runs if no news of a layer follows the request. If 3 was sent and the layer is still 3, the
    // player counts as standing at the gate again; if it is 4 by now, they don't.
    auto stays = [this, here = next.m_now_layer] {
      state_->atGate = layer() && layer()->m_now_layer == here;
    };
    if (send(next, {.reply = kind.nextLayer, .quietly = true}, {.otherwise = stays})) state_->atGate = false;
  };
  // The layer and its price together are the offer, so a yes given for one layer isn't used for
  // the next.
  auto offer = [this] { return std::pair(layer() ? layer()->m_now_layer : 0, keys().needed); };
  dialogue.Open(
      {.npc = kind.npc,
       .text = text(gateAsks),
       .keysHeld = text(gateCounts, {keys().held}),
       .keysNeeded = text(gateCosts, {layer()->m_now_layer + 1, coloured(keys(), keys().needed)}),
       .yes = text(goesOn),
       .go = unlessChanged(offer, go)});
}

void LayeredActivity::hear(const msg::LayeredEnd& end) {
  if (!DungeonEnd::concerns(kind.mapAi)) return;
  LayeredDialoguePanel.named(kind.dialogue).Close();  // there is no next layer any more
  Gains won = gains(end);
  // The key's item comes from the layer that is still known. It is 0 if there is none, and then
  // all gains are shown.
  if (const int64_t key = keys().item)  // keys are of no use outside, so they aren't shown
    erase_if(won, [=](const ItemCellData& gain) { return gain.m_itemId == key; });
  LayeredResultPanel.named(str(kind.name, "EndResultPanel")).Open({std::move(won)});
  state_->atGate = false;
  // The result is shown even so, but in the city the player must not be stopped, as the fight is
  // already behind them.
  if (DungeonManager::isMainCity()) return;  // the result has come late
  LocalPlayer::Stop();
  LocalPlayer::SetAIControl(false);
  GameSceneManager::ReleaseLocalState();
}

}  // namespace layer
