#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "host/Callback.h"
#include "host/Texts.h"
#include "schema/CareerStageManager.h"
#include "screens/Screen.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/screens/ModelView.h"

// The stages of a career, 0 to 10. To reach the next one, the player first does some tasks ahead of it. Then
// they do the tasks of the stage itself; stages from 5 on also have a trial, in which something is raised.
// After that they can ask for the promotion.
namespace layer::CareerStageManager {

inline constexpr int64_t maxCareerStage = 10;
// The stages with a trial, named after what is raised in it.
enum Trials : int64_t { stars = 5, spirits, crystals, elements, stones, fires };

int64_t currentStage();
bool hasNext();                                           // false once the player has reached all stages
int64_t nextStage();                                      // the last stage once all are reached
std::string nameOfCareer(int64_t career, int64_t stage);  // also for other players
LookupResult<ChangeRoleRow> rowOf(int64_t stage);         // for the player's career
Pattern figureAt(int64_t stage);                          // the player's figure, in that stage's equipment
struct StageSkill {
  SkillOffer skill = {};
  int64_t stage = 0;  // the stage that gives the skill
};
// Stages give skills for two places. For each: the skill that the current stage gives, or else the next one
// to come.
List<StageSkill> nextSkills();

bool tasksAheadAreDone();  // the tasks ahead of the next stage are done, so its own tasks count
bool mayPreview();         // the player may look at the next stage before that
bool canPromote();         // all is done: the player can ask for the promotion
bool redShouldShow();      // the player can do something towards the next stage

List<int64_t> tasksLeft();  // tasks of the next stage that aren't done
bool isDone(int64_t task);
int64_t progress(int64_t task);

void promote();
void hearItemChange(int64_t itemId);  // its number in the bags has changed: a task may collect it

// ---- the trials of the stages from 5 on ----

// The tasks of a trial come in up to three parts, counted from 1. Each opens once the one before it is done,
// and is new until the player has visited it.
List<List<int64_t>> parts();  // the tasks of each part
bool isOpen(int64_t part);
bool isNew(int64_t part);
void visit(int64_t part);

// "Gems" are what is raised in a trial: fate stars, dragon spirits or crystals,
// elements, source stones, magic fires.
int64_t partOfGems();        // the part in which they are raised
List<int64_t> gems();        // their numbers
Raise nextGem(int64_t gem);  // its next level, and what that takes
PropertyList attributes(int64_t gem, int64_t level);
PropertyList attributesOfTrials();  // what all gems add, also those of earlier stages
void raiseGem(int64_t gem);

enum class Effect { plain = 1, lit, burst };
std::string effectPath(int64_t gem, Effect effect);  // "": it has none

// Some tasks of the last two trials are fights against a boss.
struct Boss {
  int64_t model = 0;
  std::string name = {};
};
Boss bossOf(int64_t task);

// A task waits for the player, and gets a red dot, once the gem before it is fully raised. A fight against a
// boss does so until the player has gone there once.
bool waits(int64_t task);
void markBossSeen(int64_t task);

// ---- screens ----

// If the player can't see the next stage yet, they read why, and nothing opens;
// otherwise `leave` is called first.
void openPromotion(Callback<> back = {}, Callback<> leave = {});  // features call it by name, in this order
void openStage(int64_t stage, Callback<> leave = {});             // does nothing for a stage that is reached
void openNextStage(Callback<> back = {});  // the screen of what the next stage asks for
bool openBackground();  // behind the screens of the last two stages; false: the next one has none
void closeBackground();

void refreshMainButton();

// Events. itemChanged comes with the number, from 1, of the task that collects the item.
inline constexpr std::string_view changed = "UpCareerPanelDataRefresh",
                                  itemChanged = "UpCareerItemChangeRefresh",
                                  promoted = "UpCareerPanelCloseTag",
                                  redPoints = "RefreshUpCareerCheckRedTag";

inline const Screen<Callback<>> CareerStageNewsPanel{
    .path = "ui/UpCareerPanel/UpCareerMainEnterPanel", .chain = Chains::careerScreens, .layer = 1};
// Shows what the next stage asks for. It is opened under a name with that stage's number (openNextStage).
inline const Screen<Callback<>> CareerStagePanel{
    .path = "ui/UpCareerPanel/UpCareerPanel", .chain = Chains::careerScreens, .layer = 1};
inline const Screen<ModelPresentation> CareerStageReachedPanel{
    .path = ModelPresentation::screen, .name = "UpCareerArrivedPanel", .chain = 300, .layer = 2};

}  // namespace layer::CareerStageManager
