#pragma once
#include "screens/Page.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// Some places of a ranking, or scores of a season, with the rewards for them.
struct RewardBand {
  int64_t id = 0;  // for `more`, which draws further things into the row
  std::string name = {}, range = {};
  std::string sprite = {};  // in place of a text, such as the medals of the first three
  List<ItemCellData> rewards = {};
  bool isMine = false;  // the player has such a place now
};

// Such bands as a part of any screen:
//
//   RewardBands bands{*this, "Bands", seasonRewards};
class RewardBands final : public Page {
 public:
  using More = Callback<Node, const RewardBand&>;  // what else stands in a row
  RewardBands(Page& owner, std::string_view path, Function<List<RewardBand>()> bands, More more = {});

 private:
  Controls controls() override;
  void draw(Node row, const RewardBand& band) const;

  const Function<List<RewardBand>()> bands_;
  const More more_;
};

}  // namespace layer
