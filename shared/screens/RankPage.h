#pragma once
#include <optional>

#include "screens/Page.h"

namespace layer {

// Draws a place in a ranking: a medal for the first three, otherwise its number, or `unranked` for 0. The
// medals' pictures are called `medals` and the place; `medal` is the node for them.
inline constexpr std::string_view usualMedals = "Atlas36/36_icon_PaiMing";
void showPlace(
    Node row, int64_t rank, std::string_view medals = usualMedals, std::string_view unranked = "-",
    std::string_view medal = "Medal");

// One row of a ranking. A tap on it shows the player.
struct Ranker {
  int64_t rank = 0, playerId = 0;   // rank 0: not listed
  std::string name = {};            // safe to show, as names arrive
  List<std::string> values = {};    // one for each further column
  double amount = 0;                // how long the bar is, if the page has bars
  std::optional<int64_t> sex = {};  // colours the name
  int64_t serverId = 0;             // in rankings of servers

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
    Function<Ranker()> mine = {};                 // the line "Self" below the list
    Callback<Node, const Ranker&> drawMine = {};  // draws that line, where its parts have names of their own
    bool bars = false;                            // full for the first one's amount
    bool shades = false;                          // every other row has a background
    int64_t most = 100;                           // rows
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
  int64_t columns_ = 0;  // the most values that a row has had here: those that the next one lacks are emptied
};

}  // namespace layer
