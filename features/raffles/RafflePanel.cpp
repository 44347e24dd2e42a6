/*
 * Runs what the screens of both raffles share: the big prize with its model, the common buttons,
 * the rolling news and the requests to the server. Enabling the screen registers it as the
 * raffle's view and asks for the state; each change that follows sets the timers for later
 * requests and redraws. Drawn prizes go to the ring, whose lock in turn disables buttons until its
 * run is over. The big prize's page compares the raffle's shop data with what it showed last, so
 * ordinary redraws leave the model alone.
 */
#include "features/raffles/RafflePanel.h"

#include <cmath>

#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/models/Models.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

// ---- the big prize ----

namespace {

constexpr int64_t wingItemType = 17;

// The picture with an item's rarity. Only things that grow have one, such as pets, mounts and wings.
std::string rarityBadge(int64_t itemId) {
  constexpr int64_t withRarity[] = {3, 4, 15, 16, 17, 18, 30, 31};
  constexpr std::string_view badges[] = {"A", "S", "SS", "SSS"};
  // The detailed type serves as an index into the badges: 0 gives A and 2 gives SS. A grade
  // outside 0 to 3 or another type of item gives an empty name, by which the controls hide the
  // badge.
  const int64_t grade = ScriptCallHost::GetItemDetailedType(itemId);
  if (!contains(withRarity, ScriptCallHost::GetItemType(itemId)) || grade < 0 || grade >= std::ssize(badges))
    return {};
  return str("Atlas72/72_ic_", badges[grade]);
}

}  // namespace

Controls BigPrizePage::controls() {
  auto id = [this] { return raffle_.bigPrize().m_itemId; };
  auto battleValue = [id] {  // of pets, mounts and wings
    const auto prize = Growable::ofItem(id());
    // Pieces and things without growth get 0, and the control for the value shows only above 0.
    return prize.kind.growth && !prize.item.isPiece ? prize.kind.growth->baseValue(id()) : 0;
  };
  return {
      {"", showsWhile([=] { return id() != 0; })},
      {"Name", says([=] { return ScriptCallHost::GetItemName(id()); })},
      {"Badge", showsWhile([=] { return !rarityBadge(id()).empty(); }),
       sprite([=] { return rarityBadge(id()); }), Trait{.draw = [](Node badge) { badge.setNativeSize(); }}},
      {"BattleValue", showsWhile([=] { return battleValue() > 0; }), says(battleValue)},
      {"Items", itemCells([this] { return List<ItemCellData>{raffle_.bigPrize()}; })},
      {"Model", Trait{.draw = [this](Node) { showModel(); }}},
  };
}
void BigPrizePage::enable() {
  // Forgetting the shown raffle makes the next redraw load the model again, which is needed
  // because disable() closes the panel that held it.
  shown_ = {};
  CommonUI::openModelPanel(0, ModelPurpose::CloudPurchase_Main);
  frame_.show(child("Frame"), "Prefabs/VFX/UI/Fx_ui_shouchongbiankuang", 0, 1.055);
}
void BigPrizePage::disable() {
  CommonUI::closeModelPanel(0);
  frame_.end();
}
// While the panel is open nothing happens. Otherwise enable() opens it and clears shown_, without
// which showModel() would take the model for shown and return early during the redraw.
void BigPrizePage::keepModel() {
  if (CommonUI::Common3DModelPanel[0].isOpen()) return;
  enable();
  redraw();
}

void BigPrizePage::showModel() {
  const auto& shop = raffle_.shop();
  // This runs at each redraw, and loading the model each time would also undo the player's
  // turning. Before the server has sent anything, both sides are equally empty, so nothing loads
  // then either.
  if (shop == shown_) return;
  // Set before the search for a model, so that a raffle without one for this career prints its
  // message once and not at each redraw.
  shown_ = shop;
  CommonUI::openModelPanel(0, ModelPurpose::CloudPurchase_Main);  // the last prize may still stand there
  const msg::CloudShopInfo::Model_info* model = nullptr;
  for (const auto& candidate : shop.m_model_info)
    if (isForMe(candidate.m_career)) model = &candidate;
  if (!model) return print("获取本职业大奖模型数据为空，请检查");
  const Node area = child("Area");
  const int64_t item = raffle_.bigPrize().m_itemId;
  // The model's data is copied into the callback, because the raffle's info may be replaced before
  // the model is ready, and the pointer would then lead nowhere.
  auto place = [area, model = *model, poses = raffle_.kind.modelPurpose != 0](Node node, Node platform) {
    node.setPosition({model.m_shift_x, model.m_shift_y, model.m_shift_z});
    node.setRotation({model.m_rotate_x, model.m_rotate_y, model.m_rotate_z});
    turnByDragging(area, node, platform);
    if (poses) node.play("show_1");  // the one on a platform
  };
  // Wings are shown by the id of the item, other prizes by the model id from the server. The zoom
  // is in percent: 85 gives a scale of 0.85.
  const bool isWing = ScriptCallHost::GetItemType(item) == wingItemType;
  const CommonUI::ModelToShow show{
      .what =
          {.kind = isWing ? Pattern::wing : Pattern::model,
           .configId = isWing ? item : model->m_model_id,
           .scale = double(model->m_zoom) / 100},
      .origin = child("Model"),
      .showType = raffle_.kind.modelPurpose,
      .shown = place};
  CommonUI::showPatternModel(0, show);
  Tips::reg(area, raffle_.bigPrize());
}

// ---- both screens ----

Trait RafflePanel::enabledUnlessLocked() {
  // The lock is read when the button is drawn. The ring calls redraw() whenever the lock changes,
  // and that brings the buttons up to date.
  return enabledWhile([this] { return !ring_.isLocked(); });
}
Controls RafflePanel::commonControls() {
  return {
      {"Btn_Quit", enabledUnlessLocked(), quits([this] { quit(); })},
      {"Btn_Help", press([this] { CommonNotice::showHelpText(phrase(texts_.rules)); })},
      {"Title", label(texts_.title)},
      {"Btn_Winners", label(texts_.winners), enabledUnlessLocked(),
       press([this] { raffle_.kind.winners.Open(&raffle_); })},
      {"Btn_Store", label(texts_.store), enabledUnlessLocked(),
       redPoint([this] { return !raffle_.store().empty(); }),
       press([this] { raffle_.kind.store.Open(&raffle_); })},
      {"Skip", label(texts_.skip), onWhile([this] { return raffle_.skips(); }),
       toggles([this](bool on) { raffle_.setSkips(on); })},
      {"Cost", saysInLine([this] { return raffle_.price().text(); })},
      {"Time", Trait{.draw = [this](Node node) { drawTime(node); }}},
      {"Mask", hidden()},  // keeps the player from pressing anything
  };
}

void RafflePanel::awake() {
  for (std::string_view unused : {"ComUI_currencyBar_coin", "ComUI_currencyBar_bangZuan"})
    bar_.child(unused).setActive(false);
  // Features that others bring along may cover the screen for a while. It hears the end also while it is hidden.
  on(str("Cloud_OpenMask", raffle_.kind.marks),
     [this](const Value& covers) { child("Mask").setActive(covers.truth()); });
}
void RafflePanel::enable() {
  // View and listener are in place before the request goes out, so its answer finds them ready.
  keep(raffle_.view.take(*this));
  on(Raffle::changed, [this] { scheduleRequests(); });
  raffle_.kind.request(raffle_);
}
// Asks the server again some seconds after the limit of draws has ended, and after midnight. It runs after
// each news of the raffle, and then sets both timers anew.
void RafflePanel::scheduleRequests() {
  constexpr std::string_view limitEnds = "CloudLimitEnds", dayEnds = "CloudDayEnds";
  auto again = [this] { raffle_.kind.request(raffle_); };
  // Both timers go by name and are cancelled first. Otherwise each piece of news would add another
  // pair, and the requests would pile up.
  cancel(limitEnds);
  cancel(dayEnds);
  constexpr int64_t afterLimit = 2, afterMidnight = 29;
  // With a limit that ends at 1000 and a clock at 940, the request follows in 62 seconds. Once the
  // limit is more than 2 seconds past, no timer is set.
  const double untilLimit = double(raffle_.shop().m_limit_before + afterLimit) - timer::time();
  if (untilLimit > 0) after(untilLimit, again, limitEnds);
  // Ten seconds after midnight, 19 are left for today. From second 29 on, the next day's moment
  // counts: an hour before midnight that is 3600 + 29 seconds. At second 29 itself the result is 0
  // and so goes to the next day, which keeps the request from repeating at once.
  const int64_t today = afterMidnight - timer::timeOfDay();
  after(double(today > 0 ? today : timer::secondsToMidnight() + afterMidnight), again, dayEnds);
  bar_.showItem(raffle_.price().ticket.value_or(Cost()).item);
  redraw();
}

// The news of what others buy roll by, line after line, and then begin anew.
void RafflePanel::rollNews(double dt) {
  constexpr int64_t inView = 4;
  constexpr double secondsEach = 2;
  // How many lines don't fit into view. With 10 lines it is 6: the list rolls for 12 seconds,
  // rests at its end for 2, as rolled_ runs up to 7 while the scroll stops at 1, and then jumps
  // back to the top.
  const int64_t below = raffle_.buys().m_all_buy_list.size() - inView;
  if (below <= 0) return;
  rolled_ = std::fmod(rolled_ + dt / secondsEach, double(below + 1));  // the last ones stay for a moment
  child("News").scrollTo(std::min(rolled_ / double(below), 1.0));
}

void RafflePanel::quit() {
  // Only prizes left in the store call for the question. Leaving is bound to this screen still
  // being there, while taking needs just the raffle and keeps the player here.
  if (raffle_.store().empty()) return Back();
  CommonNotice::confirm(
      {.title = raffle_.text(Raffle::leaveTitle),
       .content = raffle_.text(Raffle::leaveQuestion),
       .buttons = {
           {raffle_.text(Raffle::leaves), whileHere([this](bool) { Back(); }), "Atlas00/H00_btn_da02"},
           {raffle_.text(Raffle::takes), [&raffle = raffle_](bool) { raffle.takeAllPrizes(); },
            "Atlas00/H00_btn_da03"}}});
}

std::string RafflePanel::chanceText() const {
  constexpr double steps = 10000, noise = 1e-6;
  // A chance of 0.12345 gives 1234.5 steps, rounded up to 1235, which is 12.35 percent. The noise
  // is subtracted first so that a product which floating point leaves a trace above 700 stays 700
  // and doesn't become 701.
  return CommonUI::shortAmount(std::ceil(raffle_.chance() * steps - noise) / 100);
}
std::string RafflePanel::periodText(std::string_view key) const {
  const auto& wheel = raffle_.wheel();
  if (!wheel.m_endTime) return {};
  return phrase(key, timer::fullDate(double(wheel.m_startTime)), timer::fullDate(double(wheel.m_endTime)));
}

}  // namespace layer
