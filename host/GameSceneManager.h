#pragma once
#include <cstdint>
#include <map>
#include <string_view>

#include "host/Callback.h"

namespace layer {

// A player or monster in the scene.
struct Entity {
  int64_t code = 0;  // 0: none
  bool operator==(const Entity&) const = default;
};

// The host's scenes: the map that is loaded, its players, monsters and triggers.
namespace GameSceneManager {

// Loads a map and puts the player there: y is the z of a Place (Walking.h). Once it has loaded, the map's
// game state begins (host/README.md). After a lost connection the same one loads again: the fight there goes
// on, and the host still knows how far it has come. What belongs to the scene, such as barriers, bridges and
// who only looks on, the layer tells again.
void LoadScene(int64_t mapId, bool guide, double x, double y);
// Asks the server for another map. `reason` is the engine's number: 6 to idle there, 7 for the border.
void ChangeMap(int64_t reason, int64_t mapId);
int64_t mapId();  // the loaded map; 0 before the first one after the login
// Whether the loading screen covers the game: from within LoadScene until the map's state has begun. Most
// records that arrive meanwhile are handled only then. GS2U_EnterMapResult is handled at once: it is the only
// one for which the loading screen may wait.
bool IsLoading();
// The map that teaches the game. At its end the host calls FBManager.U2GS_RequestEnterMap.
bool IsGuideScene();
bool IsDemonSquareGuid();   // the demon square runs as a guide for new players
bool IsBattleFieldGuide();  // the same of the battlefield

// "ServerID" 1 puts a monster on the side of those who have come to a border with the union.
void SetBaseProp(Entity entity, std::string_view attribute, int64_t value);
void CheckEntity(Entity entity);            // finds out anew whether it is friend or foe
void EnableHUD(Entity entity, bool shows);  // the name and the life above its head
// Who may take what the boss drops, of all players in the scene; 0: nobody.
void SetDropOwner(int64_t playerId);

// Attributes by the numbers that the server's lists have for them.
using BattleProps = std::map<int64_t, int64_t>;
void RequestBattleProp(const BattleProps& props, int64_t id);  // tells those of a player or monster

// The way in, and what the host shows of the fight.
void EnterMapResult(double x, double y, int64_t line);  // the server has let the player in
void LoadStormDCStatue();                               // loads the statues of the storm city's lords
bool isLocalMode();                                     // the fight runs without the server
void SetTotalWave(int64_t waves);
int64_t TotalWave();
void SetCurWave(int64_t wave);  // the host tells the player about its boss

// The end of a fight. The host plays it, and then calls FBInfo.Settlement with the map's AI code.
void CloseBattleUI();
void SceneGamePlayEnd();
void OpenTheChest(bool won);
void CopyMapIsWin(bool won, int64_t settleType);
void SetHeartBeatOutTime();  // treats the connection as lost

void isWorldServerState(bool joined);  // this server belongs to a world server
void SetServerState(int64_t stage);    // how far the world server has grown

void SetCombatWait(bool waits);  // while it is true, nobody fights
// Lets the player's figure fight by itself, in the engine's way of that number: 1 as usual, 2 in the dragon
// tower, 3 against the guild's boss.
void SetControllerAIControl(int64_t kind);
void PlayDatingCinematic();
void KingOfDragonCityCreatTeleport();

void ShowTextTips(std::string_view text, double seconds);  // over the battle
void LocalDeadPanelToggleSet(bool on);                     // whether the player's figure revives by itself
void ReleaseLocalState();                                  // the player's figure stops fighting
void OpenSettlement();                                     // shows how the battle has ended, without waiting
void ExitGame(int64_t reason);                             // `reason` is an error code

// The host loads that module now, by LoadScript, and from then on calls its functions: showInMainMenu(kind)
// when the player comes to a place of the map that has a kind, and hideInMainMenu when they leave it.
void InitUITriggerManager(std::string_view modulePath);

}  // namespace GameSceneManager

namespace ScriptCallHost {

int64_t GetCurrentSceneMapAI();
// `end` runs once: when the film is over, when the player skips it, when a map loads, or at once if there is
// none.
void PlayCinematic(std::string_view name, Callback<> end);
void PlayCinematicIn(std::string_view scene, std::string_view name, Callback<> end);  // loads that first

}  // namespace ScriptCallHost
}  // namespace layer
