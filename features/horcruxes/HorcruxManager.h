#pragma once
#include <cstdint>

#include "config/Table.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/growth/Growth/Spirit.h"
#include "shared/screens/GrownNotice.h"
#include "shared/screens/gates.h"

namespace layer {

// How far a horcrux has grown: it has pages, a page has points, and some points have levels.
struct Horcrux {
  int64_t m_cfgId = 0;
  int64_t m_order = 1, m_point = 1, m_level = 0;  // m_order is the page
  int64_t m_maxOrder = 25, m_maxPoint = 13, m_maxLevel = 5;
  bool m_isHave = false;
};

namespace HorcruxManager {

inline constexpr Gate gate{.functionId = 273, .switchId = 217};
inline bool isUnlocked() { return gate.isOpen(); }

List<Horcrux> all();  // the player's own, the furthest first, then others that the player may see already
LookupResult<Horcrux> findHorcrux(int64_t id);
bool isFullyGrown(const Horcrux& horcrux);
enum Step : int64_t { level = 1, pointBreak, pageBreak };  // the ways to the next level, point or page
struct Next {
  Step step = level;
  Raise raise = {};
};
Horcrux raised(Horcrux horcrux);  // what it will be after its next step
Next nextStep(const Horcrux& horcrux);
void askForNextStep(int64_t id);  // asks the server to take it
bool isNew(int64_t id);           // the player has won it, and hasn't looked at it yet
void markSeen(int64_t id);
PropertyList attributes(const Horcrux& horcrux);

// All horcruxes share a soul, which has places for their skills.
extern Spirit soul;
extern AutoRaise autoUp;  // repeats the next step of a horcrux until the player stops it or none is possible
void feedSoul();
void eatPills(int64_t type, const Raise& next);
const SkillSlots& slots();
const List<SkillSlot>& skillPlaces();
std::string openingText(int64_t position);  // tells the player when that place for a skill opens
List<SkillOffer> skills();                  // what the horcruxes can put there, the best first
void openPlace(int64_t position);
void putSkill(int64_t position, const SkillOffer& skill, bool on);

bool horcruxesAreRed();
bool soulIsRed();
bool skillsAreRed();
void tellChange();
void refreshPillDots();
inline constexpr std::string_view changed = "SoulImplementPlayerBaseRedPoint";

enum Tab : int64_t { developTab = 1, soulTab, skillsTab };  // of HorcruxMainPanel
void openAt(int64_t tab = developTab, Callback<> back = {});
Callback<> reopening(int64_t tab);  // opens the screen again when the player comes back from elsewhere
// Takes the tab on which it opens.
inline const Screen<int64_t> HorcruxMainPanel{
    .path = "ui/HorcruxScript/HorcruxMainPanel", .chain = 140, .layer = 1};

// A skill was learnt or raised.
inline const Screen<GrownNotice> HorcruxSkillGetPanel{
    .path = GrownNotice::screen, .name = "HorcruxSkillGetPanel", .chain = 300, .layer = 2, .later = true};
inline const Screen<GrownNotice> HorcruxSkillUpPanel{
    .path = GrownNotice::screen, .name = "HorcruxSkillUpPanel", .chain = 300, .layer = 2, .later = true};

}  // namespace HorcruxManager
}  // namespace layer
