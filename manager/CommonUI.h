#pragma once

// What many screens share.
#include "manager/CommonUI/Attributes.h"      // texts of what has grown
#include "manager/CommonUI/Buying.h"          // energy, currencies, what an upgrade lacks
#include "manager/CommonUI/Cells.h"           // items, monsters, stars, bars with stages
#include "manager/CommonUI/CurrencyBars.h"    // at the top of a full screen
#include "manager/CommonUI/Heads.h"           // of players, heroes, mounts and monsters
#include "manager/CommonUI/ItemPreview.h"     // what an item would give
#include "manager/CommonUI/Models.h"          // 3D models in the shared panel
#include "manager/CommonUI/Schedule.h"        // when activities run
#include "manager/CommonUI/Screens.h"         // screens that many features open
#include "manager/CommonUI/StarConditions.h"  // how the stars of a dungeon are won
