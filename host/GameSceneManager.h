#pragma once
#include <cstdint>
#include <map>
#include <string_view>

#include "host/Callback.h"

namespace layer {

// A player or monster in the scene.
struct Entity {
  int64_t code = 0;  // 0 is none
  bool operator==(const Entity&) const = default;
};

// The host's scenes: the map that is loaded, its players, monsters and triggers.
namespace GameSceneManager {

// Loads a map and brings the player to that place. Once it has loaded, its game state runs.
void LoadScene(int64_t mapId, bool guide, double x, double y);
void ChangeMap(int64_t reason, int64_t mapId);  // asks the server to bring the player there
int64_t mapId();                                // the loaded one; 0 before the first since the login
// The loading screen covers the game, from within LoadScene until the map's state has begun. What the server tells
// meanwhile is heard only then, but for GS2U_EnterMapResult: the loading screen waits for no other record.
bool IsLoading();
bool IsGuideScene();        // the map that teaches the game
bool IsDemonSquareGuid();   // the demon square is shown as a guide, and so is
bool IsBattleFieldGuide();  // the battlefield

void SetBaseProp(Entity entity, std::string_view attribute, int64_t value);
void CheckEntity(Entity entity);  // anew, whether it is friend or foe
void EnableHUD(Entity entity, bool shows);
void SetDropOwner(
    int64_t playerId);  // of all players in the scene, who may take what the boss drops; 0: none

using BattleProps = std::map<int64_t, int64_t>;  // by the numbers of the server's property lists
void RequestBattleProp(const BattleProps& props, int64_t id);  // of a player or monster in the scene

// The way in, and what the host shows of the fight.
void EnterMapResult(double x, double y, int64_t line);  // the server has let the player in
void LoadStormDCStatue();                               // of the storm city's lords
bool isLocalMode();                                     // the fight runs without the server
void SetTotalWave(int64_t waves);
int64_t TotalWave();
void SetCurWave(int64_t wave);  // its boss tip follows

// The end of a fight. The host plays it, and then calls FBInfo.Settlement with the map's AI code.
void CloseBattleUI();
void SceneGamePlayEnd();
void OpenTheChest(bool won);
void CopyMapIsWin(bool won, int64_t settleType);
void SetHeartBeatOutTime();  // takes the connection for lost

void isWorldServerState(bool joined);  // this server is joined to the world server
void SetServerState(int64_t stage);    // how far that one has grown

void SetCombatWait(bool waits);             // nobody fights meanwhile
void SetControllerAIControl(int64_t kind);  // lets the player's figure fight by itself
void PlayDatingCinematic();
void KingOfDragonCityCreatTeleport();

void ShowTextTips(std::string_view text, double seconds);  // over the battle
void LocalDeadPanelToggleSet(bool on);                     // whether the player revives by itself
void ReleaseLocalState();                                  // the player's figure fights no more
void OpenSettlement();                                     // of the battle, without waiting
void ExitGame(int64_t reason);                             // an error code

// The module that the host loads now, by LoadScript, and calls: showInMainMenu(kind) when the player comes to a
// place that has a kind, and hideInMainMenu when they leave it.
void InitUITriggerManager(std::string_view modulePath);

}  // namespace GameSceneManager

namespace ScriptCallHost {

int64_t GetCurrentSceneMapAI();
void PlayCinematic(std::string_view name, Callback<> end);
void PlayCinematicIn(std::string_view scene, std::string_view name, Callback<> end);  // loads that first

}  // namespace ScriptCallHost
}  // namespace layer
