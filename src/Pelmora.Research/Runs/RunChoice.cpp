#include "Pelmora.Research/Runs/RunChoice.h"

#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/TruckResearch.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::ArgumentException;

namespace {

constexpr CommandLine::Range AllLevels{1, 99}, AllSeeds{1, 2'000'000'000};
constexpr const char* UsualItems = "offered";

}  // namespace

std::string RunChoice::Words() const {
    auto owned = !Owned.empty() ? Owned : PurchasedItemIds.empty() ? "nothing" : Platform::Join(PurchasedItemIds, ",");
    return "--truck " + TruckId + " --level " + std::to_string(Level) + " --seed " + std::to_string(Seed) +
        (DecidesItems() ? "" : " --owned " + owned) + " --balance " + Balance;
}

const char* const RunOptions::Help =
    R"(  --truck ID      truck0 (ramen), truck1 (ice cream), truck2 (burgers) or truck3 (bundt cakes)
  --level N       1 to 99; 1 where nothing is said
  --seed N        which customers come; 1 where nothing is said. At the ramen truck everyone meets seed 1 at the first
                  try at a level, 2 at the second, and so on
  --owned ITEMS   nothing; offered, for all that the shop has offered until this level; or items: e0-0,d3. Where nothing
                  is said, offered
  --balance NAME  game where nothing is said. The ramen truck also knows "study", an older table of all levels that
                  decides itself what is owned, "study.a6500.p15000.d20", the same at another pace, and "early", for the
                  first five levels. For burgers and cakes a file that "tools/runs figures" wrote, FILE.json
)";

RunOptions::RunOptions(const CommandLine& line, bool hasSeveralLevels)
    : Levels(line.FindRange("level", AllLevels).value_or(CommandLine::Range(1, 1))), Owned(line.Find("owned")) {
    if (!hasSeveralLevels) line.FindNumber("level", AllLevels);
    choice.Seed = line.FindNumber("seed", AllSeeds).value_or(choice.Seed);
    choice.Balance = line.Find("balance").value_or(choice.Balance);
    choice.Document = Platform::Files::Read(choice.Balance).value_or("");
    if (choice.DecidesItems() && Owned) throw ArgumentException("The study itself says what is owned.");
}

RunChoice RunOptions::For(const TruckResearch& truck) const {
    return For(truck, static_cast<std::int32_t>(Levels.first), Owned.value_or(UsualItems));
}

RunChoice RunOptions::For(const TruckResearch& truck, std::int32_t level, const std::string& ownedWord) const {
    auto run = choice;
    run.TruckId = truck.Id();
    run.Level = level;
    const auto study = truck.OpenStudy(run);
    run.Document = study.Document;
    if (run.DecidesItems()) return run;
    run.Owned = ownedWord;
    run.PurchasedItemIds = ReadPurchases(ownedWord, *study.Shop, level);
    return run;
}

}  // namespace Pelmora::Research
