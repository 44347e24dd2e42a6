#pragma once
#include <cstdint>

namespace layer {

// The server keeps numbered slots for the client, the variants, in three kinds.
enum Variant_Type : int64_t {
  Variant_Type_FixedPlayer = 1,  // for the player
  Variant_Type_DynamicPlayer,    // for the player, cleared every day
  Variant_Type_World,
};

// Each kind counts its slots from 1.
inline constexpr int64_t Max_FixedVariant_Count = 255, Max_Variant_Count = 255, Max_WorldVariant_Count = 255;

}  // namespace layer
