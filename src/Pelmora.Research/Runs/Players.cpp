/*
 * Turns a player's id into simulated play and into help text. An id is split at its first dash
 * into a kind and a number, and the kind is looked up in one constant table of people. Play tries
 * "nobody" first, then this table, and then the truck's own players, so ids that are no person
 * still reach the older models. The same random seed and the same person number lead to the same
 * habits, which keeps runs repeatable.
 */
#include "Pelmora.Research/Runs/Players.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Core::Domain;

namespace {

// These players do one thing at a time, as people do. All but the last make mistakes.
const std::pair<NamedOption, SharedVisibleAbilityProfile> People[] = {
    {{"beginner", "reads an order in 2 s, presses something every 1.6 s, and often errs and pauses"},
        {"beginner", {2000, 1600, 120, 180, 4}}},
    {{"unhurried", "reads in 0.8 s and presses every 0.8 s"}, {"unhurried", {800, 800, 30, 80, 3}}},
    {{"casual", "reads in 0.5 s and presses every 0.6 s"}, {"casual", {500, 600, 30, 80, 3}}},
    {{"regular", "reads in 0.25 s and presses every 0.4 s, mostly at a single station"},
        SharedVisibleAbilityProfile::Typical()},
    {{"expert", "reads in 0.1 s, presses every 0.15 s, and hardly errs"}, SharedVisibleAbilityProfile::Skilled()},
    {{"tireless", "presses ten times a second and never errs: shows the best that one pair of hands can do"},
        {"tireless", {100, 100, 0, 0, 1}}},
};
// Usual() takes this many entries from the front of the table, so a new usual player must stand
// before "tireless" and raise this number.
constexpr std::size_t UsualPeople = 5;  // number of simulated players as slow as real people: all but "tireless"

// Not part of the table above, because it has no abilities: Play and Describe treat it separately.
constexpr NamedOption Nobody{"nobody", "lets the customers come and go: shows what the level asks for"};

// Returns a pointer into the constant table, which stays valid for the whole program, or null for
// an unknown kind. The id must be the bare kind: "casual-7" is not found.
const SharedVisibleAbilityProfile* FindAbility(std::string_view id) {
    const auto found = std::ranges::find(People, id, [](const auto& it) { return it.first.Name; });
    return found == std::end(People) ? nullptr : &found->second;
}

// The parts of a player's id: for "casual-7", the kind "casual" and the number 7. For "casual", the number is 1.
struct Person {
    // A view into the id that was given to FindPerson, so that text must outlive this object.
    std::string_view Kind;
    const SharedVisibleAbilityProfile& Ability;
    std::uint64_t Number;
};

// Returns nothing if the kind is unknown or the text after the dash is not a number. Callers then
// treat the id as some other player.
std::optional<Person> FindPerson(std::string_view id) {
    // Without a dash, find returns npos, which is cut to the length of the id. "casual-7" gives 6,
    // "casual" gives 6 too, but there it is the end of the text.
    const auto dash = std::min(id.find('-'), id.size());
    const auto* const ability = FindAbility(id.substr(0, dash));
    const auto number = dash == id.size() ? 1 : Platform::ParseInteger<std::uint64_t>(id.substr(dash + 1));
    if (!ability || !number) return std::nullopt;
    return Person{id.substr(0, dash), *ability, *number};
}

void Add(std::string& text, const NamedOption& player) {
    text += "  " + std::string(player.Name);
    // Pads the name to 20 columns, so "casual" is followed by 14 spaces. A name of 20 or more
    // characters still gets one space.
    text.append(player.Name.size() < 20 ? 20 - player.Name.size() : 1, ' ').append(player.About) += '\n';
}

}  // namespace

const std::vector<std::string>& Players::Usual() {
    // Built at the first call and then shared, so the returned reference stays valid. The order is
    // that of the table.
    static const auto ids = [] {
        std::vector<std::string> all;
        for (const auto& [info, ability] : std::span(People).first(UsualPeople)) all.emplace_back(info.Name);
        return all;
    }();
    return ids;
}

std::string Players::Number(const std::string& id, std::int64_t number) {
    // An id that already has a number is not in the table and comes back as it is, so "casual-7"
    // never becomes "casual-7-3".
    return FindAbility(id) ? id + '-' + std::to_string(number) : id;
}

std::string Players::KindOf(const std::string& id) {
    const auto person = FindPerson(id);
    // The kind is copied because it only points into the id.
    return person ? std::string(person->Kind) : id;
}

SimulatedRun Players::Play(
    const TruckResearch& truck, const std::string& id, std::unique_ptr<TruckRun> run, const ObserveRun& observe) {
    // An empty script: the run goes on without any command from a player.
    if (id == Nobody.Name) return SimulatedRun::ByScript(std::move(run), {});
    if (const auto person = FindPerson(id)) {
        auto habits = PlayerStrategy::Human(
            person->Ability.CreateHuman(person->Number, PreproductionStrategy::DefaultAdoptionPermille));
        // Give each person other random numbers, so that two people make different mistakes in the same run.
        habits.RandomSeed = DeterministicRandomStreamFactory::Shared()
                                .Create(run->Session().Provenance().RunSeed, "person-" + std::to_string(person->Number))
                                ->NextUInt64();
        // Moves the run away, so its seed had to be read before this line.
        return truck.PlayAs(std::move(run), person->Ability, habits, observe);
    }
    // Comes last, so a person in the table takes precedence over a truck's player with the same
    // id.
    if (const auto player = truck.FindPlayer(id)) return player(std::move(run), observe);
    throw Platform::ArgumentException(
        "Nobody called " + id + " plays the " + std::string(truck.Name) + "; --help names all who do.");
}

std::string Players::Describe(bool withOld) {
    std::string text = "People, each with one pair of hands; \"casual-7\" is the seventh casual player:\n";
    for (const auto& [info, ability] : People) Add(text, info);
    Add(text, Nobody);
    if (!withOld) return text;
    for (const auto* truck : Trucks::All()) {
        // Leaves out the heading for a truck that has no older players.
        if (truck->Players.empty()) continue;
        text += "Older models, on " + truck->Id() + ":\n";
        for (const auto& player : truck->Players) Add(text, player);
    }
    return text + R"(Suffixes for skilled, typical, novice and both shared- players:
  -scheduled-v2              does one thing after the other, as people do
  -preproduction-v3-p900     and in 900 of 1000 runs cooks ahead
  -human-v4-p7-a900-e30-r10  and errs: person 7 presses wrong 30 times in 1000 and misreads 10 orders
)";
}

}  // namespace Pelmora::Research
