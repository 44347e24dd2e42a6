/*
 * Looks up a jump id in SpecialJumpData and hands the request to the first target that has the
 * row's type. The two targets here lead to a dungeon: they check its lock first and show the
 * reason as floating text if it is closed. Otherwise they go through leadTo, which runs the way's
 * `leave` before it opens the screen.
 */
#include "core/StoredCall.h"
#include "core/str.h"
#include "schema/UIJumpManager.h"
#include "shared/dungeons/story/EliteDungeonManager.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/ways/SpecialTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

// Jumps whose target is chosen only when the player jumps, see SpecialTarget.
namespace layer::UIJumpManager {
namespace {

using Way = SpecialTarget::Way;

void goToStoryDungeon(const Way& way) {
  if (const auto lock = StoryDungeonManager::whyLocked(way.dungeonId)) return CommonNotice::floatText(*lock);
  constexpr int64_t storyMode = 1;
  leadTo("FBProg.MainLineChallageMode", {way.dungeonId, storyMode, asValue(way.back)}, way.leave);
}
void goToEliteDungeon(const Way& way) {
  constexpr int64_t elite = 7;
  if (!EliteDungeonManager::isUnlocked(way.dungeonId))
    return CommonNotice::floatText(EliteDungeonManager::whyLocked(way.dungeonId));
  // The arguments of leadTo don't name the dungeon here, so it has to be chosen beforehand.
  EliteDungeonManager::chooseElite(way.dungeonId);
  leadTo("AcquireManager.OpenAcquireMainPanel", {elite, asValue(way.back)}, way.leave);
}

const SpecialTarget dungeons[]{{1, goToStoryDungeon}, {2, goToEliteDungeon}};

}  // namespace

void jumpToSpecial(int64_t jumpId, int64_t dungeonId, const WayBack& way) {
  const SpecialJumpRow& jump = SpecialJumpData.Get(jumpId).orEmpty();
  const WayBack around = leavingAll(way);
  Way to{.dungeonId = dungeonId, .leave = around.leave, .back = around.back};
  // A pair of one number gets 0 as its second: {5} becomes {5, 0}.
  for (const auto& pair : jump.Parm) to.targets.push_back({pair[0], pair.size() > 1 ? pair[1] : 0});
  // Types 1 and 2 work from dungeonId and need no Parm. A higher type without pairs is refused, as
  // is a type that no target has.
  if (jump.Type <= 2 || !to.targets.empty())
    for (const SpecialTarget* target : SpecialTarget::all())
      if (target->type == jump.Type) return leadOn([&] { target->open(to); }, to.back);
  refuseJump(str("错误的跳转,无法查询到ID", jumpId));
}

}  // namespace layer::UIJumpManager
