/*
 * A command-line tool that runs the simulation of the ramen truck and prints what comes out. main
 * passes the arguments to Run, which picks the command by the first word and reads numbers or file
 * names from the words after it. The result becomes the exit code: 0 for success, 1 for an
 * exception or a replay that differs, and 2 with the usage text if no command matches.
 */
#include <cstdio>
#include <iostream>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugReplayService.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0TraceFile.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0ResolvedLevelSimulationProbe.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0ResolvedLevelTable.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0SimulationFuzzRunner.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Truck0::Application;

namespace {

constexpr const char* Usage = R"(Plays the ramen truck without a screen.

  fuzz [RUNS] [SEED]     plays random runs from this seed on and checks them
  record LEVEL [SEED]    plays one run and writes it down: commands, events and outcome
  verify FILE...         plays recorded runs again and tells whether they still go alike
  levels                 lists what is unlocked at each level, and its pace
  probe [SEED]           counts the customers of each level while nobody serves them
)";

// The number in this place of the command line, or the one to take where there is none.
template <class Number>
Number ReadNumber(const std::vector<std::string>& words, std::size_t place, std::optional<Number> otherwise = {}) {
    // Place 0 holds the command. For "fuzz 500", place 1 gives 500 runs, and place 2 is missing,
    // so the seed is the default 0.
    if (place >= words.size()) {
        if (!otherwise) throw Platform::ArgumentException("A number is missing.");
        return *otherwise;
    }
    // A word that is present but no number is an error even where a default exists, so a typing
    // mistake does not start a run with other values.
    const auto number = Platform::ParseInteger<Number>(words[place]);
    if (!number) throw Platform::ArgumentException("Not a number: " + words[place]);
    return *number;
}

int Fuzz(std::uint64_t runs, std::uint64_t seed) {
    const auto summary = Truck0SimulationFuzzRunner::RunSeeds(seed, runs);
    const auto& stars = summary.RunsByStars;
    // The index is the number of stars, from 0 to 3. This line is reached only if RunSeeds has not
    // thrown.
    std::cout << runs << " runs at all levels are sound: " << stars[3] << " with three stars, " << stars[2]
              << " with two, " << stars[1] << " with one, " << stars[0] << " without.\n"
              << "Outcome of all: " << summary.OutcomeHash << '\n';
    return 0;
}

int Verify(std::span<const std::string> files) {
    bool allAlike = true;
    for (const auto& file : files) {
        const auto text = Platform::Files::Read(file);
        if (!text) throw Platform::FileNotFoundException("There is no file " + file + ".");
        const auto verification = Truck0DebugReplayService::Verify(Truck0TraceFile::Read(*text));
        std::cout << file << ": " << verification.Message << '\n';
        // The loop goes on after a replay that differs, so the other files are still checked and
        // reported. A missing file, however, ends the command at once.
        allAlike &= verification.Succeeded;
    }
    return allAlike ? 0 : 1;
}

int Probe(std::uint64_t seed) {
    const auto table = Truck0ResolvedLevelTable::CreateCandidateV1();
    std::cout << "level  customers  timed out  still there\n";
    for (const auto& row : table.Levels()) {
        // All levels get the same seed, so the rows differ by level alone.
        const auto result = Truck0ResolvedLevelSimulationProbe::Run(row, seed);
        // The widths put each number under the end of its heading. printf and std::cout can be
        // mixed here because the standard streams are synchronized by default.
        std::printf("%5d %10d %10d %12d\n", result.Level, result.Spawned, result.TimedOut, result.UnresolvedAtRunEnd);
    }
    return 0;
}

int Run(const std::vector<std::string>& words) {
    const std::string command = words.empty() ? "" : words[0];
    if (command == "fuzz")
        return Fuzz(ReadNumber<std::uint64_t>(words, 1, 10'000), ReadNumber<std::uint64_t>(words, 2, 0));
    if (command == "verify" && words.size() > 1) return Verify(std::span(words).subspan(1));
    if (command == "probe") return Probe(ReadNumber<std::uint64_t>(words, 1, 0));
    if (command == "record") {
        // The level has no default, so "record" alone ends with "A number is missing."
        const auto level = ReadNumber<std::int32_t>(words, 1);
        const auto seed = ReadNumber<std::uint64_t>(words, 2, 0);
        std::cout << Truck0TraceFile::Write(Truck0SimulationFuzzRunner::RunResolvedLevel(level, seed).RecordedTrace);
        return 0;
    }
    if (command == "levels") {
        std::cout << Truck0ResolvedLevelTable::CreateCandidateV1().Canonical() << '\n';
        return 0;
    }
    // "verify" without a file ends here too. The text goes to std::cerr, which keeps it out of
    // redirected output.
    std::cerr << Usage;
    return 2;
}

}  // namespace
}  // namespace Pelmora::Research

int main(int count, char** words) {
    try {
        // words[0] is the name of the program, so the command starts at words + 1.
        return Pelmora::Research::Run({words + 1, words + count});
    } catch (const Platform::ArgumentException& error) {
        std::cerr << error.what() << (error.Parameter().empty() ? "" : " (" + error.Parameter() + ")") << '\n';
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
