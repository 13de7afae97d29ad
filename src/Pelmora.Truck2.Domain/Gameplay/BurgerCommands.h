#pragma once

// The ids of the player's commands in the burger truck. Recorded runs contain them: never change one.
namespace Pelmora::Truck2::Domain::BurgerCommands {

inline constexpr char Cook[] = "truck2.patty.cook";
inline constexpr char Cheese[] = "truck2.patty.cheese";
inline constexpr char Take[] = "truck2.patty.take";
inline constexpr char Bun[] = "truck2.bun";
inline constexpr char Lettuce[] = "truck2.lettuce";
inline constexpr char Tomato[] = "truck2.tomato";
inline constexpr char Submit[] = "truck2.submit";
inline constexpr char Discard[] = "truck2.discard";
inline constexpr char Fry[] = "truck2.fry";
inline constexpr char ServeFries[] = "truck2.fries.serve";
inline constexpr char CollectTips[] = "truck2.tip.collect";

}  // namespace Pelmora::Truck2::Domain::BurgerCommands
