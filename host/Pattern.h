#pragma once
#include "core/List.h"
#include "host/Node.h"

namespace layer {

// A 3D model in a screen. The host knows which model belongs to a thing's number.
struct Pattern {
  enum Kind {
    model,
    localPlayer,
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
  bool autoRelease = true;            // it goes with the screen
  std::optional<bool> ownPlace = {};  // size and place as the model's row has them; else the host decides

  // A player; the number is that of the career.
  int64_t fateLevel = 0, quality = 0, sex = 0, wingId = 0;
  int64_t transform = 0;         // the shape that it has taken
  List<std::string> clips = {};  // it plays one after the other, and the last one on and on
  // What a player wears, or the rider of a dragon: without any of it there is no rider.
  List<int64_t> fashions = {};
  struct Equipment {
    int64_t itemId = 0, level = 0, quality = 0;
    bool operator==(const Equipment&) const = default;
  };
  List<Equipment> equipment = {};
  Equipment elderGods = {};  // or their whole set: the item is its rank

  bool isActive = false;  // a dragon or god weapon that is more than a picture of itself
  Node rider = {};        // of a dragon: a figure that is there already
  bool isShape = false;   // a dragon as the figure that a player turns into

  // A god weapon, as far as it has grown.
  int64_t star = 0, level = 1;
  Vector3 turn = {};   // in each frame
  double upDown = 10;  // how high and low it floats

  bool isGrowing = false;  // a horcrux that the player has and can still raise

  // A monster.
  bool isControlled = false;  // it moves by itself
  Node mask = {};             // it shows only within this node
  bool loadsLater = false;    // it is there at once and looks like itself later

  bool operator==(const Pattern&) const = default;
};

}  // namespace layer
