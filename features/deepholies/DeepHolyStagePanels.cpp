/*
 * Runs the two screens through which a holy rises by a stage: one compares the present stage with
 * the next and sends the request, the other celebrates the result. Both work on copies of the holy
 * instead of the live state, so the first must be shown again to pick up a change. The copy taken
 * when the request goes out is what the second screen compares with, because the state may already
 * have moved on by the time of the reply. Leaving the celebration opens the first screen again for
 * the same holy.
 */
#include "core/textAndNumbers.h"
#include "features/deepholies/stages.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/models/ShownFigures.h"
#include "shared/notices/CommonNotice.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace DeepHolyManager;
using ScriptCallHost::phrase;

namespace {

// What the next stage of a holy needs and gives. Takes the id of the holy.
const Screen<int64_t> DeepHolyStagePanel{
    .path = "ui/DeepHolyPanel/DeepHolyUpPanel", .chain = 300, .layer = 2, .later = true};
// Celebrates a stage that was reached, with what it has brought. Takes the holy as it was before.
const Screen<Holy> DeepHolyStageReachedPanel{
    .path = "ui/DeepHolyPanel/DeepHolyUpSuccessPanel", .chain = 300, .layer = 2, .later = true};

// An attribute is a list of its id and its value. If the value is missing the text is empty, which
// lets rows without a counterpart be drawn blank.
std::string valueOf(const List<int64_t>& attribute) {
  return attribute.size() < 2 ? std::string() : Prefabs::attributeValueText(attribute[0], attribute[1]);
}
std::string nameOf(const List<int64_t>& attribute) {
  return attribute.empty() ? std::string() : ItemDisplay::attributeName(attribute[0]);
}
// Both stages list the same attributes in the same order.
List<int64_t> entryOf(const Rows& attributes, int64_t index) {
  // An index past the end gives an empty attribute, for which nameOf() and valueOf() return empty
  // texts.
  return index < attributes.size() ? attributes[index] : List<int64_t>();
}

class StagePanel final : public PanelScript {
  Controls controls() override {
    // Used once as it is and once negated, so exactly one of "Both" and "Only" shows. A next stage
    // without attributes counts as none here.
    auto hasNext = [this] { return isRising() && !stageRow(afterStage(holy_)).Attr.empty(); };
    return {
        {"Title", label("DeepHoly_Text61")},
        {"Btn_Quit", press(&StagePanel::Close)},
        {"Holies", copies("Holy", allHolies, &StagePanel::drawHead)},
        {"Level", says([this] { return rankAndGrade(holy_); })},
        {"Condition", says(&StagePanel::condition)},
        {"Only", showsWhile(std::not_fn(hasNext))},
        {"Only/Level", says([this] { return stageName(holy_); })},
        {"Both", showsWhile(hasNext)},
        {"Both/Now", says([this] { return stageName(holy_); })},
        {"Both/Next", says([this] { return stageName(afterStage(holy_)); })},
        {"Attributes", copies(
                           "Attribute", [this] { return stageRow(holy_).Attr; }, &StagePanel::drawAttribute)},
        {"Btn_Up/Text", says([this] {
           return phrase(stageOf(holy_).next == Stage::rank ? "DeepHoly_Text51" : "DeepHoly_Text49");
         })},
        {"Btn_Up", press(&StagePanel::grow), showsWhile(&StagePanel::isRising),
         redPoint([this] { return nextStage(holy_).can(); })},
    };
  }
  void awake() override { on(&StagePanel::GS2U_DeepHolyAdvanceRet); }
  void enable() override { effect_.play("Prefabs/VFX/UI/Fx_UI_shengwujingjie", child("Effect")); }
  void disable() override { effect_.end(); }

  // A locked holy isn't rising even if it has stages left, which hides the button and empties the
  // columns of the next stage.
  bool isRising() const { return holy_.isUnlocked && !nextStage(holy_).isFull(); }
  // Tries the cases in order: nothing lacking and no next stage, no conditions, a condition on a
  // place's piece, and last a condition on score. The order matters, as the later branches rely on
  // the earlier ones having returned.
  std::string condition() const {
    const Stage stage = stageOf(holy_);
    if (!stage.lack && stage.next == Stage::none) return phrase("DeepHoly_Text52");
    if (!stage.hasConditions) return "";
    const bool asksForStars = stage.lack == Stage::stars || (!stage.lack && stage.next == Stage::rank);
    // The condition on the piece is chosen when stars are lacking, when nothing is lacking and a
    // rank comes next, or when no score is needed. The text names the worn piece, or the place if
    // it is empty.
    if (stage.place && (asksForStars || !stage.needed)) {
      const DeepHolyPiece* piece = spotAt(holy_.m_holy_id, stage.place).piece;
      return phrase(
          "DeepHoly_Text50", stage.least,
          piece ? ScriptCallHost::GetItemName(piece->m_cfg_id) : placeName(stage.place));
    }
    // Both numbers share one colour: if the score is what is lacking, with 300 held and 500
    // needed, both are red.
    const auto& colour = stage.lack == Stage::score ? Markup::inRed : Markup::inGreen;
    return phrase("DeepHoly_Text48", holyName(stage.holy), colour(stage.held), colour(stage.needed));
  }

  void drawHead(Node head, int64_t id) {
    const bool isUnlocked = holyOf(id).isUnlocked;
    head.child("Name").setText(holyName(id));
    head.child("Icon").setTexture("Textures/png/itemicon/" + DeepHolyBaseData.Get(id).orEmpty().HeadPic);
    head.child("Chosen").setActive(id == holy_.m_holy_id);
    head.child("Lock").setActive(!isUnlocked);
    // A locked holy is listed but can't be chosen. Pressing the one already chosen does nothing,
    // which avoids loading its model again.
    head.setEnabled(isUnlocked);
    head.onPress(whileHere([=, this] {
      if (id != holy_.m_holy_id) Show(id);
    }));
  }
  // Rows follow the present stage, and the next stage's attribute is found by index alone, so the
  // two lists must keep the same order.
  void drawAttribute(Node row, const List<int64_t>& now, int64_t index) const {
    const auto next = isRising() ? entryOf(stageRow(afterStage(holy_)).Attr, index) : List<int64_t>();
    row.child("Name").setText(nameOf(now));
    row.child("Now").setText(valueOf(now));
    row.child("NextName").setText(nameOf(next));
    row.child("Next").setText(valueOf(next));
  }

  void grow() {
    const Raise next = nextStage(holy_);
    if (!next.allowed) return CommonNotice::floatText(next.why);
    // The holy is remembered only if the request was sent, and before the reply can change
    // anything. It stays put when the player then chooses another holy.
    if (send(msg::U2GS_DeepHolyAdvance{{holy_.m_holy_id}})) raised_ = holy_;
  }
  // If holy 2 was raised and 3 is chosen by now, a reply for 2 still leads to the celebration of
  // 2. A reply for a holy that wasn't raised from here only shows the chosen one afresh, and an
  // error leaves the panel as it is.
  void GS2U_DeepHolyAdvanceRet(const msg::GS2U_DeepHolyAdvanceRet& reply) {
    if (reply.m_err_code) return;
    // The request may be older than this screen, and by now another holy may be chosen.
    if (reply.m_holy_id != raised_.m_holy_id) return Show(holy_.m_holy_id);
    const Holy before = raised_;
    Close();
    DeepHolyStageReachedPanel.Open(before);
  }

  Holy holy_, raised_;
  ShownFigures figures_{*this};
  Effect effect_;

 public:
  void Show(int64_t id) {
    // Read afresh on each call, so showing the same holy again also refreshes it. If no holy is
    // unlocked, the loop changes nothing and the locked one stays.
    holy_ = holyOf(id);
    for (int64_t holyId : allHolies())  // a jump may ask for a locked one: then the first unlocked one shows
      if (!holy_.isUnlocked && holyOf(holyId).isUnlocked) holy_ = holyOf(holyId);
    // Uses holy_ rather than id, since the loop may have put another holy in its place.
    figures_.showPlaced(
        child("ModelNode"), placedModel(DeepHolyBaseData.Get(holy_.m_holy_id).orEmpty().model2));
    redraw();
  }
};

class StageReachedPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DeepHoly_Text53")},
        {"Notice", label("AutoExport1200")},
        {"Btn_Quit", quits([this] {
           // Copied before Close(), so that reopening doesn't depend on this panel's fields
           // afterwards.
           const int64_t holy = before_.m_holy_id;
           Close();
           openNextStage(holy);
         })},
        {"Level/Now", says([this] { return stageName(before_); })},
        {"Level/New", says([this] { return stageName(after_); })},
        {"Score/Now", says([this] { return phrase("DeepHoly_Text54", before_.m_score); })},
        {"Score/New", says([this] { return math::sum(before_.m_score, gain()); })},
        {"Score/Gain", says([this] { return str("(+", gain(), ")"); })},
        {"Attributes",
         copies(
             "Attribute", [this] { return stageRow(before_).Attr; }, &StageReachedPanel::drawAttribute)},
    };
  }
  // The gain is the difference between the two stages' rows, not between two totals. With rows of
  // 100 and 150 and a holy's score of 820, the screen shows 820, 870 and (+50).
  int64_t gain() const { return math::difference(stageRow(after_).Score, stageRow(before_).Score); }
  void drawAttribute(Node row, const List<int64_t>& now, int64_t index) const {
    const auto next = entryOf(stageRow(after_).Attr, index);
    row.child("Now").setText(phrase("{0}{1}", nameOf(now), valueOf(now)));
    row.child("New").setText(phrase("{0}{1}", nameOf(next), valueOf(next)));
    // A gain needs a value on both sides. From 40 to 55 it is 15, formatted like the attribute
    // itself; an attribute that only one stage has gets no gain.
    row.child("Gain").setText(
        now.size() < 2 || next.size() < 2
            ? std::string()
            : str("(+", Prefabs::attributeValueText(next[0], math::difference(next[1], now[1])), ")"));
  }

  Holy before_, after_;
  ShownFigures figures_{*this};

 public:
  void Show(const Holy& before) {
    before_ = before;
    // The new stage is worked out from the old one, so the celebration doesn't depend on whether
    // the holy's news has arrived yet.
    after_ = afterStage(before);
    figures_.showPlaced(
        child("ModelNode"), placedModel(DeepHolyBaseData.Get(before.m_holy_id).orEmpty().model));
  }
};

}  // namespace

// The screen's constant is local to this file, so this function is the way for other code to open
// it.
void DeepHolyManager::openNextStage(int64_t holy) { DeepHolyStagePanel.Open(holy); }

SCREEN(DeepHolyStagePanel, StagePanel)
SCREEN(DeepHolyStageReachedPanel, StageReachedPanel)

}  // namespace layer
