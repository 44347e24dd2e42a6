/*
 * Shows two tabs about the selected astrolabe: what it adds, and the spare pieces that it could
 * wear. The panel keeps only the order of the pieces, as uids, and looks everything else up when
 * it draws. Each `changed` event runs refresh(), which sorts anew before it redraws, so the cells
 * match the new order. Taps send requests through AstrolabeManager, and their effect shows when
 * the server's news emits `changed` again.
 */
#include "core/textAndNumbers.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace AstrolabeManager;
using ScriptCallHost::phrase;

namespace {

// The list has a cell for each slot of the store, not for each piece, so drawPiece() also gets
// indices past the last piece.
int64_t capacity() { return ItemBags::room(store).capacity; }

// What the selected astrolabe adds, and the pieces in store.
class DetailPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Attributes", showsWhile([this] { return tabs_.currentTab() == attributesPage; })},
        {"Attributes/Tip", label("AstrolabeText11"), showsWhile([] { return !isHelping(selected()); })},
        {"Attributes/BattleValue",
         says([] { return ScriptCallHost::GetNumberString(battleValue(selected())); })},
        {"Attributes/Added", label("AstrolabeText12")},
        {"Attributes/List", copies(
                                "Attributes/Attribute", [] { return row().Attribute; }, &drawAttribute)},
        {"Attributes/AddedSkills", label("AstrolabeText13")},
        {"Attributes/Skills", copies(
                                  "Attributes/Skill", [] { return row().Skill; }, &drawSkill)},

        {"Equipment", showsWhile([this] { return tabs_.currentTab() == piecesPage; })},
        {"Equipment/Tip", label("AstrolabeText3")},
        {"Equipment/Bag", rows(capacity, &DetailPanel::drawPiece)},
        {"Equipment/Btn_Strengthen", redPoint(strengtheningIsRed), press([] { openStrengthening(); })},
        {"Equipment/Btn_Strengthen/Text", label("AstrolabeText33")},
        {"Equipment/Btn_AllOff", press([] { takeAllOff(selected()); })},
        {"Equipment/Btn_AllOff/Text", label("AstrolabeText5")},
        {"Equipment/Btn_BestOn", redPoint([] { return dotsOf(selected()).canComplete; }),
         press(&DetailPanel::putBestOn)},
        {"Equipment/Btn_BestOn/Text",
         says([this] { return countdown_.empty() ? std::string(phrase("AstrolabeText6")) : countdown_; })},
    };
  }
  // Both tabs redraw when they turn, because the controls "Attributes" and "Equipment" read the
  // current tab to decide whether they show.
  void awake() override {
    tabs_.addTab({.name = phrase("AstrolabeText1"), .turned = [this](bool) { redraw(); }});
    tabs_.addTab(
        {.name = phrase("AstrolabeText2"),
         .turned =
             [this](bool on) {
               // The dots for better pieces go once the player has looked at the list; it comes
               // before the redraw so that the redraw already shows them gone.
               if (on) markBetterSeen();
               redraw();
             },
         .redPoint =
             [] {
               const Dots dots = dotsOf(selected());
               return strengtheningIsRed() || dots.canComplete ||
                      std::ranges::find(dots.better, true) != dots.better.end();
             }});
  }
  void enable() override {
    if (tabs_.currentTab() == piecesPage) markBetterSeen();  // midnight makes them new again
    refresh();
    on(changed, &DetailPanel::refresh);
    on(turnsPage, [this](const Value& page) { tabs_.switchTo(page.whole()); });
  }
  void secondUpdate() override {
    // After putBestOn() sets 2, the ticks show "2", then "1", then the usual text again, and leave
    // wait_ at -1, which lets the button work.
    if (wait_ < 0) return;
    countdown_ = wait_ > 0 ? str(wait_) : std::string();
    --wait_;
    redraw();
  }

  void refresh() {
    // A copy, since sort() refills uids_ below.
    const auto before = uids_;
    // The exchange returns the astrolabe of the last refresh, so this is true just when another
    // one was selected since.
    const bool isOther = std::exchange(astrolabe_, selected()) != selected();
    sort();
    redraw();
    // If neither the astrolabe nor the order has changed, the list stays where the player scrolled
    // it.
    if (isOther || uids_ != before)
      child("Equipment/Bag").scrollTo(0);  // else it might show only cells that are empty now
  }

  static const PantheonBaseRow& row() { return PantheonBaseData.Get(selected()).orEmpty(); }

  static void drawAttribute(Node node, const List<int64_t>& attribute) {
    // A config row holds the attribute's id and its value. What the worn pieces add to it is
    // rounded down, and the green part is left out when that gives 0.
    const int64_t id = attribute[0], worn = math::floor(wornAttributes(selected())[id]);
    node.child("Name").setText(ItemDisplay::attributeName(id));
    node.child("Value").setText(
        str(Prefabs::attributeValueText(id, attribute[1]),
            worn ? Markup::inGreen(str(" +", Prefabs::attributeValueText(id, worn))) : std::string()));
  }
  static void drawSkill(Node node, const List<int64_t>& skill) {
    using namespace ItemDisplay;
    // Any kind in the config other than a skill is drawn as a correction.
    const int64_t kind = skill[0] == ItemDisplay::skill ? ItemDisplay::skill : correction, id = skill[1];
    node.setActive(!lookOf(kind, id).icon.empty());
    showSkill(
        node, {.type = kind,
               .id = id,
               .press = [=] { Tips::showSkillTips({.kind = kind, .id = id, .level = 1}); },
               .isBig = true});
  }

  void sort() {
    auto pieces = sparePieces();
    // Highest level first, then lowest quality, then highest config id: level 5 comes before level
    // 3, and at the same level quality 2 before quality 4. The uid settles ties, so the same
    // pieces always get the same order and refresh() can compare the lists.
    std::ranges::sort(pieces, {}, [](const AstroPiece* piece) {
      return std::tuple(-piece->m_intensity_level, piece->m_quality, -piece->m_cfg_id, piece->m_uid);
    });
    uids_.clear();
    for (auto piece : pieces) uids_.push_back(piece->m_uid);
  }
  void drawPiece(Node cell, int64_t index) {
    // Empty for a cell past the last piece, and for a piece that has gone since the last sort.
    auto piece = index < uids_.size() ? pieces().find(uids_[index]) : nullptr;
    const Node icon = cell.child("Icon");
    clearCells(icon);
    cell.setPressable(bool(piece));
    if (!piece) return;
    ItemCellData item = cellOf(*piece);
    // Compares with the piece at the same place of the selected astrolabe; an empty place scores
    // 0.
    const int64_t worn = wornAt(selected(), piece->m_place).orEmpty().m_score;
    item.m_compare = arrowBeside(worn, piece->m_score);
    ItemDisplay::showItem(icon, item);
    // Keeps the uid and not the piece, which may be gone by the time of the tap; showPiece() looks
    // it up again.
    cell.onPress([uid = piece->m_uid] { showPiece(uid); });
  }
  static void showPiece(int64_t uid) {
    auto piece = pieces().find(uid);
    auto item = ItemBags::findStack(uid);
    if (!piece || !item) return;
    auto compose = [] {
      if (GuideManager::isLocked(SynthesisManager::gate.functionId)) return say("AstrolabeText53");
      // The way back is taken before this screen is left, then handed to the synthesis screen.
      const WayBack way = around();
      way.leave();
      SynthesisManager::openScreen(0, {4, 1, 0, 0, 1}, way.back);
    };
    List<TipsButton> buttons{
        {phrase("AstrolabeText52"), compose},
        {phrase("AstrolabeText33"), [uid] { openStrengthening(uid); }},
        {phrase("AstrolabeText54"), [uid] { wear(selected(), uid); }}};
    // Set before the buttons for taking apart and for the market are added, so it applies to these
    // three alone.
    for (TipsButton& button : buttons) button.image = "Atlas00/H00_btn_da03";
    // The astrolabes' own button for taking apart is added only if EquipManager's function returns
    // false.
    if (!EquipManager::addTakeApartButton(*item, buttons, around())) addTakeApartButton(*piece, buttons);
    addMarketButton(buttons, uid, piece->m_cfg_id, piece->m_bind == 1, around());
    showTips(uid, buttons);
  }

  void putBestOn() {
    // Taps during the countdown are dropped, so the request isn't sent again at once.
    if (wait_ >= 0) return;
    wait_ = 2;
    wearBest(selected());
  }

  int64_t astrolabe_ = 0;  // with whose pieces the list compares those in store
  // In the order of the cells: cell 0 shows the piece uids_[0].
  List<int64_t> uids_;
  TabStrip tabs_{*this, "Tabs"};
  int64_t wait_ = -1;  // seconds until the button for the best pieces works again; below 0: it does
  std::string countdown_;

 public:
  // Any number other than piecesPage opens the attributes.
  void Show(int64_t page) { tabs_.switchTo(page == piecesPage ? piecesPage : attributesPage); }
};

}  // namespace

SCREEN(AstrolabeManager::AstrolabeDetailPanel, DetailPanel)

}  // namespace layer
