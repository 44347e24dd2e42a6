#pragma once
#include "features/ladder/King1V1Manager.h"

// Shared by the sources of the ladder.
namespace King1V1Manager {

msg::KingSeason* told();  // for answers that change it; nothing before the server told of it
void tell();              // redraws the open screens

// The main screen, and its page for the regular stage.
struct Opened {
  bool fromFight = false;  // then matching goes on by itself
  Callback<> back = {};
};
inline const Screen<Opened> King1V1MainPanel{
    .path = "ui/1V1KingPanel/King1V1MainPanel", .chain = chain, .later = true};
inline const Screen<bool> RegularSeason1V1MainPanel{// whether matching goes on by itself
                                                    .path = "ui/1V1KingPanel/RegularSeason1V1MainPanel",
                                                    .chain = chain + 1,
                                                    .layer = 1};

}  // namespace King1V1Manager
