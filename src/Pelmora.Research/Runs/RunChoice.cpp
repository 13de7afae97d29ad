/*
 * Turns the command line into the choice of a run for a given truck. The constructor reads the
 * options once into a choice without truck or items. WithNoItems copies it and lets the balance
 * fill in level and seed where the options name none, and For then adds the items. Words goes the
 * other way and writes a choice as options.
 */
#include "Pelmora.Research/Runs/RunChoice.h"

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/TruckResearch.h"
#include "Pelmora.Research/Truck0/PlaytestEvidence.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Core::Application::TruckProgressState;
using Platform::ArgumentException;

namespace {

constexpr std::string_view UsualPlayer = "casual";

}  // namespace

// A document decides the items only if it is playtest evidence. Without a document, each balance
// whose name does not begin with GameBalance does.
bool RunChoice::DecidesItems() const {
    return HasDocument() ? PlaytestEvidence::IsIn(Document) : !Balance.starts_with(GameBalance);
}

TruckProgressState RunChoice::Progress() const {
    // Passes count only at the last level and are 0 below it. Seeds start at 1 but the progress
    // counts from 0, so seed 1 becomes 0.
    return {Level, Level == TruckProgressState::MaximumLevel ? Passed : 0, Seed - 1};
}

// For example "--level 5 --seed 2 --owned nothing --balance game".
std::string RunChoice::Words() const {
    const bool hasWord = Owned == "nothing" || Owned == "offered";
    // Writes out the ids for any other word, such as "usual", so the text names the items
    // themselves.
    const auto owned = hasWord ? Owned : PurchasedItemIds.empty() ? "nothing" : Platform::Join(PurchasedItemIds, ",");
    const auto passed = Progress().EndlessRunIndex;
    // Leaves out --owned if the balance decides the items, because RunOptions rejects the two
    // together.
    return "--level " + std::to_string(Level) + (passed > 0 ? " --passed " + std::to_string(passed) : "") + " --seed " +
        std::to_string(Seed) + (DecidesItems() ? "" : " --owned " + owned) + " --balance " + Balance;
}

const char* const RunOptions::Help =
    R"(  --truck ID      truck0 (ramen), truck1 (ice cream), truck2 (burgers) or truck3 (bundt cakes); "items", "record",
                  "figures" and a new "save" need one (default all)
  --level N       1 to 99, for "compare" also a range: 1-12 (default 1)
  --passed N      how often level 99 was passed before; on the ramen truck, this changes the customers (default 0)
  --seed N        which customers come; on the ramen truck, the first try at a level has seed 1, the second seed 2, and
                  so on (default 1)
  --owned ITEMS   "nothing", "offered" (all items sold up to this level), "usual" (typical items at this level) or item
                  ids: e0-0,d3 (default usual; "compare" shows all three)
  --balance NAME  a name from the list below, or a file, which may also set level, seed and items (default game)
)";

// Needs the level, the player and Owned to be set in the run. "usual" means what simulated careers
// of this player own on arrival at the level; other words are read against the shop of the run's
// study.
std::vector<std::string> FindPurchases(const TruckResearch& truck, const RunChoice& run) {
    if (run.Owned != "usual") return ReadPurchases(run.Owned, truck.OpenStudy(run).Shop, run.Level);
    auto arrivals = FindArrivals(truck, run, run.Level).back();
    // If no career gets this far, there are no usual items, and guessing some would hide that.
    if (arrivals.Runs.empty())
        throw ArgumentException("Of " + std::to_string(Arrivals::Careers) + " players like \"" + run.PlayerId +
            "\" none comes to level " + std::to_string(run.Level) + ": say with --owned what they have.");
    return std::move(arrivals.UsualItemIds);
}

RunOptions::RunOptions(const CommandLine& line, bool hasSeveralLevels)
    : Levels(line.FindRange("level", AllLevels).value_or(CommandLine::Range(1, 1))), Owned(line.Find("owned")),
      namesLevel(line.Find("level")), namesSeed(line.Find("seed")) {
    if (!hasSeveralLevels) line.FindNumber("level", AllLevels);  // throws if it is a range
    choice.Level = static_cast<std::int32_t>(Levels.first);
    choice.Passed = line.FindNumber("passed", {0, AllSeeds.second}).value_or(choice.Passed);
    // Compares the whole range, so 98-99 is rejected as well.
    if (choice.Passed > 0 && Levels != CommandLine::Range(AllLevels.second, AllLevels.second))
        throw ArgumentException("--passed goes with --level 99: all other levels are passed once.");
    choice.PlayerId = line.Find("player").value_or(std::string(UsualPlayer));
    choice.Seed = line.FindNumber("seed", AllSeeds).value_or(choice.Seed);
    choice.Balance = line.Find("balance").value_or(choice.Balance);
    // The game's own balance is never looked up as a file.
    if (!choice.IsOfTheGame())
        // --balance takes a file or a name. If no such file exists, the text is a name.
        if (auto document = Platform::Files::Read(choice.Balance)) {
            if (document->empty()) throw ArgumentException(choice.Balance + " is empty.");
            choice.Document = *std::move(document);
        }
    // Must come after the document is read, since DecidesItems looks into it.
    if (choice.DecidesItems() && Owned) throw ArgumentException("The study itself says what is owned.");
}

RunChoice RunOptions::WithNoItems(const TruckResearch& truck) const {
    auto run = choice;  // `choice` never contains items
    run.TruckId = truck.Id();
    const auto study = truck.OpenStudy(run);
    run.Document = study.Document;
    // An option on the command line wins over the file: with --level 20 and a file for level 12
    // and seed 3, the run has level 20 and seed 3.
    if (study.Subject && !namesLevel) run.Level = study.Subject->Level;
    if (study.Subject && !namesSeed) run.Seed = study.Subject->Seed;
    // The balance sets what the player owns. This text only fills the column "owns" of "compare".
    if (run.DecidesItems()) run.Owned = "as studied";
    return run;
}

RunChoice RunOptions::For(const TruckResearch& truck) const {
    auto run = WithNoItems(truck);
    // Some balances, such as playtest files, decide which items the player owns when the run begins.
    if (run.DecidesItems()) return run;
    const auto study = truck.OpenStudy(run);
    // Without --level and --owned, the balance file sets the items.
    if (study.Subject && !namesLevel && !Owned) {
        // Taken over only together with the file's level, because the items belong to that level.
        run.PurchasedItemIds = study.Subject->PurchasedItemIds;
        run.Owned = run.PurchasedItemIds.empty() ? "nothing" : Platform::Join(run.PurchasedItemIds, ",");
        return run;
    }
    // Must be set before FindPurchases, which reads it. With --level but without --owned, the
    // items are the usual ones for that level, not those of the file.
    run.Owned = Owned.value_or("usual");
    run.PurchasedItemIds = FindPurchases(truck, run);
    return run;
}

}  // namespace Pelmora::Research
