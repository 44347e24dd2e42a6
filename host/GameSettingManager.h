#pragma once

// The settings that the player made on the device.
namespace layer::GameSettingManager {

bool HideNotice();   // no marquee
bool HideFlowers();  // no notices of flowers that others gave

bool RejectStrangerChat();  // lines of friends alone
bool AutoAcceptTeam();      // who invites the player gets them
bool RefuseGuild();         // nobody invites them to a guild

bool AutomaticResurrection();  // the engine revives the player's figure by itself

enum class Setting { hidesNotices, hidesFlowers, rejectsStrangers, acceptsTeams, refusesGuilds, revives };
void Set(Setting setting, bool on);  // the player has turned it

}  // namespace layer::GameSettingManager
