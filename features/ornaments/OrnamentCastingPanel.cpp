/*
 * Lets the player cast on one ornament place and decide what becomes of the result. The controls
 * hang on place_: pressing a row sets it and redraws, and the costs, sections and buttons are read
 * for it. While castWaits() holds, taking and dropping replace the cast button. Requests leave
 * through changeCast(), and the panel draws anew on the changed event.
 */
#include "features/ornaments/OrnamentManager.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/Sections.h"

namespace layer {

using namespace OrnamentManager;
using ScriptCallHost::phrase;

namespace {

Section castSection(
    std::string_view titleKey, const List<msg::EquipProp>& props, const List<int64_t>& skills) {
  Section section{.title = phrase(titleKey)};
  // Each property is passed alone, so the lines keep the order of props and one that is listed
  // twice is shown twice. With both lists empty only the title remains.
  for (const auto& prop : props)
    for (auto& line : Section::attributes({{prop.m_index, double(prop.m_value)}}, "+"))
      section.lines.push_back(line);
  for (int64_t skill : skills) section.lines.push_back({ScriptCallHost::GetSkillSkillNameString(skill)});
  return section;
}

// Shows for the chosen place what was cast on it, the result that waits, and all that a cast can give.
class CastingPanel final : public PanelScript {
  Controls controls() override {
    auto waits = [this] { return castWaits(place_); };
    return {
        {"Btn_Quit", press(&CastingPanel::Close)},
        {"Places", rows([] { return places; }, &CastingPanel::drawPlace)},
        {"Details", Trait{.draw = [this](Node node) { showSections(node, details()); }}},
        {"Costs", costs([this] { return castCost(place_); })},
        {"Btn_Cast", showsOnceRead([=] { return !waits(); }), press(&CastingPanel::cast),
         redPoint([this] { return canCast(place_); })},
        {"Btn_Cast/Text", label("OrnamentPanel_Cast")},
        {"Btn_Take", showsOnceRead(waits), press(&CastingPanel::takeCast)},
        {"Btn_Take/Text", label("OrnamentPanel_TakeCast")},
        {"Btn_Drop", showsWhile(waits), press([this] { decide(drops, "OrnamentPanel_AskDrop"); })},
        {"Btn_Drop/Text", label("OrnamentPanel_DropCast")},
    };
  }
  void enable() override {
    // Opening the panel is enough to count the casts as seen.
    markCastsSeen();
    redrawsOn(changed);
  }

  List<Section> details() const {
    // A place that has no slot yet is read as an empty one, so its first section has no lines.
    const auto slot = slotAt(place_).orEmpty();
    List<Section> all{
        castSection("OrnamentPanel_CastNow", line.props(slot.m_cast_prop, 1), slot.m_cast_skill)};
    if (castWaits(place_))
      all.push_back(
          castSection("OrnamentPanel_CastNew", line.props(slot.m_cast_prop_temp, 1), slot.m_cast_skill_temp));
    const CastGains gains = castGains(place_);
    all.push_back(castSection("OrnamentPanel_CastCan", gains.attributes, gains.skills));
    return all;
  }
  void drawPlace(Node row, int64_t index) {
    // Rows count from 0 and places from 1: row 0 is place 1.
    const int64_t place = index + 1;
    row.child("Name").setText(nameOfPlace(place));
    row.child("Chosen").setActive(place == place_);
    row.setRedPoint(canCast(place) || castWaits(place));
    row.onPress(whileHere([this, place] {
      place_ = place;
      redraw();
    }));
  }
  // Each check tells the player its own reason and ends there; the request goes out only when a
  // fit piece is worn and the costs are covered.
  void cast() {
    const auto piece = ornamentWornAt(place_);
    if (!piece) return say("OrnamentPanel_Empty");
    if (!isFitForCasting(*piece)) return CommonNotice::floatText(castLimit());
    if (hasAllOrShows(castCost(place_), "Shouhu13", wayBack())) changeCast(casts, place_);
  }

  void takeCast() {
    const auto slot = slotAt(place_).orEmpty();
    // Taking replaces what the place had. With neither attributes nor skills there is nothing to
    // lose, so no question is asked.
    if (slot.m_cast_prop.empty() && slot.m_cast_skill.empty()) changeCast(takes, place_);
    else decide(takes, "OrnamentPanel_AskTake");
  }
  void decide(CastAction action, std::string_view question) const {
    // The place is copied, so the answer applies to the place that was asked about, even if
    // another was chosen meanwhile. The panel itself is not captured.
    CommonNotice::askToConfirm(phrase(question), [action, place = place_] { changeCast(action, place); });
  }

  int64_t place_ = 1;
  // Has to stay below place_, because members are initialised in the order of their declaration
  // and this one is built from it.
  KeptChoice kept_{*this, "Places", place_};

 public:
  // Brings any number into the valid range: 0 becomes 1, and 9 becomes 6.
  void Show(int64_t place) { place_ = std::clamp<int64_t>(place, 1, places); }
};

}  // namespace

SCREEN(OrnamentCastingPanel, CastingPanel)

}  // namespace layer
