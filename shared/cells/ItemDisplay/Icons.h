#pragma once
#include <string>

#include "host/Node.h"

// Paths of textures, for Node::setTexture; "" if no table tells one.
namespace layer::ItemDisplay {

std::string itemTexture(std::string_view icon);  // for an icon's name in a table of items
std::string iconOfItem(int64_t itemId);          // also for a currency's type
std::string skillTexture(int64_t skillId);       // an unknown skill has a picture, too
std::string buffTexture(int64_t buffId);
std::string careerHead(int64_t career);                   // the head that a player begins with
std::string fateHead(int64_t fateLevel, int64_t career);  // the head that comes with a level of their fate

std::string talismanIcon(int64_t itemId);  // for Node::setSprite: the picture of the talisman's element

}  // namespace layer::ItemDisplay
