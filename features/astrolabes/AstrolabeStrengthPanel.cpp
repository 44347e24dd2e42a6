/*
 * Lets the player pick a target among the worn pieces and gather food for it, previews the level,
 * attributes and price that would result, and sends the request. The target is kept in lastTarget,
 * outside the panel, while Fodder holds the chosen food and works out the meal that the preview
 * reads. Taps and toggles change one of these two and then redraw. After a strengthening, the
 * event `strengthened` leads to celebrate, which clears the food and plays the effect. Show relies
 * on the list of targets that enable has filled.
 */
#include <cmath>
#include <set>

#include "core/ModuleState.h"
#include "core/textAndNumbers.h"
#include "features/astrolabes/Fodder.h"
#include "features/collection/AlbumManager.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/scrollToFirst.h"

namespace layer {

using namespace AstrolabeManager;
using ScriptCallHost::phrase;

namespace {

// Outlives the panel, so a visit without a uid comes back to this piece. It may name a piece that
// is no longer worn, which is why target() checks it against the list first.
AccountState<int64_t> lastTarget;

// The player chooses a worn piece, and feeds it with spare pieces and materials.
class StrengthPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StrengthPanel::Back)},
        {"Title", label("AstrolabeText33")},
        {"Targets", rows([this] { return targets_.size(); }, &StrengthPanel::drawTarget)},
        {"Targets/Title", label("AstrolabeText81")},
        {"Bag", rows([] { return ItemBags::room(store).capacity; }, &StrengthPanel::drawFood)},
        {"Bag/Title", label("AstrolabeText82")},
        {"Auto", toggles(&StrengthPanel::turnAuto), onWhile([this] { return fodder_.isAuto(); })},
        {"Auto/Text", label("AstrolabeText83")},
        {"Qualities", chooses(&StrengthPanel::chooseQuality)},
        {"Double", toggles(&StrengthPanel::turnDouble), onWhile([this] { return fodder_.isDouble(); })},
        {"Double/Text", label("AstrolabeText30")},
        {"Btn_Strengthen", press(&StrengthPanel::strengthen)},
        {"Btn_Strengthen/Text", label("AstrolabeText33")},

        {"Target", showsWhile([this] { return bool(target()); })},
        {"Target/Icon",
         itemCells([this] { return List<ItemCellData>{cellOf(*target())}; }, [this] { return wayBack(); })},
        {"Target/Level", says([this] { return levelText(target()->m_intensity_level); })},
        {"Target/NextLevel", says([this] { return levelText(nextLevel()); })},
        {"Target/Lines", copies(
                             "Target/Line", [this] { return lines(); }, &drawLine)},
        {"Target/Added", filled([this] {
           // Reaches to where the meal would bring the bar: with 50 of 200 and a meal of 100 it
           // stands at 0.75. Without food it is 0, or it would repeat the present experience.
           return isFull() || !meal().exp ? 0 : partOfLevel(meal().exp + target()->m_intensity_exp);
         })},
        {"Target/Exp", filled([this] { return isFull() ? 1 : partOfLevel(target()->m_intensity_exp); }),
         Trait{.draw = [this](Node bar) { runBar(bar); }, .hide = [this](Node) { levelUp_.end(); }}},
        {"Target/ExpText", says([this] {
           // At the highest level the needed experience is 0, so a fraction would make no sense.
           if (isFull()) return std::string(phrase("Hero_Awaken24"));
           // The first number isn't capped, unlike the bar: 50 and a meal of 200 show as 250/200.
           return str(math::sum(target()->m_intensity_exp, meal().exp), "/", neededExp());
         })},
        {"Target/Price", showsWhile([this] { return fodder_.isDouble(); }),
         says([this] { return priceText(); })},
        {"Target/Price/Icon", itemIcon([this] { return meal().price.item; })},
    };
  }

  void awake() override {
    std::vector<std::string> names;
    // The position of an option is what setAuto later hands to Fodder as the quality, so the order
    // of these four texts matters.
    for (int64_t i = 42; i <= 45; ++i) names.push_back(phrase(str("AstrolabeText", i)));
    child("Qualities").setOptions(names);
    child("Qualities").setChoice(Fodder::quality());
  }
  void enable() override {
    // Taken once, while renew just removes entries. So the rows keep their order while the panel
    // is open, even when a strengthened piece is no longer the weakest.
    targets_ = helpersPieces();
    renew();
    on(changed, [this] {
      renew();
      redraw();
    });
    on(strengthened, &StrengthPanel::celebrate);
  }
  void disable() override { fed_.end(); }
  // Renewing comes before the check for the highest level, because it may move lastTarget to
  // another piece, and isFull looks at that one.
  void celebrate() {
    fodder_.clear();
    renew();
    if (isFull()) setAuto(false);
    redraw();
    child("Bag").scrollTo(0);
    fed_.play("Prefabs/VFX/UI/Fx_UI_shenzhi_qianghua", child("Target"));
  }

  void renew() {  // drops pieces that are no longer worn in battle
    const auto worn = helpersPieces();
    erase_if(targets_, [&](int64_t uid) { return !contains(worn, uid); });
    // The first entry is the weakest piece. If the list is empty, lastTarget keeps its old uid,
    // and target() gives nothing.
    if (!targets_.empty() && !isListed(*lastTarget)) *lastTarget = targets_[0];
    fodder_.renew();
  }

  // The target

  bool isListed(int64_t uid) const { return contains(targets_, uid); }
  // Empty when no listed piece is chosen. The helpers below, apart from isFull, read it without
  // asking, so they need a target.
  LookupResult<AstroPiece> target() const {
    return isListed(*lastTarget) ? pieces().find(*lastTarget) : nullptr;
  }
  int64_t neededExp() const { return needExp(target()->m_place, target()->m_intensity_level); }
  // False without a target, too; the order of the two checks keeps neededExp from reading a
  // missing piece.
  bool isFull() const { return target() && !neededExp(); }
  double partOfLevel(int64_t exp) const {
    // The highest level needs 0, which must not become a divisor. Experience beyond one level
    // counts as a full bar.
    return neededExp() ? std::min(1.0, double(exp) / double(neededExp())) : 0;
  }
  int64_t nextLevel() const {
    const int64_t level = target()->m_intensity_level;
    // At least one level ahead, so there is a preview before any food is chosen. If level 3 needs
    // 100 and level 4 needs 120, a piece at level 3 with 40 and a meal of 200 has 240, which leads
    // to level 5; with a meal of 50 it has 90, and level 4 shows.
    return std::max(level + 1, levelWith(*target(), math::sum(target()->m_intensity_exp, meal().exp)));
  }
  std::string levelText(int64_t level) const {
    // Blank at the highest level, for the present level as well as the next.
    return isFull() ? std::string() : str(level, phrase("AstrolabeText55"));
  }

  // Fills the bar from where it last stood for this piece, with at most one full turn, and lights it up
  // at a new level.
  void runBar(Node bar) {
    const AstroPiece& piece = *target();
    // Level and fraction in one number: level 3 with half a bar is 3.5.
    const double value = double(piece.m_intensity_level) + partOfLevel(piece.m_intensity_exp);
    auto [drawn, isNew] = drawn_.try_emplace(piece.m_uid, value);
    // A piece that is drawn for the first time has nothing to run from, so its value is just
    // remembered.
    if (isNew || value <= drawn->second) return;
    // The new value is stored before the bar runs, so a redraw in the meantime finds no rise and
    // doesn't start it again.
    const double before = std::exchange(drawn->second, value), whole = std::floor(before);
    constexpr double full = 0.9999;  // a value of 1 would show an empty bar
    const double around = value >= whole + 1 ? 1 : 0;
    // From 3.5 to 3.8 the bar runs straight to 3.8. From 3.5 to 6.25 it ends at 4.25: through the
    // end of the bar once, then to a quarter, however many levels were gained. A piece that goes
    // from 9.5 to the highest level, 10, ends at 10.9999.
    const double end = whole + around + (isFull() ? full : value - std::floor(value));
    barStands_ = before;
    ScriptCallHost::RunBar(bar, before, end, (end - before) / 2, whileHere(&StrengthPanel::celebrateFullBar));
  }
  void celebrateFullBar(double value) {
    // A step from 3.9 to 4.05 passes a whole number and lights the bar up; the next one, to 4.1,
    // doesn't, since barStands_ has moved along.
    if (std::floor(value) > std::floor(std::exchange(barStands_, value)))
      levelUp_.play("Prefabs/VFX/UI/Fx_UI_longshengshengjie_2", child("Target/Exp"), {0, 7, 0});
  }

  struct Line {
    std::string now, next;
  };
  List<Line> lines() const {
    // A copy that differs in its level alone; the worth and the attributes of the next level are
    // worked out from it.
    AstroPiece after = *target();
    if (!isFull()) after.m_intensity_level = nextLevel();
    auto worth = [](const AstroPiece& piece) { return BattleValueManager::battleValue(attributesOf(piece)); };
    auto line = [&](std::string_view name, int64_t now, int64_t next, auto write, bool rises = true) {
      // For 100 now and 130 next, the second text is 130 followed by a green (+30). It stays empty
      // when there is nothing to rise to, and drawLine then hides the arrow.
      std::string more =
          isFull() || !rises ? "" : str(write(next), Markup::inGreen(str("(+", next - now, ")")));
      return Line{str(name, " ", write(now)), more};
    };
    List<Line> lines{line(phrase("AstrolabeText56"), worth(*target()), worth(after), [](int64_t value) {
      return ScriptCallHost::GetNumberString(value);
    })};
    auto adds = [](const AstroPiece& piece) {
      PropertyList sum;
      // What strengthening adds is looked up by place and level; a level without a row adds
      // nothing.
      const auto row = PantheonEquipStrengthData.Get(key(piece.m_place, piece.m_intensity_level));
      sum.addRows(row.orEmpty().StrengthAttribute);
      return sum;
    };
    const PropertyList now = adds(*target()), next = adds(after);
    const bool rises = !next.empty();  // false: the next level has no attributes, so the present ones show
    // Going through the next level's attributes gives a line to those that begin there, too.
    for (const auto& [id, value] : rises ? next : now)
      lines.push_back(line(
          ItemDisplay::attributeName(id), math::floor(now[id]), math::floor(next[id]),
          [id = id](int64_t value) { return Prefabs::attributeValueText(id, value); }, rises));
    return lines;
  }
  static void drawLine(Node node, const Line& line) {
    node.child("Now").setText(line.now);
    node.child("Arrow").setActive(!line.next.empty());
    node.child("Next").setText(line.next);
  }
  std::string priceText() const {
    // A full piece can't be fed, so there is nothing to pay, whatever is chosen.
    if (isFull()) return Markup::inGreen("0");
    const auto& colour = PlayerInfo::checkCurrencyEnough(meal().price.item, meal().price.count)
                             ? Markup::inGreen
                             : Markup::inRed;
    return colour(meal().price.count);
  }

  void drawTarget(Node row, int64_t index) {
    const AstroPiece& piece = *pieces().find(targets_[index]);
    row.child("Name").setText(
        phrase("{0}{1}", ItemDisplay::itemName(piece.m_cfg_id), str("+", piece.m_intensity_level)));
    row.child("Selected").setActive(piece.m_uid == *lastTarget);
    showItemCells(row.child("Icon"), {cellOf(piece)}, wayBack());
    row.onPress(whileHere([this, uid = piece.m_uid] { choose(uid); }));
  }
  // Chosen food stays for the new target, unless that one is full: then the automatic choice ends,
  // as it does in celebrate.
  void choose(int64_t uid) {
    *lastTarget = uid;
    if (isFull()) setAuto(false);
    redraw();
  }

  // What it is fed with

  const Feeding& meal() const { return fodder_.meal(); }

  void drawFood(Node cell, int64_t index) {
    // There is a cell for each place in the bag, so those past the end of the food stay empty and
    // can't be pressed, like those whose piece has gone.
    auto piece = index < fodder_.all().size() ? pieces().find(fodder_.all()[index]) : nullptr;
    const Node icon = cell.child("Icon");
    // Has to come before the return below, or a cell that loses its piece would keep the old icon.
    clearCells(icon);
    cell.setPressable(bool(piece));
    cell.child("Selected").setActive(piece && fodder_.isChosen(piece->m_uid));
    if (!piece) return;
    ItemDisplay::showItem(icon, cellOf(*piece));
    cell.onPress(whileHere([this, uid = piece->m_uid] { tap(uid); }));
  }
  void tap(int64_t uid) {
    auto piece = pieces().find(uid);
    if (!piece) return;
    if (isFull()) return say("AstrolabeText41");
    if (fodder_.isChosen(uid)) {
      fodder_.drop(uid);
      return redraw();
    }
    // Shared by both ways below: at once for ordinary food, or after the player agrees for a piece
    // that isForSynthesis picks out.
    auto add = whileHere([this, uid] {
      fodder_.choose(uid);
      redraw();
    });
    if (!isForSynthesis(*piece)) return add();
    CommonNotice::confirm(
        {.title = phrase("AstrolabeText59"), .content = phrase("Sl_hcts"), .buttons = buttons([add](bool) {
                                                                             add();
                                                                           })});
  }
  // The first button does nothing more; the second carries the consent. askIf leaves `sure` out,
  // because it hands its own to confirmOnceADay.
  static List<ConfirmQuestion::Button> buttons(Callback<bool> sure = {}) {
    return {
        {phrase("AstrolabeText51"), {}, "Atlas00/H00_btn_da02"},
        {phrase("AstrolabeText64"), std::move(sure), "Atlas00/H00_btn_da03"}};
  }
  void turnDouble(bool on) {
    if (on && isFull()) say("AstrolabeText41");
    else fodder_.turnDouble(on);
    // Needed after a refusal as well: the toggle then shows again what Fodder holds.
    redraw();
  }
  // Doesn't redraw; its callers do that once they have finished their other changes.
  void setAuto(bool on) { fodder_.turnAuto(on, child("Qualities").choice()); }
  void turnAuto(bool on) {
    if (on && isFull()) say("AstrolabeText41");
    else setAuto(on);
    redraw();
    if (fodder_.isAuto()) child("Bag").scrollTo(0);
  }
  void chooseQuality() {
    // Turning it on again passes the new quality on. While it is off, the control alone remembers
    // the choice until setAuto reads it.
    if (fodder_.isAuto()) turnAuto(true);
  }

  // The request

  void strengthen() {
    if (!target()) return;
    const AstroPiece& piece = *target();
    // The food is fixed here, and the questions below are about this list, even if the choice
    // changes before they are answered.
    const msg::U2GS_AEquipAddLevel request{piece.m_uid, fodder_.chosen(), fodder_.isDouble()};
    if (fodder_.isDouble() && std::ranges::any_of(request.m_aequips, [](int64_t uid) {
          return isFromSplit(pieces().find(uid).orEmpty().m_cfg_id);
        }))
      return say("Sl_bksb");
    if (isFull()) return say("AstrolabeText41");
    if (meal().exp <= 0) return say("AstrolabeText58");
    // Experience above the highest level would be lost: with 30 in this level, a meal of 500 and
    // 520 to the top, 530 is too much, and the player is asked.
    const bool isTooMuch =
        math::sum(meal().exp, piece.m_intensity_exp) > expToTop(piece.m_place, piece.m_intensity_level);
    // Counts the fed pieces that still exist and aren't worn, so the number falls if one is put on
    // or used up while a question is open.
    auto loose = [fed = request.m_aequips] {  // one may be worn by the time the player agrees
      return std::ranges::count_if(
          fed, [](int64_t uid) { return pieces().find(uid) && !pieces().isWorn(uid); });
    };
    const Callback<> feed = unlessChanged(loose, [request] { send(request); });
    // First comes the question about precious food, then the one about excess, then the payment.
    // Price and way are copied, since an answer may come much later.
    askIf(
        meal().isPrecious, "AstrolabeStrengthHeightChar",
        phrase("AstrolabeText63", pieceName(preciousQuality())),
        [feed, isTooMuch, price = meal().price, way = wayBack()] {
          askIf(isTooMuch, "AstrolabeStrengthMaxExp", phrase("AstrolabeText60"), [feed, price, way] {
            pay(feed, price, way);
          });
        });
  }
  static void askIf(bool isDue, std::string_view dayMark, std::string content, Callback<> sure) {
    // Without a reason to ask, the next step follows at once, so strengthening with plain food
    // goes straight to the payment.
    if (!isDue) return sure();
    CommonNotice::confirmOnceADay(
        std::string(dayMark),
        {.title = phrase("AstrolabeText59"),
         .content = std::move(content),
         .toggleText = phrase("AstrolabeText61"),
         .buttons = buttons()},
        std::move(sure));
  }
  // If the price can't be paid, nothing is sent; the player reads which item is lacking and sees
  // where to get it.
  static void pay(const Callback<>& feed, const Cost& price, const WayBack& way) {
    auto lacks = [price, way] {
      CommonNotice::floatText(str(ItemDisplay::itemName(price.item), phrase("AstrolabeText57")));
      ItemWayManager::show(price.item, way);
    };
    payOrElse({price}, feed, lacks);
  }

  List<int64_t> targets_;
  Fodder fodder_;
  KeptChoice keptTarget_{
      *this, "Targets", [] { return List<int64_t>{*lastTarget}; },
      [this](const List<int64_t>& uids) {
        // The piece may have been taken off since, and then the present target stays.
        if (isListed(uids[0])) choose(uids[0]);
      }};
  KeptChoice keptFodder_{
      *this, "Bag", [this] { return fodder_.chosen(); },
      [this](const List<int64_t>& uids) { fodder_.chooseAgain(uids, fodder_.isDouble()); },
      [this] { return List<int64_t>{fodder_.isAuto(), Fodder::quality()}; }};
  // Passes on the food that is chosen now, just as keptFodder_ passes on the present doubling, so
  // restoring one doesn't undo the other.
  KeptChoice keptDouble_{
      *this, "Double", [this] { return List<int64_t>{fodder_.isDouble()}; },
      [this](const List<int64_t>& on) { fodder_.chooseAgain(fodder_.chosen(), on[0] != 0); }};
  std::map<int64_t, double> drawn_;  // by piece: its level, with the filled part of the bar as a fraction
  // Where the running bar stood at its last step, in levels and fractions like drawn_;
  // celebrateFullBar compares against it.
  double barStands_ = 0;
  Effect fed_, levelUp_;
  CurrencyBarGroup coins_{*this, "ComUI_currencyBarGroup"};

 public:
  void Show(const StrengtheningVisit& visit) {
    comesBackTo(visit.back);
    if (targets_.empty()) return;
    *lastTarget = isListed(visit.uid) ? visit.uid : *lastTarget;
    // Has to follow the choice of the target, because isFull looks at that piece. A full one
    // starts with the automatic choice off, even if it was on before.
    setAuto(!isFull() && Fodder::wasAuto());
    redraw();
    scrollToFirst(child("Targets"), targets_, [](int64_t uid) { return uid == *lastTarget; });
  }
};

}  // namespace

SCREEN(AstrolabeManager::AstrolabeStrengthPanel, StrengthPanel)

}  // namespace layer
