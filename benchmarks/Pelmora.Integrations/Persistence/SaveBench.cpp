/*
 * Builds a save of at least 20 MB and measures how long it takes to commit a finished round, to
 * commit a small change to the settings, and to load the file. The commits go through one
 * repository that has loaded its save already, while each load gets a new repository and a file of
 * its own. The results are reported relative to hashing, writing and parsing the plain text, which
 * are timed in the same turns.
 */
#include <filesystem>

#include <rapidjson/reader.h>

#include "Bench.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Text.h"

namespace {

using namespace Pelmora::Core::Application;
using Pelmora::Integrations::AtomicFileSaveStore;
using Platform::MainQueue::Await;

constexpr std::size_t SaveSize = 20'000'000;

// The save's records of ads and of travel, which the save stores as texts instead of JSON objects.
struct TextJournals {
    std::string Ads, Travel;

    // A journal that is not in the save yet is read as an empty text.
    void ReadFrom(const SaveGamePayloadDocument& document) {
        for (const auto [text, root] : {std::pair(&Ads, "interstitialPolicy"), std::pair(&Travel, "travel")}) {
            const auto stored = document.Find({root})->ReadText("journal").value_or("");
            // Leaves room for the entry that AddRound appends, so that adding it does not copy a
            // text of several megabytes once more.
            text->reserve(stored.size() + 1000);
            *text = stored;
        }
    }
    // Must follow AddRound, which adds to these texts only. Without it, the document would keep
    // its old journals.
    void WriteTo(SaveGamePayloadDocument& document) const {
        document.SetString({"interstitialPolicy"}, "journal", Ads);
        document.SetString({"travel"}, "journal", Travel);
    }
};

// Adds one finished run to all journals of the save.
void AddRound(SaveGamePayloadDocument& document, TextJournals& texts, int round) {
    // The id is also the key of both entries below. A new one for each call makes the save grow
    // instead of replacing an entry.
    const auto id = "truck0.settlement." + Platform::NewGuid();
    const auto hash = Platform::Sha256Hex(id);
    const auto number = std::to_string(round);
    // The values vary with the round: round 95 gets 120 + 5 = 125 coins and 95 % 4 = 3 stars.
    document.Set({"economy", "entries"}, id,
        JsonValue::Object(
            {{"kind", "settlement"}, {"sequence", round}, {"truckId", "truck0"}, {"coins", 120 + round % 90},
                {"gems", 0}, {"outcome", "applied"}, {"stars", round % 4}, {"catalogFingerprint", hash}}));
    document.Set({"dailyRewardSources", "receipts"}, id,
        JsonValue::Object({{"day", "2025-03-14"}, {"timeZone", "Europe/Berlin"}, {"sequence", round}, {"hash", hash},
            {"source",
                JsonValue::Object({{"kind", "round"}, {"operationId", id}, {"level", round % 99}, {"orders", 14}})},
            {"receipt", "{\"coins\":120,\"hash\":\"" + hash + "\"}"}, {"previous", hash}}));
    // Each entry ends with a comma, so the next can be appended without looking at the text before
    // it.
    texts.Ads += R"({"identity":")" + hash + R"(","kind":"round","level":7,"operationId":")" + id + R"(","sequence":)" +
        number + R"(,"stars":2,"truckId":"truck0"},)";
    texts.Travel += R"({"event":"","identity":")" + hash + R"(","location":"home","operationId":")" + id +
        R"(","policy":"travel.v1","sequence":)" + number + R"(,"truckId":"truck0"},)";
}

// Counts up the caller's number of rounds, so that later commits can go on from there.
std::string MakeSave(int& rounds) {
    auto document = SaveGamePayloadDocument::Empty();
    document.SetString({"settings"}, "locale", "en");
    // The texts live through all turns of the loop, as WriteTo stores the whole journals and not
    // just what is new.
    for (TextJournals texts;;) {
        for (int i = 0; i < 1000; ++i) AddRound(document, texts, rounds++);
        texts.WriteTo(document);
        // The size is known only once the save is written out, which is slow, so it is checked
        // after each 1000 rounds. The result can be up to one such batch larger than needed.
        auto text = *SaveGameJsonCodec::Create(rounds, "local-1", document)->FileText();
        if (text.size() >= SaveSize) return text;
    }
}

// Does the steps of a finished round in one transaction, including reading and storing both long
// journals. The access is taken by value, so it stays valid while the coroutine waits.
Platform::Task<> Settle(SaveGameAccess access, int round) {
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    TextJournals texts;
    texts.ReadFrom(save.Document);
    AddRound(save.Document, texts, round);
    texts.WriteTo(save.Document);
    co_await save.CommitAsync();
}

// Changes a single number. What this takes is the cost of a commit as such, whatever the size of
// the change.
Platform::Task<> SwitchMusic(SaveGameAccess access, int round) {
    auto save = co_await SaveGameTransaction::BeginAsync(access);
    save.Document.SetInt64({"settings"}, "revision", round);
    co_await save.CommitAsync();
}

const Bench::Case saving("a save of 20 MB", [] {
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-bench-" + Platform::NewGuid());
    std::filesystem::create_directories(folder);
    int rounds = 0;
    const auto text = MakeSave(rounds);

    const auto open = [&](int number) {
        const auto store = std::make_shared<AtomicFileSaveStore>(folder.string(), "save" + std::to_string(number));
        return std::make_shared<SaveGameRepository>(
            store, [] { return std::chrono::time_point_cast<UtcTime::duration>(std::chrono::system_clock::now()); });
    };
    Platform::Files::WriteNew(folder / "save0", text);
    const SaveGameAccess access{open(0), "local-1", "{0} {1}"};
    // Loads before the measurements, so that the first commit does not include the first load.
    Await(access.Repository->LoadAsync());

    // Measures all functions in turn, so that another program slows them all down equally.
    double hash = 1, write = 1, parse = 1, load = 1, settle = 1, music = 1;
    // Runs the function once per turn and keeps the best time of the ten turns.
    const auto measure = [](double& best, auto&& function) { best = std::min(best, Bench::Seconds(function, 1)); };
    for (int turn = 1; turn <= 10; ++turn) {
        const auto plain = folder / "plain";
        Platform::Files::Delete(plain);
        measure(hash, [&] { Platform::Sha256Hex(text); });
        measure(write, [&] { Platform::Files::WriteNew(plain, text); });
        // This and the next commit both count up the same number, so no two commits are given the
        // same one.
        measure(settle, [&] { Await(Settle(access, rounds++)); });
        measure(music, [&] { Await(SwitchMusic(access, rounds++)); });
        // Uses RapidJSON's Reader, because its Document does not compile with this compiler.
        measure(parse, [&] {
            rapidjson::StringStream stream(text.c_str());
            rapidjson::BaseReaderHandler<> ignore;
            rapidjson::Reader().Parse(stream, ignore);
        });
        // Gives the file written above to the load, which saves writing 20 MB again. The turns
        // start at 1 because save0 belongs to the repository that the commits use.
        std::filesystem::rename(plain, folder / ("save" + std::to_string(turn)));
        const auto fresh = open(turn);
        measure(load, [&] { Await(fresh->LoadAsync()); });
    }
    std::filesystem::remove_all(folder);

    std::fprintf(stderr, "hash %.1f ms, write %.1f ms, RapidJSON %.1f ms; load %.1f ms, commit %.1f ms\n", hash * 1e3,
        write * 1e3, parse * 1e3, load * 1e3, settle * 1e3);
    // With 20 ms each for the hash and the write, a commit of 200 ms gives 200 / 40 = 5, within
    // the limit of 6.
    Bench::Report("save-commit-of-a-round", settle / (hash + write), "x", 6);
    Bench::Report("save-commit-of-a-setting", music / (hash + write), "x", 4.5);
    Bench::Report("save-load", load / (parse + hash), "x", 4);
});

}  // namespace
