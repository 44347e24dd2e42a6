#pragma once
#include "schema/RedEnvelopes.h"
#include "schema/WeddingGames.h"
#include "screens/MapViewSlot.h"
#include "screens/Screen.h"

// Guests tease the couple: they pay for a red envelope that the groom or the bride must talk open.
namespace layer::WeddingGames {

struct Tier {  // as the guest pays it
  int64_t parameter = 0, shown = 0, price = 0;
};
inline const Screen<> WeddingGamesPanel{.path = "Couple/WeddingPlayGame", .chain = 1000, .layer = 1};
inline const Screen<Tier> WeddingGameSendPanel{.path = "Couple/GameRedPackage", .chain = 1000, .layer = 2};
inline const Screen<msg::RedEnvelope> WeddingGameSpeakPanel{
    .path = "Couple/WeddingGameRedPackage", .chain = 1000, .layer = 1};
inline constexpr std::string_view said = "OpenRedPackageVoiceText";  // by the player, as it was understood
inline const Screen<msg::WeddingChallenge> WeddingGameBoardPanel{
    .path = "Couple/WeddingRedBoard", .chain = 101};
struct Board {
  virtual void closeNode(const msg::WeddingChallenge& over) = 0;
  virtual void counted(const msg::GS2U_WeddingRedEnvelopeNum& news) = 0;

 protected:
  ~Board() = default;
};
inline MapViewSlot<Board> board;  // envelopes are counted before the first challenge opens it
struct Help {
  std::string content = {}, title = {};
};
inline const Screen<Help> WeddingGameHelpPanel{.path = "Couple/RedHelpPanel", .chain = 1001, .layer = 2};

}  // namespace layer::WeddingGames
