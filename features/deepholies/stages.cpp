/*
 * Tells where a holy stands on its way up and what holds it back. stageOf() reads the config row
 * of the holy's rank and grade; nextStage() and afterStage() both build on its result, so they
 * agree on the kind of step. openUnlocked() stands apart and presents a holy from its base row.
 */
#include "features/deepholies/stages.h"

#include "config/columns.h"
#include "host/Texts.h"
#include "shared/screens/ModelView.h"

namespace layer {

using ScriptCallHost::phrase;

namespace DeepHolyManager {

// A missing row comes back empty. stageOf() does its own lookup because it has to tell a missing
// row from one without conditions.
const DeepHolyAdvanceRow& stageRow(const Holy& holy) {
  return DeepHolyAdvanceData.Get(key(holy.m_holy_id, holy.m_rank, holy.m_grade)).orEmpty();
}

Stage stageOf(const Holy& holy) {
  constexpr int64_t scoreOfHoly = 1, starsOfPiece = 2;
  const auto row = DeepHolyAdvanceData.Get(key(holy.m_holy_id, holy.m_rank, holy.m_grade));
  // Without a row there is no next step, and the lack makes nextStage() refuse.
  if (!row) return {.lack = Stage::score};
  Stage stage{
      .next = row->Sort == 1   ? Stage::grade
              : row->Sort == 2 ? Stage::rank
                               : Stage::none,
      .hasConditions = !row->Condition.empty(),
      .holy = holy.m_holy_id,
      .held = holy.m_score};
  // Keeps the first lack; later ones don't replace it.
  auto lacks = [&](Stage::Lack lack) {
    if (!stage.lack) stage.lack = lack;
  };
  for (const auto& condition : row->Condition) {
    const auto [kind, holyOrPlace, least] = columns<3>(condition);
    if (stage.lack == Stage::score) break;  // the player reads only the first one that isn't met
    // A missing piece or star doesn't end the loop, so a later score condition still fills in its
    // numbers. With {2, 3, 5} and then {1, 4, 900}, and place 3 empty, the lack stays `piece`,
    // while `needed` becomes 900 for holy 4.
    if (kind == scoreOfHoly) {
      const Holy neededHoly = holyOf(holyOrPlace);
      stage.holy = holyOrPlace;
      stage.needed = least;
      stage.held = neededHoly.m_score;
      // The condition may name another holy, and a locked one fails it whatever its score is.
      if (!neededHoly.isUnlocked || neededHoly.m_score < stage.needed) lacks(Stage::score);
    } else if (kind == starsOfPiece && !stage.lack) {
      stage.place = holyOrPlace;
      stage.least = least;
      const DeepHolyPiece* piece = spotAt(holy.m_holy_id, stage.place).piece;
      if (!piece) lacks(Stage::piece);
      else if (piece->m_star < stage.least) lacks(Stage::stars);
    }
  }
  return stage;
}

Raise nextStage(const Holy& holy) {
  const Stage stage = stageOf(holy);
  // `most` is 1 while there is a step and 0 after the last one.
  Raise next{.most = stage.next != Stage::none, .allowed = holy.isUnlocked && !stage.lack};
  if (stage.lack)
    next.why = phrase(
        str("DeepHoly_Text", stage.lack == Stage::piece   ? 64
                             : stage.lack == Stage::stars ? 63
                                                          : 62));
  return next;
}

// Works on a copy. A rank step starts again at grade 1: rank 2 grade 10 becomes rank 3 grade 1,
// while a grade step leads from grade 4 to 5.
Holy afterStage(const Holy& holy) {
  Holy after = holy;
  if (stageOf(holy).next == Stage::rank) {
    ++after.m_rank;
    after.m_grade = 1;
  } else {
    ++after.m_grade;
  }
  return after;
}
std::string stageName(const Holy& holy) {
  return phrase("{0}{1}", rankName(holy.m_rank), phrase(str("DeepHoly_HolyGrade_", holy.m_grade)));
}

namespace {
const Screen<ModelPresentation> DeepHolyUnlockPanel{
    .path = ModelPresentation::screen, .name = "DeepHolyUnlockPanel", .chain = 120, .layer = 2};
}

// For a holy without a row the panel still opens, with an empty name and no model, so `back` is
// handed over in that case too.
void openUnlocked(int64_t holy, Callback<> back) {
  const auto row = DeepHolyBaseData.Get(holy);
  List<int64_t> model = row.orEmpty().model;
  if (!model.empty()) model = {model[0]};  // the other values are for the main screen
  DeepHolyUnlockPanel.Open(
      {.title = phrase("DeepHoly_Text24"),
       .name = row ? holyName(holy) : std::string(),
       .model = model,
       .showType = ModelPurpose::DeepHoly_Get,
       .effect = "Prefabs/VFX/UI/Fx_UI_ArtifactGet_tongyong",
       .closed = std::move(back)});
}

}  // namespace DeepHolyManager
}  // namespace layer
