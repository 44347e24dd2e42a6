#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "host/Callback.h"
#include "host/Node.h"

// Builders that make the same thing look the same on every screen.
namespace Prefabs {

// Cells of the common prefabs, filled and put under the parent.
Node addItem(Node parent, int64_t itemId, std::optional<int64_t> count = {}, bool isLock = true);
Node addCoin(Node parent, int64_t type, int64_t count);
void addBuff(Node parent, int64_t buffId);
Node addFullHero(Node grid, int64_t heroId, int64_t chara, int64_t stars, int64_t awakenLevel = 0);
Node addFullMount(Node grid, int64_t mountId, std::optional<int64_t> quality, int64_t stars,
                  bool isBattle = false, int64_t awakenLevel = 0);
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
void setArtifact(const Cell& cell, int64_t itemId, int64_t character, std::optional<int64_t> count = {},
                 std::string_view name = {}, int64_t quality = 0);
void setHero(const Cell& cell, int64_t heroId, int64_t chara, int64_t stars);
void setHeroStar(Node strip, int64_t stars);
void setHeroUnCharacter(Node cell, int64_t itemId, std::string_view name);  // without its quality
void setMount(const Cell& cell, int64_t mountId, std::optional<int64_t> quality, int64_t stars);
void setMountStar(Node strip, Node strip2, int64_t stars);
void setSex(Node image, int64_t sex);  // 0 a man, 1 a woman, 2 unknown
void setVIP(Node image, int64_t vipLevel, double scale = 1);

// Text colours with their outlines, 1 to 9.
enum Style { selectedTab = 1, tab = 2, equipmentTab = 5, selectedEquipmentTab = 7, inactiveTitle = 9 };
void setTextAndOutlineColor(Node text, int64_t style);

// Texts in the colour of an item quality from 0 to 5, with "+2" behind them for the quality's level 2. The
// light palette is for dark grounds.
std::string addColorByCharacter(std::string_view text, int64_t character = 0, int64_t level = 0);
std::string addLightColorByCharacter(std::string_view text, int64_t character = 0, int64_t level = 0);
std::string addSpecialColorByCharacter(std::string_view text, int64_t character = 0, int64_t level = 0);
std::string addColorByItemDataID(std::string_view text, int64_t itemId, int64_t level = 0);
std::string addColorByHeroCharacter(std::string_view text, int64_t heroId, int64_t chara);
std::string addCharacterName(int64_t heroId, int64_t chara);  // of the quality
std::string addLightColorByFateLevel(std::string_view text, int64_t fateLevel, int64_t level = 0);
std::string addColorByFateLevel(std::string_view text);  // of players' names

std::string formatNumberStr(int64_t number);  // "12万" from 100000 on
std::string getHeroStarStr(int64_t stars);
std::string getRaceString(int64_t race);
std::string getHeroTypeString(int64_t type);

// "3/5" or "5", green when it is enough.
std::string getCostStr(int64_t needs, int64_t owns, bool withOwn = false, bool swapsColours = false);
void formatCostStr(Node text, int64_t needs, int64_t owns, bool withOwn = false);
void formatCostCoinStr(Node text, int64_t coinType, int64_t needs, bool withOwn = false);

// An attribute's value as players read it: some attributes are shares.
std::string getAttrStr(int64_t attributeId, int64_t value);
double getAttrValue(int64_t attributeId, int64_t value);

int64_t getHeroSyntCount(int64_t heroId);  // the pieces that make a hero
int64_t getMountSyntCount(int64_t mountId);

enum SkillType { skill = 1, skillFix, attribute };
std::string GetSkillIcon(int64_t type, int64_t id);

}  // namespace Prefabs
