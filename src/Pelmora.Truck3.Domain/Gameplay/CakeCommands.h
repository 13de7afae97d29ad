#pragma once

// The ids of the player's commands in the bundt-cake truck. Recorded runs contain them: never change one.
namespace Pelmora::Truck3::Domain::CakeCommands {

inline constexpr char FillPan[] = "truck3.pan.fill";
inline constexpr char BakePan[] = "truck3.pan.bake";
inline constexpr char TakeCake[] = "truck3.cake.take";
inline constexpr char Cream[] = "truck3.cake.cream";
inline constexpr char Addon[] = "truck3.cake.addon";
inline constexpr char Submit[] = "truck3.cake.submit";
inline constexpr char Discard[] = "truck3.cake.discard";
inline constexpr char FillCup[] = "truck3.cup.fill";
inline constexpr char DrinkAddon[] = "truck3.cup.addon";
inline constexpr char ServeDrink[] = "truck3.cup.serve";
inline constexpr char CollectTips[] = "truck3.tip.collect";

}  // namespace Pelmora::Truck3::Domain::CakeCommands
