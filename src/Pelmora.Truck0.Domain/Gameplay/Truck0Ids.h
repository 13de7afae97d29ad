/*
 * Holds the strings that connect the kitchen screen, the rules and the event list. The screen
 * sends a command kind together with a target, and the tutorial and the workload projection look
 * for some of the same target ids as the subjects of events. Some users spell an id as a literal,
 * such as "station-0", so the constants here and those literals must agree.
 */
#pragma once

// The ids of the ramen truck: the player's commands, their targets, and the reasons for refusals. Recorded runs
// contain them: never change one.
namespace Pelmora::Truck0::Domain {

namespace Truck0CommandKinds {

// This command and TakeNoodles target one station, such as station-0. The screen chooses between
// them by whether the station is Ready.
inline constexpr char StartNoodles[] = "truck0.noodle.start";
// The target is the id of the bowl, such as bowl0, not the plate.
inline constexpr char PlaceBowl[] = "truck0.bowl.place";
// Sent with Plate as its target, as are SubmitPlate and DiscardPlate.
inline constexpr char AddBroth[] = "truck0.broth.add";
inline constexpr char TakeNoodles[] = "truck0.noodle.take";
inline constexpr char SubmitPlate[] = "truck0.plate.submit";
inline constexpr char DiscardPlate[] = "truck0.plate.discard";
inline constexpr char StartTeaBatch[] = "truck0.tea.start";
// The target is a single cup, such as tea-cup-1, while StartTeaBatch targets the whole tea
// machine.
inline constexpr char SubmitTea[] = "truck0.tea.submit";
// As with AddAddon, the target is the item id itself, such as side2 or addon0.
inline constexpr char AddSide[] = "truck0.side.add";
inline constexpr char AddAddon[] = "truck0.addon.add";
inline constexpr char CollectTipJar[] = "truck0.tip.collect";

}  // namespace Truck0CommandKinds

namespace Truck0TargetIds {

// This and TeaCupPrefix are not complete ids: a unit's index, counted from 0, follows them.
inline constexpr char StationPrefix[] = "station-";
inline constexpr char TeaCupPrefix[] = "tea-cup-";
inline constexpr char Plate[] = "assembly-plate";
inline constexpr char TeaMachine[] = "tea-machine";
inline constexpr char TipJar[] = "tip-jar";

}  // namespace Truck0TargetIds

namespace Truck0RejectionReasons {

inline constexpr char UnsupportedCommand[] = "unsupported-command";
inline constexpr char WrongTarget[] = "wrong-target";
inline constexpr char StationLocked[] = "station-locked";
inline constexpr char StationNotEmpty[] = "station-not-empty";
inline constexpr char StationNotReady[] = "station-not-ready";
inline constexpr char PlateOccupied[] = "plate-occupied";
inline constexpr char PlateMissingBowl[] = "plate-missing-bowl";
inline constexpr char PlateAlreadyHasBroth[] = "plate-already-has-broth";
inline constexpr char PlateAlreadyHasNoodles[] = "plate-already-has-noodles";
inline constexpr char PlateIncomplete[] = "plate-incomplete";
inline constexpr char TeaUnavailable[] = "tea-unavailable";
inline constexpr char TeaBatchAlreadyRunning[] = "tea-batch-already-running";
inline constexpr char TeaNoEmptyCups[] = "tea-no-empty-cups";
inline constexpr char TeaCupLocked[] = "tea-cup-locked";
inline constexpr char TeaCupNotFull[] = "tea-cup-not-full";
inline constexpr char IngredientLocked[] = "ingredient-locked";
inline constexpr char PlateMissingRequiredMain[] = "plate-missing-required-main";
inline constexpr char PlateAlreadyHasSide[] = "plate-already-has-side";
inline constexpr char PlateAlreadyHasAddon[] = "plate-already-has-addon";
inline constexpr char TipJarUnavailable[] = "tip-jar-unavailable";
inline constexpr char TipJarEmpty[] = "tip-jar-empty";

}  // namespace Truck0RejectionReasons
}  // namespace Pelmora::Truck0::Domain
