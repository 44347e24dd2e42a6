/*
 * Draws a ranking as part of a screen: a sorted and shortened list, a text for when it is empty
 * and, if the definition provides it, the player's own line. Counting the list's rows fetches the
 * places anew through readPlaces(), and the rows are then drawn from places_. The count therefore
 * has to come before the drawing, which also relies on first_ for the bars. Listed rows and the
 * own line share draw(), unless the definition draws that line itself.
 */
#include "shared/screens/RankPage.h"

#include "host/Texts.h"
#include "shared/cells/Markup.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Heads.h"

namespace layer {
namespace {
constexpr int64_t lastMedalRank = 3;
bool hasMedal(int64_t rank) { return 1 <= rank && rank <= lastMedalRank; }

void lookAtPlayer(int64_t playerId) {
  if (playerId == PlayerInfo::me().id) say("你不能与自己交互");
  else CommonUI::showPlayer(playerId);
}
}  // namespace

// With the usual medals, rank 2 shows the picture "Atlas36/36_icon_PaiMing2" and an empty number,
// rank 7 shows "7" without a medal, and 0 or less shows `unranked`.
void showPlace(
    Node row, int64_t rank, std::string_view medals, std::string_view unranked, std::string_view medal) {
  row.child(medal).setActive(hasMedal(rank));
  if (hasMedal(rank)) row.child(medal).setSprite(str(medals, rank));
  row.child("Rank").setText(hasMedal(rank) ? "" : rank > 0 ? str(rank) : unranked);
}

Ranker Ranker::ofDamage(int64_t rank, std::string name, int64_t damage, int64_t playerId) {
  return {
      .rank = rank,
      .playerId = playerId,
      .name = std::move(name),
      .values = {ScriptCallHost::GetNumberString(damage)},
      .amount = double(damage)};
}

RankPage::RankPage(Page& owner, std::string_view path, Definition definition)
    : Page(owner, path), definition_(std::move(definition)) {
  turnOn(true);
}

Controls RankPage::controls() {
  return {
      {"List", rows(
                   [this] {
                     readPlaces();
                     return places_.size();
                   },
                   [this](Node row, int64_t index) {
                     // The index starts at 0, so the first, third and fifth rows are shaded.
                     // Without `shades` the node isn't looked up at all.
                     if (definition_.shades) row.child("Shade").setActive(index % 2 == 0);
                     draw(row, places_[index]);
                   })},
      {"Nobody", showsWhile([this] { return places_.empty(); }), label("RankPage_Nobody")},
      {"Self", !definition_.mine ? hidden() : Trait{.draw = [this](Node row) {
         Ranker mine = definition_.mine();
         mine.playerId = 0;  // nobody looks at themselves
         if (definition_.drawMine) definition_.drawMine(row, mine);
         else draw(row, mine);
       }}},
  };
}

void RankPage::readPlaces() {
  places_ = definition_.places();
  // Ranks of 0 or less count as the largest number and go last: 2, 0, 1 becomes 1, 2, 0. Equal
  // ranks keep the order in which they came. Sorting has to precede the cut below, or good places
  // could be dropped.
  std::ranges::stable_sort(
      places_, {}, [](const Ranker& ranker) { return ranker.rank > 0 ? ranker.rank : INT64_MAX; });
  if (places_.size() > definition_.most) places_.resize(definition_.most);
  first_ = places_.empty() ? 0 : places_[0].amount;
}

void RankPage::draw(Node row, const Ranker& ranker) {
  showPlace(row, ranker.rank, definition_.medals, definition_.unranked);
  row.child("Name").setText(ranker.sex ? Markup::inSexColour(*ranker.sex, ranker.name) : ranker.name);
  // The count only grows. After a row with three values, a row with one still clears "Value2" and
  // "Value3".
  columns_ = std::max(columns_, ranker.values.size());
  for (int64_t i = 0; i < columns_; ++i)
    row.child(str("Value", i + 1)).setText(i < ranker.values.size() ? ranker.values[i] : "");
  if (definition_.bars) {
    const Node bar = row.child("Bar");
    // Ranks 1 to 3 have bar pictures ending in 01 to 03; all other rows, unlisted ones included,
    // share 04.
    bar.setSprite(str("Atlas36/H36_ln_JinDuTiao_0", hasMedal(ranker.rank) ? ranker.rank : lastMedalRank + 1));
    // An amount of 50 against a first one of 200 fills 0.25. The clamp matters because the first
    // row is first by rank, not by amount, and the own line may exceed it. A first amount of 0
    // leaves the bar empty instead of dividing by it.
    bar.setFill(first_ > 0 ? std::clamp(ranker.amount / first_, 0.0, 1.0) : 0);
  }
  // The callback keeps a copy of the id, as `ranker` may be a local of the "Self" line or an
  // element that the next readPlaces() replaces.
  row.onPress(ranker.playerId ? Callback<>([id = ranker.playerId] { lookAtPlayer(id); }) : Callback<>());
  definition_.more(row, ranker);
}

}  // namespace layer
