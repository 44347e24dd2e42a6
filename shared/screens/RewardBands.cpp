/*
 * Lists bands of places or scores with their rewards, drawing a copy of the row "Band" for each
 * band that the function bands_ returns.
 */
#include "shared/screens/RewardBands.h"

#include "shared/screens/ItemCells.h"

namespace layer {

RewardBands::RewardBands(Page& owner, std::string_view path, Function<List<RewardBand>()> bands, More more)
    : Page(owner, path), bands_(std::move(bands)), more_(std::move(more)) {
  turnOn(true);
}

Controls RewardBands::controls() {
  return {
      {"Band", hidden()},
      {"List", copies("Band", bands_, &RewardBands::draw)},
  };
}

void RewardBands::draw(Node row, const RewardBand& band) const {
  row.child("Name").setText(band.name);
  row.child("Range").setText(band.range);
  row.child("Sprite").setActive(!band.sprite.empty());
  if (!band.sprite.empty()) row.child("Sprite").setSprite(band.sprite);
  showItemCells(row.child("Rewards"), band.rewards);
  row.child("Mine").setActive(band.isMine);
  // Runs last, so it can change what was set above.
  more_(row, band);
}

}  // namespace layer
