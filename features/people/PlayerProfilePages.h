#pragma once
#include <array>

#include "host/Pattern.h"
#include "schema/PlayerProfileManager.h"
#include "shared/cells/ItemCellData.h"
#include "shared/screens/Effect.h"
#include "shared/screens/TabStrip.h"

namespace layer {

// The parts of the screens that show what PlayerProfileManager knows of another player.

void showHead(Node place);
void showFacts(Node place);  // name, level, guild, partner and ranks
Pattern figureOf(const msg::PlayerBattleRecord& player);

// Whether all links of this piece with others are active, by what the player wears and has in the soul links.
bool isFullyLinked(const msg::PlayerBattleRecord& player, int64_t itemId);

// Eight pieces of equipment or eight artifacts, and what lies in the soul links.
class WornPage final : public Page {
 public:
  static constexpr int64_t places = 8;
  WornPage(Page& owner, std::string_view path, const bool& showsArtifacts)
      : Page(owner, path), showsArtifacts_(showsArtifacts) {}

 private:
  struct Slot {
    ItemCellData item = {};
    std::string effect = {};  // shines around a piece whose links are all active
  };
  using Slots = std::array<Slot, places>;
  Slots slots() const;
  Controls controls() override;
  void disable() override { effects_.end(); }

  const bool& showsArtifacts_;
  Effects effects_;
};

// Tabs with the player's cloak, fashions, mounts, wings and talismans. One for holy seals stays empty, as the
// server doesn't tell of them.
class CollectionsPage final : public Page {
 public:
  using Page::Page;
  void openFirstTab();  // whenever the screen shows another player

 private:
  Controls controls() override;
  void awake() override;
  void draw(Node area);

  TabStrip tabs_{*this, "Pages"};
};

// The heroes who fight for the player, those who assist them, and the bonds of each with others.
class LineUpPage final : public Page {
 public:
  using Page::Page;

 private:
  Controls controls() override;
  void drawPosition(Node row, int64_t position);
};

}  // namespace layer
