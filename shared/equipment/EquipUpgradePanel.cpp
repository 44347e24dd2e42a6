/*
 * Shows what was done to one piece of the older equipment and offers the next steps. The panel
 * keeps only the id and the page, and looks the piece up again whenever it draws or acts. From the
 * piece, stepsOf() makes a list of steps out of the tables; the price sections, the buttons and
 * the press of a button all work from such a list. A step that can be taken sends its request, and
 * one that can't tells the player what is lacking.
 */
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "host/Equipment.h"
#include "host/Texts.h"
#include "schema/EquipMessage.h"
#include "schema/Host.h"
#include "schema/PropertiesCalculator.h"
#include "schema/RedPoint.h"
#include "schema/teams_base.h"
#include "screens/PanelScript.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/Sections.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// Lists the attributes that a piece has from one kind of work, and what the next step adds.
Section section(
    std::string_view titleKey, int64_t level, const std::optional<EquipProps>& props,
    const std::optional<EquipProps>& next = {}) {
  Section section{.title = phrase(titleKey), .note = str(level)};
  // Without attributes the section still shows its title and level.
  if (!props) return section;
  for (auto [nameKey, value] :
       {std::pair("EquipUpgradePanel_Hp", &EquipProps::Hp),
        {"EquipUpgradePanel_Attack", &EquipProps::Attack},
        {"EquipUpgradePanel_Defence", &EquipProps::Defence}}) {
    // Both numbers are rounded down separately: 12.7 with a next step of 3.9 shows "+12 (+3)".
    std::string text = str("+", math::floor((*props).*value));
    if (next) text += str(" (+", math::floor((*next).*value), ")");
    section.lines.push_back({.text = phrase(nameKey), .value = text});
  }
  return section;
}
Section refiningSection(const EquipmentRecord& piece) {
  Section refined = section(
      "EquipUpgradePanel_Refining", piece.m_quality, PropertiesCalculator::ofRefining(piece),
      PropertiesCalculator::ofNextRefining(piece));
  auto step = PropertiesCalculator::nextRefining(piece.m_cfgID, piece.m_quality);
  // Refining may also bring an attribute beyond the three common ones. It is listed if it has a
  // value now or gets one with the next step, so a piece at 0 already shows what it would gain. If
  // the next value is 0, the gain in brackets is left out.
  if (step && (step->now.value > 0 || step->next > 0))
    refined.lines.push_back(
        {step->now.name, step->next > 0 ? str(step->now.text, " (+", step->gain, ")") : step->now.text});
  return refined;
}

// Shows each value against its maximum, so 30 of at most 80.6 becomes "30/80". Attributes whose
// maximum is missing or 0 are left out, and if no line remains, sections() drops the whole
// section.
Section potentialSection(const EquipmentRecord& piece) {
  Section potential{.title = phrase("EquipUpgradePanel_Potential")};
  const auto most = PropertiesCalculator::mostPotential(piece);
  for (auto [nameKey, attribute, value] :
       {std::tuple("EquipUpgradePanel_Hp", GrowthAttribute::Hp, piece.m_hp),
        {"EquipUpgradePanel_Attack", GrowthAttribute::Attack, piece.m_attack},
        {"EquipUpgradePanel_Defence", GrowthAttribute::Defence, piece.m_defence}})
    if (const auto found = lookUp(most, attribute); found && *found > 0)
      potential.lines.push_back({.text = phrase(nameKey), .value = str(value, "/", math::floor(*found))});
  return potential;
}

// Lists all attributes of a piece as the server tells them. Until it has, they are calculated here.
Section totalSection(const EquipmentRecord& piece) {
  EquipProps all;
  if (auto props = PropertiesManager::knownPropsOfEquip(piece.m_equipmentID)) {
    all = {double(props->Hp), double(props->Attack), double(props->Defence)};
  } else {
    auto values = PropertiesCalculator::equipmentBaseValues(
        piece.m_cfgID, piece.m_level, piece.m_break, piece.m_quality, piece.m_star,
        {double(piece.m_hp), double(piece.m_attack), double(piece.m_defence)});
    // The calculated values are indexed by attribute. These three go into Hp, Attack and Defence,
    // the same order as the server's values above.
    all = {values[2], values[14], values[15]};
  }
  Section whole = section("EquipUpgradePanel_Whole", 0, all);
  // section() wrote the level 0 into the note, but the total has no level.
  whole.note.clear();
  return whole;
}

// A step that the player can take with a worn piece. Strengthening uses up spare pieces, which the
// server chooses.
struct Work {
  // Also identifies the step: takeStep() finds it again by this key, so the steps of one piece
  // need different keys.
  std::string_view nameKey;
  bool can = false;
  List<Cost> costs = {};
  void (*ask)(int64_t id) = nullptr;
  bool eatsPieces = false;
  std::string why = {};  // why it isn't possible although the player can pay for it
};

// The requests for potential, a star and a grade have no answer of their own: the news of the piece
// answers them.
bool isRaised(const msg::GS2U_EquipmentUpdate& news) {
  // The requests are built only to be compared with those under way. They carry the id of the
  // piece, so news of another piece doesn't count as the answer.
  const int64_t id = news.m_equipment.m_equipmentID;
  return isUnderWay(msg::U2GS_EquipBaptize{id}) || isUnderWay(msg::U2GS_EquipAddStar{id}) ||
         isUnderWay(msg::U2GS_EquipAddChara{id});
}
// The table has 0 for the item if a step takes none.
Cost material(int64_t item, int64_t count) { return item ? Cost{item, count} : Cost(); }

template <class Request>
void requestRaise(int64_t id) {
  send(Request{id}, when<isRaised>());
}
template <class Request>
void sendRequest(int64_t id) {
  send(Request{id});
}

List<Work> stepsOf(const EquipmentRecord& piece) {
  using CurrencyItem::coins;
  // The id in the tables. Work::ask takes the id of the piece itself, which is a different one.
  const int64_t id = piece.m_cfgID;
  List<Work> steps;
  if (auto next = EquipBreakData.Get(key(id, piece.m_break))) {
    // A piece at the highest level of its present stage has to break through first. With MaxLv 20,
    // a piece at level 19 is strengthened and one at level 20 breaks through. The same request
    // serves both; only the name, the costs and the use of spare pieces differ.
    const bool breaks = piece.m_level >= next->MaxLv;
    const auto ofPlayer = teams_baseData.Get(PlayerInfo::myLevel());
    const bool isHighest = ofPlayer && piece.m_level >= ofPlayer->EquipLv;
    // The price for the level times the factor of the item: 50 coins and a factor of 3 make 150.
    const int64_t price = math::product(
        teams_baseData.Get(piece.m_level).orEmpty().EquipCons, ItemData.Get(id).orEmpty().UseParam2);
    steps.push_back(
        {.nameKey = breaks ? "EquipUpgradePanel_Break" : "EquipUpgradePanel_Strengthen",
         .can = RedPoint::strengtheningOf(piece).can,
         .costs = breaks ? List<Cost>{material(next->NeedItem, next->ItemNum), {coins, next->NeedMoney}}
                         : List<Cost>{{coins, price}},
         .ask = sendRequest<msg::U2GS_EquipAddLevel>,
         .eatsPieces = !breaks,
         .why = phrase(isHighest ? "EquipUpgradePanel_YourLevel" : "EquipUpgradePanel_NoFodder")});
  }
  // No costs means that there is no such step for this piece.
  if (auto costs = RedPoint::potentialCosts(piece); !costs.empty())
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_RaisePotential",
         .can = RedPoint::canRaisePotential(piece),
         .costs = costs,
         .ask = requestRaise<msg::U2GS_EquipBaptize>});
  // The row of the present quality has the price, and the row after it shows that there is a
  // further quality. With rows 0 to 5, a piece at 4 can be refined and one at 5 gets no step.
  if (auto next = EquipAmbitData.Get(key(id, piece.m_quality));
      next && EquipAmbitData.Get(key(id, piece.m_quality + 1)))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_Refine",
         .can = RedPoint::canRefine(piece),
         .costs =
             {material(next->NeedItem1, next->ItemNum1),
              material(next->NeedItem2, next->ItemNum2),
              {coins, next->NeedMoney}},
         .ask = sendRequest<msg::U2GS_TreaAddQuality>});
  // A row alone isn't enough here: the highest number of stars comes from the host and ends the
  // steps.
  if (auto next = EquipStarData.Get(key(id, piece.m_star));
      next && piece.m_star < ScriptCallHost::GetEquipStarMaxStar(id))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_AddStar",
         .can = RedPoint::canRaiseStars(piece),
         .costs = allCosts(next->NeedItem),
         .ask = requestRaise<msg::U2GS_EquipAddStar>,
         .why = piece.m_level < next->NeedLv ? phrase("EquipUpgradePanel_LevelFirst", next->NeedLv) : ""});
  // NeedLv is compared with the stars here, while for a star it is compared with the level of the
  // piece.
  if (auto next = EquipCharaData.Get(key(id, piece.m_chara));
      next && piece.m_chara < ScriptCallHost::GetEquipCharaMaxLevel(id))
    steps.push_back(
        {.nameKey = "EquipUpgradePanel_AddGrade",
         .can = RedPoint::canRaiseGrade(piece),
         .costs = {material(next->NeedItem, next->ItemNum)},
         .ask = requestRaise<msg::U2GS_EquipAddChara>,
         .why = piece.m_star < next->NeedLv ? phrase("EquipUpgradePanel_StarsFirst", next->NeedLv) : ""});
  // Takes out the empty costs that material() gives for a step without an item, and prices of 0.
  // They would otherwise show as lines in the price section.
  for (Work& step : steps) erase_if(step.costs, [](const Cost& cost) { return cost.count <= 0; });
  return steps;
}
Section priceOf(const Work& step) {
  Section price{.title = phrase(step.nameKey)};
  for (const Cost& cost : step.costs)
    price.lines.push_back(
        {ItemDisplay::itemName(cost.item),
         cost.enough() ? Markup::inGreen(cost.count) : Markup::inRed(cost.count)});
  if (step.eatsPieces) price.lines.push_back({phrase("EquipUpgradePanel_Fodder", RedPoint::fodderQuality())});
  return price;
}

// Shows a piece, and offers all steps that it can take. Without a piece the player first chooses one
// that they wear.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Title", says([this] {
           return piece() ? Markup::nameOfPiece(*piece()) : phrase("EquipUpgradePanel_Title");
         })},
        {"Tip", label("EquipUpgradePanel_None"), showsWhile([this] { return !piece(); })},
        {"Sections", Trait{.draw = [this](Node node) { showSections(node, sections()); }}},
        {"Buttons",
         Trait{
             .draw =
                 [this](Node node) { showTipsButtons(node, buttons(), whileHere([this] { redraw(); })); }}},
    };
  }

  // 0 stands for no piece, and then nothing is asked. Until the server's values are known,
  // totalSection() shows calculated ones.
  void choosePiece(int64_t id) {
    id_ = id;
    if (id) PropertiesManager::propsOfEquipOrAsks(id);  // asks for them
  }
  // Looked up at each call, so the screen shows the piece as it is now, and counts as having none
  // once the piece can't be found.
  LookupResult<EquipmentRecord> piece() const { return OlderPieces::findPiece(id_); }
  // A piece that the player doesn't wear shows its attributes but has no prices and no buttons for
  // steps.
  List<Work> steps() const {
    return piece() && OlderPieces::isWornByPlayer(id_) ? stepsOf(*piece()) : List<Work>();
  }
  List<Section> sections() const {
    const auto piece = this->piece();
    if (!piece) return {};
    List<Section> all{
        section(
            "EquipUpgradePanel_Strengthening", piece->m_level, PropertiesCalculator::ofStrengthening(*piece),
            PropertiesCalculator::ofFurtherStrengthening(*piece, 1)),
        refiningSection(*piece),
        section(
            "EquipUpgradePanel_Stars", piece->m_star,
            PropertiesCalculatorHost::GetEquipStarProps(
                piece->m_cfgID, piece->m_quality, piece->m_break, piece->m_star, piece->m_level)),
        totalSection(*piece)};
    // Relies on strengthening and refining being the first two sections above.
    if (page_ == EquipScreens::refiningPage) std::swap(all[0], all[1]);
    if (const Section potential = potentialSection(*piece); !potential.lines.empty())
      all.push_back(potential);
    for (const Work& step : steps()) all.push_back(priceOf(step));
    return all;
  }

  List<TipsButton> buttons() {
    List<TipsButton> all;
    const auto worn = OlderPieces::wornByPosition();
    if (!piece())
      for (const auto& [position, other] : worn)
        all.push_back(
            {Markup::nameOfPiece(other), whileHere([this, id = other.m_equipmentID] { choosePiece(id); })});
    // A master goes by the lowest of eight pieces, so its screen is offered only when all places
    // are filled.
    if (std::ssize(worn) >= EquipScreens::places)
      all.push_back({phrase("EquipMasterPanel_Title"), [] { EquipScreens::openMasters(); }});
    if (!piece()) return all;
    if (OlderPieces::isWornByPlayer(id_))
      all.push_back({phrase("EquipPanel_TakeOff"), [id = id_] { OlderPieces::takeOff(id); }});
    else all.push_back({phrase("EquipPanel_Wear"), [id = id_] { OlderPieces::wear(id); }});
    // The button keeps the key and not the step, because the piece may have changed by the time of
    // the press.
    for (const Work& step : steps())
      all.push_back(
          {.name = phrase(step.nameKey),
           .press = whileHere([this, nameKey = step.nameKey] { takeStep(nameKey); }),
           .showsRedPoint = step.can});
    return all;
  }
  // Works the steps out again and does nothing if this one is gone. Otherwise there are three
  // outcomes: the request is sent, the player is shown which cost they lack, or, if they can pay
  // for it all, they read the reason.
  void takeStep(std::string_view nameKey) {
    const auto all = steps();
    const auto step = lookUp(all, nameKey, &Work::nameKey);
    if (!step) return;
    if (step->can) step->ask(id_);
    else if (hasAllOrShows(step->costs, "", wayBack()))
      CommonNotice::floatText(step->why.empty() ? phrase("EquipUpgradePanel_NotYet") : step->why);
  }

  int64_t id_ = 0, page_ = 0;
  GrowthLight light_{*this, "Title"};

 public:
  void Show(const EquipScreens::Workplace& at) {
    comesBackTo(at.back);
    // The page only decides which section comes first, so it is kept as it is, whatever its
    // number.
    page_ = at.page;
    choosePiece(at.id);
  }
};

}  // namespace

SCREEN(EquipScreens::EquipUpgradePanel, Panel)

}  // namespace layer
