#pragma once

// The ids of the ice-cream truck: the player's commands, their targets, and the reasons for refusals. Recorded runs
// contain them: never change one.
namespace Pelmora::Truck1::Domain {

namespace Truck1CommandKinds {

inline constexpr char PlaceBowl[] = "truck1.bowl.place";
inline constexpr char AddScoop[] = "truck1.scoop.add";
inline constexpr char AddSide[] = "truck1.side.add";
inline constexpr char AddAddon[] = "truck1.addon.add";
inline constexpr char SubmitMainDish[] = "truck1.maindish.submit";
inline constexpr char DiscardMainDish[] = "truck1.maindish.discard";
inline constexpr char StartConeMaker[] = "truck1.conemaker.start";
inline constexpr char StartSoftserve[] = "truck1.softserve.start";
inline constexpr char SubmitSoftserve[] = "truck1.softserve.submit";
inline constexpr char DiscardSoftserve[] = "truck1.softserve.discard";
inline constexpr char CollectTipJar[] = "truck1.tip.collect";

}  // namespace Truck1CommandKinds

// The targets of commands. The ids of ingredients, bowls and soft serves, such as "main2", are also targets.
namespace Truck1TargetIds {

inline constexpr char MakerPrefix[] = "maker-";
inline constexpr char Assembly[] = "assembly";
inline constexpr char TipJar[] = "tip-jar";

}  // namespace Truck1TargetIds

namespace Truck1RejectionReasons {

inline constexpr char UnsupportedCommand[] = "unsupported-command";
inline constexpr char Locked[] = "content-locked";
inline constexpr char Occupied[] = "target-occupied";
inline constexpr char Empty[] = "target-empty";
inline constexpr char Incomplete[] = "maindish-incomplete";
inline constexpr char InvalidSequence[] = "recipe-sequence-invalid";
inline constexpr char NoCone[] = "cone-stock-empty";
inline constexpr char NotReady[] = "target-not-ready";

}  // namespace Truck1RejectionReasons
}  // namespace Pelmora::Truck1::Domain
