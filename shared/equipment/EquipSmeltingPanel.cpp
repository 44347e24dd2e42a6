/*
 * Lets the player turn equipment from the bag into smelting experience. Its state is the list of
 * pieces on show and the set of ids chosen among them. The settings refill that set, a tap changes
 * one id in it, and news of the bag removes the ids that are gone. The gain, the marks and the
 * button read both again at each draw, so a change of either needs a redraw. Precious pieces are
 * smelted only after the player confirms.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/selling.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

using namespace EquipManager;
using ScriptCallHost::phrase;

namespace {

// Called at each draw of the level text instead of being copied once, so the text follows the
// values.
constexpr ServerValue smeltingLevel{valueOfPlayer, 124};
constexpr ServerValue smeltingExp{valueOfPlayer, 125};

// Smelts equipment. The player's settings choose pieces, and a tap on a piece adds it or takes it out.
class EquipSmeltingPanelScript final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EquipSmeltingPanelScript::Back)},
        {"Title", label("EquipAlchemyPanel_Title")},
        {"Level", says([] { return phrase("EquipAlchemyPanel_Level", smeltingLevel(), smeltingExp()); })},
        limitControl("Quality", highestQuality, mostQuality, "EquipAlchemyPanel_Quality"),
        limitControl("Order", highestOrder, mostOrder, "EquipAlchemyPanel_OrderUpTo"),
        limitControl("Star", highestStar, mostStars, "EquipAlchemyPanel_Star"),
        {"Keeps", label("EquipAlchemyPanel_Keeps"),
         onWhile([] { return smeltingSetting(keepsForSynthesis) == 1; }),
         toggles([this](bool on) { changeSetting(keepsForSynthesis, on); })},
        {"Grid", rows([this] { return std::ssize(items_); }, &EquipSmeltingPanelScript::drawItem)},
        {"Gain", says(&EquipSmeltingPanelScript::gain)},
        {"Btn_Smelt", label("EquipAlchemyPanel_Title"), press(&EquipSmeltingPanelScript::smeltChosen),
         enabledWhile([this] { return !chosen_.empty(); }),
         redPoint([] { return !piecesToSmelt().empty(); })},
    };
  }
  // A press raises the limit by one; after the highest it begins again.
  Control limitControl(std::string_view path, int64_t setting, int64_t most, std::string_view textKey) {
    // The lambdas copy the parameters because they run long after this call. The copied views stay
    // valid since the callers pass literals.
    return {
        path, says([=] {
          // 0 means no limit and shows the "any" text. A quality goes through a text key of its
          // own, so 3 looks up "Character3"; orders and stars show the bare number.
          const int64_t value = smeltingSetting(setting);
          if (!value) return phrase(textKey, phrase("EquipAlchemyPanel_Any"));
          return phrase(textKey, setting == highestQuality ? phrase(str("Character", value)) : str(value));
        }),
        press([=, this] {
          // Quality begins again at 1, the other limits at 0. With a highest value of 3, presses
          // give 1, 2, 3, 1 for quality and 0, 1, 2, 3, 0 for the others.
          const int64_t value = smeltingSetting(setting), first = setting == highestQuality ? 1 : 0;
          changeSetting(setting, value < most ? value + 1 : first);
        })};
  }
  // The setting must be stored before the pieces are chosen by it. What the player tapped by hand
  // is lost, as the set is filled anew.
  void changeSetting(int64_t setting, int64_t value) {
    setSmeltingSetting(setting, value);
    chooseBySettings();
    redraw();
  }
  // Runs only when the screen opens or a setting changes. Pieces that arrive later are smelted only if the
  // player taps them.
  void chooseBySettings() {
    chosen_.clear();
    for (int64_t id : piecesToSmelt()) chosen_.insert(id);
  }
  void enable() override {
    on(changed, &EquipSmeltingPanelScript::renew);
    renew();
  }
  // With 5 and 9 chosen and only 9 and 12 left in the list, 9 stays chosen and 12 doesn't become
  // so.
  void renew() {
    items_ = smeltablePieces();
    std::erase_if(chosen_, [this](int64_t id) {
      return std::ranges::find(items_, id, &BagItemRecord::m_id) == items_.end();
    });
    redraw();
  }

  void smeltChosen() const {
    const List<int64_t> ids{chosen_.begin(), chosen_.end()};
    List<ItemCellData> precious;
    for (const BagItemRecord& item : items_)
      if (chosen_.contains(item.m_id) && ItemBags::isPrecious(item.m_id)) precious.push_back(cellOf(item));
    if (precious.empty()) return smelt(ids);
    CommonNotice::confirmOnceADay(
        "EquipAlchemyPanel_Precious", {.content = phrase("EquipAlchemyPanel_Warning"), .items = precious},
        [ids] {  // some pieces may have left the bag meanwhile
          // The captured list is const in here, so the pieces are filtered in a copy.
          List<int64_t> here = ids;
          erase_if(here, [](int64_t id) { return ItemBags::bagOf(id) != BagType::BagNormal; });
          smelt(here);
        });
  }

  static ItemCellData cellOf(const BagItemRecord& item) {
    const auto piece = pieceOf(item.m_id);
    return piece ? ItemDisplay::cell(*piece) : ItemDisplay::cell(item);
  }
  void drawItem(Node row, int64_t index) {
    const BagItemRecord& item = items_[index];
    Node icon = row.child("Icon");
    clearCells(icon);
    // The press keeps the id and not the index or the reference, because renew() replaces the
    // list.
    ItemDisplay::showItem(icon, cellOf(item)).frame.onPress(whileHere([this, id = item.m_id] {
      // erase() returns how many ids it removed; 0 means that the piece wasn't chosen, so it is
      // added.
      if (!chosen_.erase(id)) chosen_.insert(id);
      redraw();
    }));
    row.child("Chosen").setActive(chosen_.contains(item.m_id));
  }
  std::string gain() const {
    int64_t exp = 0;
    for (const auto& item : items_)
      if (chosen_.contains(item.m_id)) exp += smeltExp(item.m_cfg_id);
    return phrase("EquipAlchemyPanel_Gain", exp);
  }

  List<BagItemRecord> items_;
  std::set<int64_t> chosen_;
  KeptChoice kept_{
      *this, "Grid", [this] { return List<int64_t>(chosen_.begin(), chosen_.end()); },
      [this](const List<int64_t>& ids) {
        // The kept ids may be out of date, and renew() drops those without a piece in the list.
        chosen_ = {ids.begin(), ids.end()};
        renew();
      },
      [] {
        List<int64_t> all;
        for (int64_t setting : {highestQuality, highestOrder, highestStar, keepsForSynthesis})
          all.push_back(smeltingSetting(setting));
        return all;
      }};

 public:
  void Show(Callback<> back) {
    comesBackTo(std::move(back));
    chooseBySettings();
  }
};

}  // namespace

SCREEN(EquipSmeltingPanel, EquipSmeltingPanelScript)

}  // namespace layer
