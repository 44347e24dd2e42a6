/*
 * Builds the screen on which a piece of equipment is worn and improved, and the one that sums up
 * the masters of all worn pieces. The entry functions choose a piece by id, place or level and
 * store it in `shown`; show() then makes the title, sections and buttons anew from that and the
 * current data. A press on a step goes to `raise`, which works the steps out again and either
 * sends the request or tells what stands in the way, and then has the screen shown again by a
 * timer. News of pieces, figures or items leads through UpdateCurPage to the same show().
 */
#include "shared/equipment/EquipLevelUp.h"

#include "config/UISceneChainDef.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/helper.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/timer.h"
#include "host/Equipment.h"
#include "host/Texts.h"
#include "schema/EquipMessage.h"
#include "schema/Host.h"
#include "schema/PropertiesCalculator.h"
#include "schema/RedPoint.h"
#include "schema/teams_base.h"
#include "screens/detours.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/bag/PlayerMainPanel.h"
#include "shared/cells/CW.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/equipment/EquipBagBaseScript/EquipBagBaseScript.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/Sections.h"

using ScriptCallHost::phrase;

namespace EquipLevelUp {
namespace {

constexpr int64_t places = 8, tabOfEquipment = 3;
// With this page show() puts refining ahead of strengthening; other values leave the usual order.
constexpr int64_t refiningPage = 3;

const Screen<Sections> EquipUpgradePanel{
    .path = Sections::screen, .name = "EquipUpgradePanel", .chain = UISceneChainDef::EquipLevelUp};
const Screen<Sections> EquipMasterPanel{
    .path = Sections::screen, .name = "EquipMasterPanel", .chain = UISceneChainDef::EquipLevelUp + 3};

// Kept between drawings, so that news can redraw the same piece. An id of 0 means that none is
// chosen, and the screen then offers the worn ones.
struct Shown {  // by the upgrade screen
  int64_t id = 0, page = 0;
  Callback<> back = {};
};
AccountState<Shown> shown;

// What a piece has from one kind of work, and what the next step adds.
Section section(
    std::string_view titleKey, int64_t level, const std::optional<EquipProps>& props,
    const std::optional<EquipProps>& next = {}) {
  // Without `props` the section consists of its title and level. With them each attribute gets a
  // line, and the gain stands in brackets if `next` is given.
  Section section{.title = phrase(titleKey), .note = str(level)};
  if (!props) return section;
  for (auto [nameKey, value] :
       {std::pair("EquipUpgradePanel_Hp", &EquipProps::Hp),
        {"EquipUpgradePanel_Attack", &EquipProps::Attack},
        {"EquipUpgradePanel_Defence", &EquipProps::Defence}}) {
    // Both numbers are rounded down separately: 10.6 with a gain of 0.6 reads "+10 (+0)", though
    // the next level will read "+11".
    std::string text = str("+", math::floor((*props).*value));
    if (next) text += str(" (+", math::floor((*next).*value), ")");
    section.lines.push_back({.text = phrase(nameKey), .value = text});
  }
  return section;
}
// The refining section has one more line than the others if the piece has a special value now or
// gets one with the next step. Where the next step adds nothing to it, the present value stands
// alone.
Section refined(const EquipmentRecord& piece) {
  Section refined = section(
      "EquipUpgradePanel_Refining", piece.m_quality, PropertiesCalculator::EquipReProps(piece),
      PropertiesCalculator::EquipRePropsAdd(piece));
  auto step = PropertiesCalculator::EREV(piece.m_cfgID, piece.m_quality);
  if (step && (step->now.value > 0 || step->next > 0))
    refined.lines.push_back(
        {step->now.name, step->next > 0 ? str(step->now.text, " (+", step->gain, ")") : step->now.text});
  return refined;
}

// An attribute without a limit above 0 is left out. If that goes for all three, the section has no
// lines, and show() drops it.
Section potentialOf(const EquipmentRecord& piece) {
  Section potential{.title = phrase("EquipUpgradePanel_Potential")};
  const auto most = PropertiesCalculator::SoMaxAll(piece);
  for (auto [nameKey, attribute, value] :
       {std::tuple("EquipUpgradePanel_Hp", GrowthAttribute::Hp, piece.m_hp),
        {"EquipUpgradePanel_Attack", GrowthAttribute::Attack, piece.m_attack},
        {"EquipUpgradePanel_Defence", GrowthAttribute::Defence, piece.m_defence}})
    if (const auto found = lookUp(most, attribute); found && *found > 0)
      potential.lines.push_back({.text = phrase(nameKey), .value = str(value, "/", math::floor(*found))});
  return potential;
}

// The whole piece, as the server tells it. Until it has, the host's figures stand there.
Section whole(const EquipmentRecord& piece) {
  EquipProps all;
  // Asks by the id of this very piece, while the calculation below goes by `m_cfgID`, its row in
  // the tables, and by its levels.
  if (auto told = PropertiesManager::GetEquipShowProps(piece.m_equipmentID)) {
    all = {double(told->Hp), double(told->Attack), double(told->Defence)};
  } else {
    auto values = PropertiesCalculator::GetEquipBaseValues(
        piece.m_cfgID, piece.m_level, piece.m_break, piece.m_quality, piece.m_star,
        {double(piece.m_hp), double(piece.m_attack), double(piece.m_defence)});
    // Entries 2, 14 and 15 of the host's list are taken as health, attack and defence.
    all = {values[2], values[14], values[15]};
  }
  // The 0 merely fills the parameter. A whole piece has no level of its own to show, so the note
  // is cleared again.
  Section whole = section("EquipUpgradePanel_Whole", 0, all);
  whole.note.clear();
  return whole;
}

// What the player can do to a piece that they wear. The server chooses which spare pieces go for its strength.
struct Step {
  // Also identifies the step: `raise` finds it again by this key, so two steps of a piece must not
  // share one. It is a view that buttons keep, so it has to point to text that lasts, such as a
  // literal.
  std::string_view nameKey;
  // Decides both on the button's red point and on whether a press sends the request.
  bool can = false;
  List<Cost> costs = {};
  // Takes the id of the piece, not that of its row in the tables.
  void (*ask)(int64_t id) = nullptr;
  bool eatsPieces = false;
  std::string why = {};  // not, although there is enough of all that it costs
};

// Potential, a star and a grade are answered by the piece's news.
bool isRaised(const msg::GS2U_EquipmentUpdate& news) {
  // Such news can have other causes, so it counts as the answer only while one of the three
  // requests is under way for the same piece.
  const int64_t id = news.m_equipment.m_equipmentID;
  return isUnderWay(msg::U2GS_EquipBaptize{id}) || isUnderWay(msg::U2GS_EquipAddStar{id}) ||
         isUnderWay(msg::U2GS_EquipAddChara{id});
}
// Sends a request that is over once isRaised recognises its news; `ask` below sends without such a
// condition. The other `raise`, which takes the key of a step, is what a button calls.
template <class Request>
void raise(int64_t id) {
  send(Request{id}, when<isRaised>());
}
template <class Request>
void ask(int64_t id) {
  send(Request{id});
}

// Lists the steps in the order in which the screen shows them. A step for which the tables have no
// row at the piece's present state is left out, so a piece that is finished in some respect has no
// button for it.
List<Step> stepsOf(const EquipmentRecord& piece) {
  using CurrencyItem::coins;
  // The row in the tables. The requests need `m_equipmentID` instead, which the caller passes to
  // `ask`.
  const int64_t id = piece.m_cfgID;
  List<Step> steps;
  if (auto next = EquipBreakData.Get(key(id, piece.m_break))) {
    // At the limit of the present stage the step turns from strengthening into breaking: with
    // `MaxLv` 20 a piece of level 19 is strengthened and one of level 20 breaks.
    const bool breaks = piece.m_level >= next->MaxLv;
    const auto ofPlayer = teams_baseData.Get(PlayerInfo::getLevel());
    const bool isHighest = ofPlayer && piece.m_level >= ofPlayer->EquipLv;
    // The coins for one level: 200 in the row of the piece's level and a factor of 3 for the item
    // make 600.
    const int64_t price = math::product(
        teams_baseData.Get(piece.m_level).orEmpty().EquipCons, ItemData.Get(id).orEmpty().UseParam2);
    // Breaking and strengthening go out as the same request; they differ here in name and price,
    // and in that strengthening alone uses up spare pieces.
    steps.push_back(
        {.nameKey = breaks ? "EquipUpgradePanel_Break" : "EquipUpgradePanel_Strengthen",
         .can = RedPoint::IsEquipSt(piece).can,
         .costs = breaks ? List<Cost>{{next->NeedItem, next->ItemNum}, {coins, next->NeedMoney}}
                         : List<Cost>{{coins, price}},
         .ask = ask<msg::U2GS_EquipAddLevel>,
         .eatsPieces = !breaks,
         .why = phrase(isHighest ? "EquipUpgradePanel_YourLevel" : "EquipUpgradePanel_NoFodder")});
  }
  if (auto costs = RedPoint::potentialCosts(piece); !costs.empty())
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_RaisePotential",
         .can = RedPoint::IsEquipSo(piece),
         .costs = costs,
         .ask = raise<msg::U2GS_EquipBaptize>});
  // The row of the present quality holds the price, and the row after it shows that there is a
  // higher quality. If 5 is the last row, a piece of quality 5 finds no row 6 and gets no step.
  if (auto next = EquipAmbitData.Get(key(id, piece.m_quality));
      next && EquipAmbitData.Get(key(id, piece.m_quality + 1)))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_Refine",
         .can = RedPoint::IsEquipRe(piece),
         .costs =
             {{next->NeedItem1, next->ItemNum1}, {next->NeedItem2, next->ItemNum2}, {coins, next->NeedMoney}},
         .ask = ask<msg::U2GS_TreaAddQuality>});
  // The reason names the level that is missing: with `NeedLv` 40 a piece of level 35 reads of 40.
  // From level 40 on it is empty, and `raise` falls back to a general text.
  if (auto next = EquipStarData.Get(key(id, piece.m_star));
      next && piece.m_star < ScriptCallHost::GetEquipStarMaxStar(id))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_AddStar",
         .can = RedPoint::IsEquipStar(piece),
         .costs = allCosts(next->NeedItem),
         .ask = raise<msg::U2GS_EquipAddStar>,
         .why = piece.m_level < next->NeedLv ? phrase("EquipUpgradePanel_LevelFirst", next->NeedLv) : ""});
  // Grades build on stars as stars build on levels, so here the missing stars are the reason.
  if (auto next = EquipCharaData.Get(key(id, piece.m_chara));
      next && piece.m_chara < ScriptCallHost::GetEquipCharaMaxLevel(id))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_AddGrade",
         .can = RedPoint::IsEquipChara(piece),
         .costs = allCosts(next->NeedItem),
         .ask = raise<msg::U2GS_EquipAddChara>,
         .why = piece.m_star < next->NeedStar ? phrase("EquipUpgradePanel_StarsFirst", next->NeedStar) : ""});
  // Places in the table that name no item or no amount aren't costs. They have to go before the
  // prices are shown and `afford` gets the list.
  for (Step& step : steps)
    erase_if(step.costs, [](const Cost& cost) { return !cost.item || cost.count <= 0; });
  return steps;
}
// An amount is green where the player has enough of the item and red where they don't, so the
// lacking one stands out before the press.
Section priceOf(const Step& step) {
  Section price{.title = phrase(step.nameKey)};
  for (const Cost& cost : step.costs)
    price.lines.push_back(
        {GetIconSprite::GetItemName(cost.item),
         cost.enough() ? CW::WGreen(cost.count) : CW::WRed(cost.count)});
  if (step.eatsPieces) price.lines.push_back({phrase("EquipUpgradePanel_Fodder", RedPoint::fodderQuality())});
  return price;
}

List<EquipmentRecord> wornByPlace() {
  List<EquipmentRecord> worn;
  for (const auto& [position, piece] : EquipBagBaseScript::GetEquipListBybattleIndex()) worn.push_back(piece);
  return worn;
}

void show();
void thenShow(const Callback<>& act) {  // the press closes the screen afterwards
  act();
  // Opened at once, the screen would be closed again by the end of the press. The timer lets the
  // press finish first.
  timer::Delay(0, show);
}
// Looks the piece and its steps up afresh, because either may have changed since the button was
// drawn. If the step is gone, the screen is simply shown again in its new state.
void raise(std::string_view nameKey, int64_t id) {
  const auto piece = EquipBagBaseScript::GetEquipDataByEquipID(id);
  const auto steps = piece ? stepsOf(*piece) : List<Step>();
  const auto found = lookUp(steps, nameKey, &Step::nameKey);
  if (!found) return thenShow({});
  const Step& step = *found;
  // Holds copies of the id, page and way back, since `shown` may hold another piece by the time
  // that the player returns.
  const WayBack way = leavingAll(
      {[] {}, [id, page = shown->page, back = shown->back] { ShowEquipLevelUpPanel(id, back, page); }});
  thenShow([&] {
    // Three outcomes: the step is possible and is sent; something is lacking, and `afford` deals
    // with it, knowing the way back; or there is enough of everything, and the step's own reason
    // is shown, or a general one.
    if (step.can) step.ask(id);
    else if (afford(step.costs, "", way))
      CommonNotice::UpFloatText(step.why.empty() ? phrase("EquipUpgradePanel_NotYet") : step.why);
  });
}
TipsButton wearing(const EquipmentRecord& piece) {
  const int64_t id = piece.m_equipmentID, position = EquipBagBaseScript::positionOf(piece);
  // Sends what shall be in that position afterwards: the id of a piece, or 0 to take off the
  // present one.
  auto change = [position](int64_t to, const After& after = {}) {
    send(msg::U2GS_ChangePlayerEquip{position, to}, after);
  };
  if (EquipBagBaseScript::IsOnEquip(id))
    return {phrase("EquipPanel_TakeOff"), [change] { thenShow([&] { change(0); }); }};
  return {phrase("EquipPanel_Wear"), [change, position, id] {
            thenShow([&] {
              // Read at the press and not when the button is drawn, so that a change in between is
              // taken into account.
              const auto worn = EquipBagBaseScript::GetEquipListBybattleIndex();
              const auto old = lookUp(worn, position);
              if (!old) return change(id);
              // It goes only by being taken off, and is put on again where the other one is refused.
              auto putBack = [change, oldId = old->m_equipmentID] { change(oldId); };
              // With 7 worn and 9 to be put on, this sends 0, then 9 once that is granted, and 7
              // again if 9 is refused. The second request must wait for the first, because the
              // place has to be free.
              change(0, {.then = [=] { change(id, {.otherwise = putBack}); }});
            });
          }};
}

// Makes the whole screen anew at each call. With a piece it shows figures and steps; without one,
// be it that none is chosen or that it no longer exists, it offers the worn pieces to choose from.
void show() {
  auto piece = EquipBagBaseScript::GetEquipDataByEquipID(shown->id);
  Sections told{
      .title = piece ? CW::WName(*piece) : phrase("EquipUpgradePanel_Title"),
      .none = phrase("EquipUpgradePanel_None"),
      .closed = shown->back};
  const auto worn = wornByPlace();
  if (!piece)
    for (const auto& one : worn)
      told.buttons.push_back({CW::WName(one), [id = one.m_equipmentID] {
                                // Stored first, so that the show() started by the timer finds the
                                // new choice.
                                shown->id = id;
                                timer::Delay(0, show);
                              }});
  // The masters need a piece in all 8 places, so the button appears no sooner. Leaving their
  // screen leads back here.
  if (worn.size() >= places)
    told.buttons.push_back({phrase("EquipMasterPanel_Title"), [] { ShowMaster(show); }});
  if (piece) {
    // The button for wearing comes first and is there for a piece in the bag too, unlike the steps
    // below.
    told.buttons.push_back(wearing(*piece));
    told.sections = {
        section(
            "EquipUpgradePanel_Strengthening", piece->m_level, PropertiesCalculator::EquipStProps(*piece),
            PropertiesCalculator::EquipStPropsAdd(*piece, 1)),
        refined(*piece),
        section(
            "EquipUpgradePanel_Stars", piece->m_star,
            PropertiesCalculatorHost::GetEquipStarProps(
                piece->m_cfgID, piece->m_quality, piece->m_break, piece->m_star, piece->m_level)),
        whole(*piece)};
    if (const Section potential = potentialOf(*piece); !potential.lines.empty())
      told.sections.push_back(potential);
    // Relies on strengthening and refining being the first two sections in the list above; keep
    // them there.
    if (shown->page == refiningPage) std::swap(told.sections[0], told.sections[1]);
    // A piece that isn't worn shows its figures but no steps.
    if (EquipBagBaseScript::IsOnEquip(shown->id))
      for (const Step& step : stepsOf(*piece)) {
        told.sections.push_back(priceOf(step));
        told.buttons.push_back(
            {.name = phrase(step.nameKey),
             .func = [nameKey = step.nameKey, id = shown->id] { raise(nameKey, id); },
             .showRedPoint = step.can});
      }
  }
  EquipUpgradePanel.Open(told);
}

// Where GetEquipList has nothing, the screen of worn pieces opens; otherwise it is the equipment
// tab of the player's panel.
void showWorn(Callback<> back) {
  if (EquipBagBaseScript::GetEquipList().empty()) EquipManager::OpenWorn(std::move(back));
  else PlayerMainPanel.Open(tabOfEquipment, std::move(back));
}

// Places run from 1 to 8. Another number is logged and gives nothing, which callers treat like an
// empty place.
Found<EquipmentRecord> wornAt(int64_t place) {
  if (place >= 1 && place <= places) return EquipBagBaseScript::GetEquipDataByPostion(place);
  print_e("错误的装备位置");
  return nullptr;
}

// The highest piece below that level.
void goBelow(int64_t EquipmentRecord::*level, int64_t target, int64_t least, int64_t page, Callback<> back) {
  auto worn = EquipBagBaseScript::GetOnEquips();
  if (worn.empty()) return showWorn(std::move(back));
  // Starts one beneath the least level, so that a piece exactly at it still counts. With pieces at
  // 10, 35 and 40 and a target of 40, the one at 35 wins; of equals the first stays. If none fits,
  // the id remains 0, and ShowEquipLevelUpPanel chooses.
  int64_t id = 0, best = least - 1;
  for (const auto& piece : worn)
    if (piece.*level > best && piece.*level < target) {
      best = piece.*level;
      id = piece.m_equipmentID;
    }
  ShowEquipLevelUpPanel(id, std::move(back), page);
}

int64_t levelOf(const EquipmentRecord& piece, Master master) {
  return master == strengthening ? piece.m_level : master == refining ? piece.m_quality : piece.m_chara;
}

}  // namespace

// An id that belongs to no piece is logged, and nothing opens. An id of 0 is allowed and leaves
// the choice to the loop below.
void ShowEquipLevelUpPanel(int64_t id, Callback<> back, int64_t page) {
  if (id && !EquipBagBaseScript::GetEquipDataByEquipID(id))
    return print_e(str("EquipLevelUp.ShowEquipLevelUpPanel(Equip64ID)", id));
  // Takes the first worn piece whose `atBreak` isn't `none`. If there is none, the id stays 0 and
  // the screen asks the player to choose.
  if (!id)
    for (const auto& [place, piece] : EquipBagBaseScript::GetOnEquipsKeyData())
      if (!id && RedPoint::IsEquipSt(piece).atBreak != RedPoint::Break::none) id = piece.m_equipmentID;
  *shown = {id, page, std::move(back)};
  show();
}
// Without the test for the open screen, news in the background would make it pop up.
void UpdateCurPage(int64_t id) {
  if (id == shown->id && EquipUpgradePanel.isOpen()) show();
}
// When the server's figures for a piece arrive, they take the place of the calculated ones in
// `whole`.
static const Hears figures{
    PropertiesManager::equipmentTold, [](const Value& id) { UpdateCurPage(id.whole()); }};
// These events name no piece here, so the shown one is redrawn whatever has changed; the same goes
// for the items below, on which the colours of the prices depend.
static const Hears worn{EquipBagBaseScript::changed, [] { UpdateCurPage(shown->id); }};
static const Hears prices{ItemBagBaseClass::itemsChanged, [] { UpdateCurPage(shown->id); }};

void GoSTByPos(int64_t place, Callback<> back) {
  auto piece = wornAt(place);
  if (piece) ShowEquipLevelUpPanel(piece->m_equipmentID, std::move(back));
  else showWorn(std::move(back));
}
void GoREByPos(int64_t place, Callback<> back) {
  auto piece = wornAt(place);
  auto item = piece ? ItemData.Get(piece->m_cfgID) : nullptr;
  constexpr int64_t leastQuality = 3;  // of what can be refined
  // An empty place, a piece without a row and one of too low a quality all end on the screen of
  // worn pieces.
  if (item && item->Character >= leastQuality)
    ShowEquipLevelUpPanel(piece->m_equipmentID, std::move(back), refiningPage);
  else showWorn(std::move(back));
}
void GoSTN2N(int64_t level, Callback<> back) {
  // Levels count from 1, while the quality in GoREN2N counts from 0, so there an unrefined piece
  // can be chosen too.
  goBelow(&EquipmentRecord::m_level, level, 1, 0, std::move(back));
}
void GoREN2N(int64_t level, Callback<> back) {
  goBelow(&EquipmentRecord::m_quality, level, 0, refiningPage, std::move(back));
}

// The weakest piece sets the level: seven at 30 and one at 12 give 12. With fewer than 8 pieces
// the result is the least value, 0 for grades and 1 otherwise.
int64_t GetMinEquipLevel(Master master, const List<EquipmentRecord>& worn) {
  int64_t least = master == grades ? 0 : 1;
  if (worn.size() < places) return least;
  int64_t lowest = levelOf(worn[0], master);
  for (const auto& piece : worn) lowest = std::min(lowest, levelOf(piece, master));
  return std::max(lowest, least);
}
// For grades the lowest one is itself the master's level. For the other two it selects a row in
// the table, which holds their levels; without a row the result is 0.
int64_t GetMasterLevel(Master master, const List<EquipmentRecord>& worn) {
  int64_t lowest = GetMinEquipLevel(master, worn);
  if (master == grades) return lowest;
  auto row = teams_baseData.Get(lowest);
  return !row ? 0 : master == strengthening ? row->SuitEquipAddLevel : row->SuitEquipAddQuality;
}

// The number is part of the text's key: 2 looks up "EquipMasterPanel_Master2".
std::string masterName(int64_t master) { return phrase(str("EquipMasterPanel_Master", master)); }

void ShowMaster(Callback<> back) {
  const auto worn = wornByPlace();
  // Here `back` isn't called: the player gets the message, and no screen is opened.
  if (worn.size() < places) return say("强化大师需要装备数量达到8件");
  Section masters;
  for (Master master : {strengthening, refining, grades})
    masters.lines.push_back({.text = masterName(master), .value = str(GetMasterLevel(master, worn))});
  EquipMasterPanel.Open(
      {.title = phrase("EquipMasterPanel_Title"), .sections = {masters}, .closed = std::move(back)});
}

// Looks through the pieces of all wearers for the lowest, and names it only if it lies beneath the
// level in the row for the player's own. With `EquipLevel` 60, pieces at 55 and 70 give the one at
// 55; pieces at 60 and 70 give 0. Those at level 250 or above are passed over.
int64_t GetMinLevelEquipId() {
  auto row = teams_baseData.Get(PlayerInfo::getLevel());
  int64_t id = 0, lowest = 250;
  for (const auto& [wearer, ids] : EquipBagBaseScript::GetEquipmentIDList())
    for (int64_t worn : ids)
      if (auto piece = EquipBagBaseScript::GetEquipDataByEquipID(worn); piece && piece->m_level < lowest) {
        lowest = piece->m_level;
        id = worn;
      }
  return row && row->EquipLevel > lowest ? id : 0;
}

}  // namespace EquipLevelUp

MODULE("manager/EquipLevelUp", EquipLevelUp, GetMinLevelEquipId, OpenChangeCareerPanel)
