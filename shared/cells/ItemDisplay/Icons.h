#pragma once
#include <string>

#include "host/Node.h"

// Paths of textures, for Node::setTexture; "" where no table tells one.
namespace layer::ItemDisplay {

std::string itemTexture(std::string_view icon);  // as tables of items name them
std::string iconOfItem(int64_t itemId);          // a currency's type too
std::string skillTexture(int64_t skillId);
std::string buffTexture(int64_t buffId);
std::string careerHead(int64_t career);                   // the one that a player starts with
std::string fateHead(int64_t fateLevel, int64_t career);  // as fate has changed it
std::string talismanIcon(int64_t itemId);                 // its element

}  // namespace layer::ItemDisplay
