/*
 * Plays one of two spoken announcements, yd_60 for a boss and yd_61 for a buff, and skips a voice
 * that is already playing. A monster reported under the name BossCreat passes through
 * announceIfBoss(), which filters by map, monster, screen and time. The buff voice follows a
 * GS2U_BuffObjApperaVoiceSync message directly, whose contents aren't read.
 */
#include "shared/notices/GameSoundNoticeManager.h"

#include "config/MapAi.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "schema/GameSoundNoticeManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/menu/MainMenuManager.h"

namespace layer {
namespace GameSoundNoticeManager {
namespace {

void speak(std::string_view voice) {
  if (!SFXManager::IsPlayingSound(voice)) SFXManager::Play2DSound(str("Sounds/speech/", voice));
}

// The host reports each monster that appears. Bosses of the player's first 10 seconds there aren't announced:
// they stood there before.
void announceIfBoss(int64_t monsterId) {
  // The checks run from left to right, so the enter time is asked for last. With an enter time of
  // 100, a boss reported at 110 stays silent and one at 110.5 is announced.
  if (ScriptCallHost::GetCurrentSceneMapAI() == MapAi::guildDefence && MonsterInfo::isBoss(monsterId) &&
      ScriptCallHost::FindUISceneByName(MainMenuManager::MainScreenPanel.name) &&
      timer::time() - callFeature("GuardGuildActivityManager.EnterTime").real() > 10)
    announceBoss();
}

void GS2U_BuffObjApperaVoiceSync(const msg::GS2U_BuffObjApperaVoiceSync&) { announceBuff(); }

const Handlers handlers{GS2U_BuffObjApperaVoiceSync};

}  // namespace

void announceBoss() { speak("yd_60"); }
void announceBuff() { speak("yd_61"); }

}  // namespace GameSoundNoticeManager

MODULE("manager/GameSoundNoticeManager", GameSoundNoticeManager, knownAs("BossCreat", announceIfBoss))

}  // namespace layer
