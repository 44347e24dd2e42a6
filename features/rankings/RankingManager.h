#pragma once
#include "config/UISceneChainDef.h"
#include "screens/Screen.h"

// The rankings of many features on one screen, by page and list from 1 on.
namespace RankingManager {

struct Wanted {
  int64_t page = 1, list = 1;  // without such a list it is the page's first
  Callback<> back = {};
};
inline const Screen<Wanted> RankingMainPanel{
    .path = "ui/RankingPanel/RankingMainPanel", .chain = UISceneChainDef::RankingChain};
inline void OpenRankingMainPanel(int64_t page, int64_t list, Callback<> back = {}) {
  RankingMainPanel.Open({page, list, std::move(back)});
}

}  // namespace RankingManager
