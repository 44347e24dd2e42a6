#pragma once
#include "core/List.h"
#include "host/Node.h"

namespace layer {

// A 3D model to show on a screen. configId is a thing's id in its own table, such as MonsterBase, and the
// host knows which model belongs to it; for `model` it is the row of the table Model.
struct Pattern {
  enum Kind {
    model,
    localPlayer,  // as they look now, also in the set of the elder gods
    player,
    hero,
    npc,
    monster,
    mount,
    wing,
    pet,
    dragon,
    godWeapon,
    horcrux,
    holy,
    guard,
    dragonGear
  };
  Kind kind = model;
  int64_t configId = 0;
  double scale = 1;
  bool autoRelease = true;  // it is released together with the screen
  // Whether size and place are those of the model's row; empty: the host decides.
  std::optional<bool> ownPlace = {};

  // For a player, whose configId is the career.
  int64_t fateLevel = 0, quality = 0, sex = 0, wingId = 0;
  int64_t transform = 0;  // the shape into which the player has changed
  // These clips play one after the other, and the last one again and again.
  List<std::string> clips = {};
  // What the player wears, or the rider of a dragon. A dragon for which all this and `rider` are empty has no
  // rider.
  List<int64_t> fashions = {};
  struct Equipment {
    int64_t itemId = 0, level = 0, quality = 0;
    bool operator==(const Equipment&) const = default;
  };
  List<Equipment> equipment = {};
  // In place of single pieces the whole set of the elder gods: itemId is its rank.
  Equipment elderGods = {};

  bool isActive = false;  // a dragon or god weapon in its full form, not only a picture
  Node rider = {};        // for a dragon: a figure that exists already
  bool isShape = false;   // a dragon as the shape of a player

  // For a god weapon, and `star` also for a hero or mount: how far it has grown.
  int64_t star = 0, level = 1;
  Vector3 turn = {};   // degrees in each frame
  double upDown = 10;  // how far it floats up and down

  bool isGrowing = false;  // a horcrux that the player owns and can still raise

  // For a monster.
  bool isControlled = false;  // it moves by itself
  Node mask = {};             // only what lies within this node is seen of it
  // The node is there at once, and gets its looks once they have loaded.
  bool loadsLater = false;

  bool operator==(const Pattern&) const = default;
};

}  // namespace layer
