#pragma once
#include <cstdint>
#include <string>

#include "config/UISceneChainDef.h"
#include "host/Callback.h"
#include "schema/DateManager.h"
#include "screens/Screen.h"

// Proposals, before the matchmaker in the palace.
namespace layer::ProposeMarryManager {

void openPMPannelFromNpc();                                          // the matchmaker speaks
void openProposeMarryPannel(int64_t tab = 1, Callback<> back = {});  // of which it has one
void receiveProposal(const msg::GS2U_GenInviteNotice& proposal);     // somebody proposes to the player
void askNext();                                                      // what others who propose wait for
void answer(int64_t playerId, bool accepts);

// Whoever has proposed waits a while before they do so again, whatever came of it.
void propose(int64_t playerId);
int64_t secondsToWait();

inline const Screen<Callback<>> ProposeMarry{
    .path = "ui/MarryPanel/ProposeMarry", .chain = UISceneChainDef::ProposeMarryChain, .later = true};
struct Proposal {
  enum Stage { waits, chance, outOfTime, refused, accepted } stage = waits;
  std::string name = {};  // the other one
  int64_t from = 0;       // who asks the player
  std::string message = {};
  int64_t end = 0;  // of the time to answer
};
inline const Screen<Proposal> ProposeMarryResultPanel{
    .path = "ui/MarryPanel/ProposeMarryResultPanel",
    .chain = UISceneChainDef::ProposeMarryResultChain,
    .layer = 1,
    .later = true};

}  // namespace layer::ProposeMarryManager
