#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "host/Callback.h"
#include "host/Node.h"

// Cells that look the same on every screen.
namespace Prefabs {

// Cells of the common prefabs, filled and put under the parent.
Node addItem(
    Node parent, int64_t itemId, std::optional<int64_t> count = {},
    bool isLock = true);  // empty when there is no such item
Node addCoin(Node parent, int64_t type, int64_t count);
void addBuff(Node parent, int64_t buffId);
Node addFullHero(Node grid, int64_t heroId, int64_t chara, int64_t stars, int64_t awakenLevel = 0);
Node addFullMount(
    Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars, bool isBattle = false,
    int64_t awakenLevel = 0);
Node addFetterMount(Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars, bool isBattle);
Node addChatEmotion(Node parent, int64_t emotionId);
void addResultName(Node parent, std::string_view name, int64_t battleValue);
void addGetMountPrefab(Node parent, Callback<> close = {});  // invites to draw for a mount

// Widgets of a cell that a screen has already; those that it hasn't are left out.
struct Cell {
  Node icon = {}, character = {}, count = {}, name = {};
  Node stars = {}, stars2 = {};  // strips; the second one holds the stars of a mount above the fifth
};
void setItem(const Cell& cell, int64_t itemId, std::optional<int64_t> count = {}, int64_t quality = 0);
void setArtifact(
    const Cell& cell, int64_t itemId, int64_t character, std::optional<int64_t> count = {},
    std::string_view name = {}, int64_t quality = 0);
void setHero(const Cell& cell, int64_t heroId, int64_t chara, int64_t stars);
void setHeroStar(Node strip, int64_t stars);
void setHeroUnCharacter(Node cell, int64_t itemId, std::string_view name);  // without its quality
void setMount(const Cell& cell, int64_t mountId, std::optional<int64_t> quality, int64_t stars);
void setMountStar(Node strip, Node strip2, int64_t stars);
void setSex(Node image, int64_t sex);  // 0 a man, 1 a woman, 2 unknown
void setVIP(Node image, int64_t vipLevel, double scale = 1);

}  // namespace Prefabs
