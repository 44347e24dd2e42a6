/*
 * Passes news about the player's level, money and VIP on to WelfareManager, which refreshes its
 * red points, and asks the server for register data when a watched variant changes.
 */
#include "core/Hears.h"
#include "core/message.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/welfare/WelfareManager.h"
#include "host/Screens.h"
#include "schema/WelfareManager.h"

static const Hears level{PlayerInfo::levelled, [] { WelfareManager::CheckMainMenuRedPoint(2); }};
static const Hears coins{PlayerInfo::moneyChanged, [] { WelfareManager::ShowRedPoint(2); }};
static const Hears vip{VariantDataSetInfo::vipChanged, [] { WelfareManager::ShowRedPoint(2); }};
static const HearsVariants gifts{
    Variant_Type_DynamicPlayer, 4,
    [] {
      // With the panel closed nothing is sent.
      if (ScriptCallHost::UIIsOpenByName("LoginGiftMainPanel")) send(msg::U2GS_getRegisterData{});
    },
    HearsVariants::fullSets};
