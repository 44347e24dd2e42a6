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

// The stages of a career, 0 to 10. Ahead of the next stage stand tasks of their own; once they are done, its
// tasks and its trial can be done, and then the player asks for the promotion.
namespace layer::CareerStageManager {

inline constexpr int64_t maxCareerStage = 10;
// The stages that have a trial, by what it raises.
enum Trials : int64_t { stars = 5, spirits, crystals, elements, stones, fires };

int64_t currentStage();
bool hasNext();                                           // else all are reached
int64_t nextStage();                                      // the last one when all are reached
std::string nameOfCareer(int64_t career, int64_t stage);  // anybody's
LookupResult<ChangeRoleRow> rowOf(int64_t stage);         // of the player's career
Pattern figureAt(int64_t stage);                          // the player, dressed as that stage is
struct StageSkill {
  SkillOffer skill = {};
  int64_t stage = 0;  // that brings it
};
List<StageSkill> nextSkills();  // the next ones for the two places that stages give skills to

bool tasksAheadAreDone();  // what comes ahead of the next stage is done
bool mayPreview();         // the player may look at the next stage in any case
bool canPromote();         // the promotion can be asked for
bool redShouldShow();      // something can be done toward the next stage

List<int64_t> tasksLeft();  // of the next stage
bool isDone(int64_t task);
int64_t progress(int64_t task);

void promote();
void hearItemChange(int64_t itemId);  // one that a task collects may have changed in the bags

// ---- the trials of the stages from 5 on ----

// Their tasks come in up to three parts, each of which opens once the one before it is done. A part that has
// opened waits until the player has visited it.
List<List<int64_t>> parts();
bool isOpen(int64_t part);
bool isNew(int64_t part);
void visit(int64_t part);

// What is raised beside the tasks: fate stars, dragon spirits or crystals, elements, source stones, magic
// fires.
int64_t partOfGems();
List<int64_t> gems();
Raise nextGem(int64_t gem);
PropertyList attributes(int64_t gem, int64_t level);
PropertyList attributesOfTrials();  // what all gems add, also those of the stages behind
void raiseGem(int64_t gem);

enum class Effect { plain = 1, lit, burst };
std::string effectPath(int64_t gem, Effect effect);  // empty where gems have none

// Whom a task of the last two trials is a fight against.
struct Boss {
  int64_t model = 0;
  std::string name = {};
};
Boss bossOf(int64_t task);

// A task waits once what is raised ahead of it is complete: that of a boss until the player goes there.
bool waits(int64_t task);
void markBossSeen(int64_t task);

// ---- screens ----

// Leave runs once it is sure that a screen opens. It stands behind back, since callers by name have that order.
void openPromotion(Callback<> back = {}, Callback<> leave = {});
void openStage(int64_t stage, Callback<> leave = {});  // by whoever shows a later stage
void openNextStage(Callback<> back = {});              // what the next stage asks for
void openBackground();                                 // of the later stages
void closeBackground();

void refreshMainButton();

inline constexpr std::string_view changed = "UpCareerPanelDataRefresh",
                                  itemChanged = "UpCareerItemChangeRefresh",  // the number of its task
    promoted = "UpCareerPanelCloseTag", redPoints = "RefreshUpCareerCheckRedTag";

inline const Screen<Callback<>> CareerStageNewsPanel{
    .path = "ui/UpCareerPanel/UpCareerMainEnterPanel", .chain = Chains::careerScreens, .layer = 1};
// Of the next stage, whose number its name has, too.
inline const Screen<Callback<>> CareerStagePanel{
    .path = "ui/UpCareerPanel/UpCareerPanel", .chain = Chains::careerScreens, .layer = 1};
inline const Screen<ModelPresentation> CareerStageReachedPanel{
    .path = ModelPresentation::screen, .name = "UpCareerArrivedPanel", .chain = 300, .layer = 2};

}  // namespace layer::CareerStageManager
