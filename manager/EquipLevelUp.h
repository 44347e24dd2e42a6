#pragma once
#include <cstdint>

#include "CommonClass/Screen.h"
#include "core/notBuilt.h"

// Ways into the older screens of equipment.
namespace EquipLevelUp {

// The pages of the character: 1 transformation, 2 skills, 3 fashion, 4 the cloak.
struct CareerPage {
  int64_t page = 1;
  bool show = false;
  Callback<> back = {};
  int64_t extra = 0;  // the career of a cloak
};
inline const Screen<CareerPage> ChangeCareerMainPanel{.path = "ui/ChangeCareer/ChangeCareerMainPanel",
                                                      .chain = 101};
inline void OpenChangeCareerPanel(int64_t page, bool show, Callback<> back = {}, int64_t extra = 0) {
  ChangeCareerMainPanel({page, show, std::move(back), extra});
}

// The recipes: at the one of a product, or a group of a menu. Menu 1 combines realms.
struct BlendPlace {
  int64_t productId = 0;        // 0: where the player last was
  int64_t menu = 0, group = 0;  // a menu: there instead
  Callback<> closed = {};
};
inline const Screen<BlendPlace> BlendScreen{.path = "ui/BlendSystem/BlendPanel", .chain = 1500};
inline void BlendPanel(int64_t productId, Callback<> closed = {}) {
  BlendScreen({.productId = productId, .closed = std::move(closed)});
}
inline void BlendPanelByType(int64_t menu, int64_t group, Callback<> closed = {}) {
  BlendScreen({.menu = menu, .group = group, .closed = std::move(closed)});
}

// Where the piece of a position is strengthened or refined.
inline void GoSTByPos(int64_t /*position*/) { notBuilt(); }
inline void GoREByPos(int64_t /*position*/) { notBuilt(); }
inline void GoSTN2N(int64_t /*level*/) { notBuilt(); }  // the piece that is closest below that level
inline void GoREN2N(int64_t /*level*/) { notBuilt(); }

}  // namespace EquipLevelUp
