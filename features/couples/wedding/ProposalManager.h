#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "host/Callback.h"
#include "schema/DateManager.h"
#include "screens/Screen.h"

// Proposals, before the matchmaker in the palace.
namespace layer::ProposalManager {

void openMatchmaker();                                            // the matchmaker speaks
void openProposals(int64_t tab = 1, Callback<> back = {});        // of which it has one
void receiveProposal(const msg::GS2U_GenInviteNotice& proposal);  // somebody proposes to the player
void askNext();                                                   // what others who propose wait for
void answerProposal(int64_t playerId, bool accepts);

// Whoever has proposed waits a while before they do so again, whatever came of it.
void propose(int64_t playerId);
int64_t secondsToWait();

inline const Screen<Callback<>> ProposalPanel{
    .path = "ui/MarryPanel/ProposeMarry", .chain = Chains::proposalScreens, .later = true};
struct Proposal {
  enum Stage { waits, chance, outOfTime, refused, accepted } stage = waits;
  std::string name = {};  // the other one
  int64_t from = 0;       // who asks the player
  std::string message = {};
  int64_t end = 0;  // of the time to answer
};
inline const Screen<Proposal> ProposalResultPanel{
    .path = "ui/MarryPanel/ProposeMarryResultPanel",
    .chain = Chains::proposalResultScreens,
    .layer = 1,
    .later = true};

}  // namespace layer::ProposalManager
