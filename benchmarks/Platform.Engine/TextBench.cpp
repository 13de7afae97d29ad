/*
 * Measures how long Text takes to answer the same question again and again, once for measuring a
 * label and once for fitting it into a box.
 */
#include "Bench.h"
#include "Platform.Engine/Text/Text.h"

namespace {

using namespace Platform;

const Bench::Case labels("labels", [] {
    constexpr std::string_view Label = "Geschwindigkeitsbegrenzungen für alle Foodtrucks";
    constexpr int Times = 100'000;
    const TextStyle style{.FontSize = 40, .WordWrap = true};
    const auto report = [&](std::string_view name, auto&& ask) {
        const double seconds = Bench::Seconds([&] {
            for (int i = 0; i < Times; ++i) ask();
        });
        // Turns the total into microseconds for each call: 0.05 s for 100,000 calls is 0.5 us.
        Bench::Report(name, seconds / Times * 1e6, "us", 1);
    };
    report("text-measure-again", [&] { Text::Measure(Label, style); });
    report("text-fit-again", [&] { Text::FitSize(Label, style, {300, 90}, 26); });
});

}  // namespace
