/*
 * Draws a shop's big prize and holds what the shop's screens have in common. BigPrizePage shows
 * texts and a 3D model, which it builds again only when the shop's data differ from those last
 * drawn. CloudPanel takes the shop's view when enabled, asks the server, and lets follow() redraw
 * it and set new timers at each Cloud::changed. Both read everything from the shared cloud_, so a
 * redraw is enough to bring them up to date.
 */
#include "features/cloud/CloudPanel.h"

#include <cmath>

#include "core/helper.h"
#include "core/print.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/player/forMe.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

// ---- the big prize ----

namespace {

constexpr int64_t wing = 17;

// Things that grow have a rarity.
std::string rarity(int64_t itemId) {
  constexpr int64_t withRarity[] = {3, 4, 15, 16, 17, 18, 30, 31};
  constexpr std::string_view badges[] = {"A", "S", "SS", "SSS"};
  const int64_t grade = ScriptCallHost::GetItemDetailedType(itemId);
  // The grade is an index into badges, so it must be checked before use: 0 gives A, 3 gives SSS.
  // Other grades and types give an empty text, which hides the badge.
  if (!contains(withRarity, ScriptCallHost::GetItemType(itemId)) || grade < 0 || grade >= std::ssize(badges))
    return {};
  return str("Atlas72/72_ic_", badges[grade]);
}

}  // namespace

Controls BigPrizePage::controls() {
  auto id = [this] { return cloud_.bigPrize().m_itemId; };
  auto battleValue = [id] {  // of pets, mounts and wings
    const auto prize = GrownKind::ofItem(id());
    // A mere piece, or an item that doesn't grow, counts as 0, which hides the control.
    return prize.kind.growth && !prize.item.isPiece ? prize.kind.growth->baseValue(id()) : 0;
  };
  return {
      {"", showsWhile([=] { return id() != 0; })},
      {"Name", says([=] { return ScriptCallHost::GetItemName(id()); })},
      {"Badge", showsWhile([=] { return !rarity(id()).empty(); }), sprite([=] { return rarity(id()); })},
      {"BattleValue", showsWhile([=] { return battleValue() > 0; }), says(battleValue)},
      {"Items", itemCells([this] { return List<ItemCellData>{cloud_.bigPrize()}; })},
      {"Model", Trait{.draw = [this](Node) { showModel(); }}},
  };
}
void BigPrizePage::enable() {
  // Forgets the shop drawn before. Otherwise showModel() would find nothing changed and leave the
  // newly opened model panel without its model.
  shown_ = {};
  CommonUI::openModelPanel(0, Common3DShowType::CloudPurchase_Main);
  frame_.play("Prefabs/VFX/UI/Fx_ui_shouchongbiankuang", child("Frame"));
}
void BigPrizePage::disable() {
  CommonUI::closeModelPanel(0);
  frame_.end();
}
void BigPrizePage::keepModel() {
  // Model panel 0 is shared and may be found closed while this page still shows. enable() then
  // opens it and clears shown_, so that the redraw really builds the model.
  if (CommonUI::Common3DModelPanel[0].isOpen()) return;
  enable();
  redraw();
}

void BigPrizePage::showModel() {
  const auto& shop = cloud_.shop();
  if (shop == shown_) return;
  // Noted before the model is looked for, so a shop without a model for this player prints its
  // message once and not at every redraw.
  shown_ = shop;
  const msg::CloudShopInfo::Model_info* model = nullptr;
  for (const auto& one : shop.m_model_info)
    if (isForMe(one.m_career)) model = &one;
  if (!model) return print("获取本职业大奖模型数据为空，请检查");
  const Node area = child("Area");
  const int64_t item = cloud_.bigPrize().m_itemId;
  // The model's data are copied into the lambda, so it doesn't matter whether the shop's list has
  // changed by the time it is called.
  auto place = [area, model = *model](Node node, Node platform) {
    node.setPosition({model.m_shift_x, model.m_shift_y, model.m_shift_z});
    node.setRotation({model.m_rotate_x, model.m_rotate_y, model.m_rotate_z});
    turnByDragging(area, node, platform);
  };
  // The zoom is a percentage: 150 gives a scale of 1.5.
  const CommonUI::ModelShow show{
      .what = {.configId = model->m_model_id, .scale = double(model->m_zoom) / 100},
      .origin = child("Model"),
      .showType = cloud_.kind.platform,
      .shown = place};
  if (ScriptCallHost::GetItemType(item) == wing) CommonUI::showItemModel(item, 0, show);
  else CommonUI::showPatternModel(0, show);
  Tips::reg(area, cloud_.bigPrize());
}

// ---- both screens ----

Trait CloudPanel::locked() {
  return pressableWhile([this] { return !ring_.isLocked(); });
}
Controls CloudPanel::common() {
  return {
      {"Btn_Quit", locked(), quits([this] { quit(); })},
      {"Btn_Help", press([this] { CommonNotice::showHelpText(phrase(texts_.rules)); })},
      {"Title", label(texts_.title)},
      {"Btn_Winners", label(texts_.winners), locked(), press([this] { cloud_.kind.winners.Open(&cloud_); })},
      {"Btn_Store", label(texts_.store), locked(), redPoint([this] { return !cloud_.store().empty(); }),
       press([this] { cloud_.kind.store.Open(&cloud_); })},
      {"Skip", label(texts_.skip), onWhile([this] { return cloud_.skips(); }),
       toggles([this](bool on) { cloud_.skip(on); })},
      {"Cost", saysInLine([this] { return cloud_.price().text(); })},
      {"Time", Trait{.draw = [this](Node node) { drawTime(node); }}},
  };
}

void CloudPanel::awake() {
  for (std::string_view unused : {"ComUI_currencyBar_coin", "ComUI_currencyBar_bangZuan"})
    bar_.child(unused).setActive(false);
}
void CloudPanel::enable() {
  keep(cloud_.view.take(*this));
  // The listener is set before the request goes out, so that the answer can't be missed.
  on(Cloud::changed, [this] { follow(); });
  cloud_.kind.request(cloud_);
}
// The server is asked again a little after the limit of draws has ended, and after midnight. News come all the time,
// also in between.
void CloudPanel::follow() {
  constexpr std::string_view limitEnds = "CloudLimitEnds", dayEnds = "CloudDayEnds";
  auto again = [this] { cloud_.kind.request(cloud_); };
  // Both timers are cancelled by name before they are set again, or each piece of news would add
  // another pair of requests.
  cancel(limitEnds);
  cancel(dayEnds);
  constexpr int64_t afterLimit = 2, afterMidnight = 29;
  // With a limit that ends 10 seconds from now the request goes out in 12. For a limit already
  // past, the value isn't positive and no timer is set.
  const double untilLimit = double(cloud_.shop().m_limit_before + afterLimit) - timer::time();
  if (untilLimit > 0) after(untilLimit, again, limitEnds);
  // Ten seconds after midnight this is 19, so the request is still due today. From second 29 on it
  // is 0 or less, and the next midnight counts: an hour before it, the wait is 3629 seconds.
  const int64_t today = afterMidnight - timer::timeOfDay();
  after(double(today > 0 ? today : timer::secondsToMidnight() + afterMidnight), again, dayEnds);
  bar_.showItem(cloud_.price().ticket.value_or(Cost()).item);
  redraw();
}

void CloudPanel::quit() {
  if (cloud_.store().empty()) return Back();
  // Leaving is tied to this screen by whileHere. Taking the prizes captures only the shop, needs
  // nothing of the screen and doesn't close it.
  CommonNotice::confirm(
      {.m_title = cloud_.text(Cloud::leaveTitle),
       .m_content = cloud_.text(Cloud::leaveQuestion),
       .m_btns = {
           {cloud_.text(Cloud::leaves), whileHere([this](bool) { Back(); }), "Atlas00/H00_btn_da02"},
           {cloud_.text(Cloud::takes), [&cloud = cloud_](bool) { cloud.takeAllPrizes(); },
            "Atlas00/H00_btn_da03"}}});
}

std::string CloudPanel::chanceText() const {
  constexpr double steps = 10000, noise = 1e-6;
  // Gives a percentage rounded up to two decimals: 0.12341 becomes 1234.1, then 1235, then 12.35.
  // Taking off the noise first keeps a product such as 1200.0000000002 from being rounded up to
  // 1201.
  return CommonUI::shortAmount(std::ceil(cloud_.chance() * steps - noise) / 100);
}
std::string CloudPanel::periodText(std::string_view key) const {
  const auto& wheel = cloud_.wheel();
  if (!wheel.m_endTime) return {};
  return phrase(key, timer::fullDate(double(wheel.m_startTime)), timer::fullDate(double(wheel.m_endTime)));
}

}  // namespace layer
