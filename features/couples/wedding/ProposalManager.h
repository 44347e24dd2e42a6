#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "host/Callback.h"
#include "schema/DateManager.h"
#include "screens/Screen.h"

// Engagements: a player goes to the matchmaker in the palace and proposes to a friend, who answers.
namespace layer::ProposalManager {

void openMatchmaker();                                            // a dialogue that offers to propose
void openProposals(int64_t tab = 1, Callback<> back = {});        // the screen has only one tab
void receiveProposal(const msg::GS2U_GenInviteNotice& proposal);  // somebody proposes to the player
void showNextProposal();                                          // shows the next proposal without an answer
void answerProposal(int64_t playerId, bool accepts);

// After a proposal the player has to wait before they can make another one, whatever the answer was.
void propose(int64_t playerId);
int64_t secondsToWait();

inline const Screen<Callback<>> ProposalPanel{
    .path = "ui/MarryPanel/ProposeMarry", .chain = Chains::proposalScreens, .later = true};
struct Proposal {
  // waits: the player has proposed, and waits for the answer. chance: somebody proposes to the player.
  enum Stage { waits, chance, outOfTime, refused, accepted } stage = waits;
  std::string name = {};  // the other player's
  int64_t from = 0;       // the id of who proposes to the player
  std::string message = {};
  int64_t end = 0;  // until then the player can answer; 0: at any time
};
inline const Screen<Proposal> ProposalResultPanel{
    .path = "ui/MarryPanel/ProposeMarryResultPanel",
    .chain = Chains::proposalResultScreens,
    .layer = 1,
    .later = true};

}  // namespace layer::ProposalManager
