#pragma once
#include <optional>

#include "screens/Page.h"

namespace layer {

// A place in a ranking: a medal for the first three, else its number, or a text where there is none. Their pictures end
// with the place.
inline constexpr std::string_view usualMedals = "Atlas36/36_icon_PaiMing";
void showPlace(
    Node row, int64_t rank, std::string_view medals = usualMedals, std::string_view unranked = "-");

// Who stands where. A tap shows that player.
struct Ranker {
  int64_t rank = 0, playerId = 0;  // rank 0: not listed
  std::string name = {};           // as they wrote it
  List<std::string> values = {};
  double amount = 0;                // for the bars
  std::optional<int64_t> sex = {};  // colours the name
  int64_t serverId = 0;             // where servers are ranked

  // One of those who hurt a boss, as many records list them.
  static Ranker ofDamage(int64_t rank, std::string name, int64_t damage, int64_t playerId = 0);
};

// A ranking, as a part of any screen:
//
//   RankPage ranks{*this, "Ranks", {.places = rankers, .mine = myself}};
class RankPage final : public Page {
 public:
  struct Definition {
    Function<List<Ranker>()> places;
    Function<Ranker()> mine = {};  // the line "Self" below the list
    bool bars = false;             // each against the first one's amount
    bool shades = false;           // every other row has a background
    int64_t most = 100;
    std::string_view medals = usualMedals, unranked = "-";
    Callback<Node, const Ranker&> more = {};  // what else stands in a row: a mark, a button
  };
  RankPage(Page& owner, std::string_view path, Definition definition);

 private:
  Controls controls() override;
  void readPlaces();
  void draw(Node row, const Ranker& ranker);

  const Definition definition_;
  List<Ranker> places_;
  double first_ = 0;     // the first one's amount
  int64_t columns_ = 0;  // that any list here has told: what the next one lacks is emptied
};

}  // namespace layer
