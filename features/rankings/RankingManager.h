#pragma once
#include "config/Chains.h"
#include "core/Registered.h"
#include "screens/Screen.h"
#include "shared/screens/RankPage.h"

// One screen with the rankings of many features. Its pages, and the lists on each, are numbered from 1.
namespace layer::RankingManager {

// The page of contests, and the lists that stand there.
inline constexpr int64_t contests = 2;
enum Contest : int64_t {
  ofArena = 1,
  ofDuels = 3,
  ofDuelsAcross,  // with the players of all servers
  ofRing,
  ofRingAcross,
  ofBorder = 9,
  ofGodBattlefield = 12,
  ofLadder = 14
};

struct RankingVisit {
  int64_t page = 1, list = 1;  // if the page has no such list, its first one shows
  Callback<> back = {};
};
inline const Screen<RankingVisit> RankingMainPanel{
    .path = "ui/RankingPanel/RankingMainPanel", .chain = Chains::rankingScreens};
inline void openRanking(int64_t page, int64_t list, Callback<> back = {}) {
  RankingMainPanel.Open({page, list, std::move(back)});
}

// A list that isn't among the server's rankings. Its feature declares it in its own source:
//
//   const RankingManager::OwnList ranking{
//       {.page = contests, .list = ofLadder, .places = rivals, .button = "Duel", .press = duel}};
struct OwnList : Registered<OwnList> {
  struct Definition {
    int64_t page = 1, list = 1;
    Callback<> ask = {};                   // asks the server, as the player comes to the list and each day
    Function<List<Ranker>()> places = {};  // not given: only the player's own is told
    Function<Ranker()> mine = {};          // the player's own line, where it doesn't follow from the places
    std::string_view button = {};          // a text's key: each row but the player's own has such a button
    Callback<const Ranker&> press = {};
    std::string_view event = {};  // is raised when the list has changed
  };
  explicit OwnList(Definition definition, std::source_location at = std::source_location::current())
      : Registered(at), definition(std::move(definition)) {}

  static const Definition& of(int64_t page, int64_t list) {
    static const Definition none;
    for (const OwnList* own : all())
      if (own->definition.page == page && own->definition.list == list) return own->definition;
    return none;
  }

  const Definition definition;
};

}  // namespace layer::RankingManager
