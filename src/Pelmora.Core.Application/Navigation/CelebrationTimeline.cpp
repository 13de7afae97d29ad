/*
 * Runs one confetti celebration at a time and computes each picture of it from its age alone.
 * TryStart draws a launch speed, rotation and spin for each particle and keeps them with the start
 * time. Sample works out the positions anew from these values, so nothing moves between calls and
 * a skipped frame does no harm. Whether a celebration runs follows from a non-empty identity and
 * the total duration, not from a stored flag.
 */
#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;

void CelebrationVisualConfiguration::Validate() const {
    const auto require = [](bool condition, const char* parameter) {
        if (!condition) throw ArgumentOutOfRangeException(parameter);
    };
    require(ParticlesPerSide >= 8 && ParticlesPerSide <= 256, "particlesPerSide");
    require(
        ConfettiLifetimeMilliseconds >= 200 && ConfettiLifetimeMilliseconds <= 20000, "confettiLifetimeMilliseconds");
    const std::pair<double, const char*> positive[] = {
        {MinHorizontalSpeed, "minHorizontalSpeed"},
        {MaxHorizontalSpeed, "maxHorizontalSpeed"},
        {MinUpwardSpeed, "minUpwardSpeed"},
        {MaxUpwardSpeed, "maxUpwardSpeed"},
        {Gravity, "gravity"},
    };
    // A plain comparison would let infinity through, and infinite speed times a time of 0 gives
    // NaN as an offset.
    for (const auto& [value, parameter] : positive) require(std::isfinite(value) && value > 0, parameter);
    require(std::isfinite(MaxAngularSpeed) && MaxAngularSpeed >= 0, "maxAngularSpeed");
    if (MaxHorizontalSpeed < MinHorizontalSpeed || MaxUpwardSpeed < MinUpwardSpeed)
        throw ArgumentException("Each maximum speed must be at least its minimum.");
}

CelebrationTimeline::CelebrationTimeline(const Domain::ISessionClock& clock,
    std::unique_ptr<Domain::IRandomSource> random, const CelebrationVisualConfiguration& configuration)
    : clock(clock), random(std::move(random)), configuration(configuration) {
    // Throws on a bad configuration, so the other methods can rely on the checked ranges.
    configuration.Validate();
}

bool CelebrationTimeline::TryStart(std::string id) {
    // An empty identity means that nothing was started, so such an ID must not get in.
    if (Platform::IsBlank(id)) throw ArgumentException("A celebration identity is required.", "id");
    const auto now = clock.ReadMilliseconds();
    if (IsActiveAt(now)) return false;

    particles.clear();
    for (int index = 0; index < 2 * configuration.ParticlesPerSide; ++index) {
        const bool left = index < configuration.ParticlesPerSide;
        // Each particle takes four random numbers in this order. Another order would give
        // different confetti for the same random sequence.
        const double across = Between(configuration.MinHorizontalSpeed, configuration.MaxHorizontalSpeed);
        const double up = Between(configuration.MinUpwardSpeed, configuration.MaxUpwardSpeed);
        const double rotation = Between(-180, 180);
        const double spin = Between(-configuration.MaxAngularSpeed, configuration.MaxAngularSpeed);
        // The right side is the mirror image of the left, and `up` is negated because positive Y
        // is down.
        particles.push_back({left ? across : -across, -up, rotation, spin});
    }
    startedAt = now;
    identity = std::move(id);
    return true;
}

CelebrationSnapshot CelebrationTimeline::Sample() {
    const auto now = clock.ReadMilliseconds();
    CelebrationSnapshot snapshot;
    if (identity.empty()) return snapshot;
    snapshot.CelebrationId = identity;
    const auto age = snapshot.AgeMilliseconds = now - startedAt;
    // After the end, the snapshot still carries the identity and the age, but no popper or
    // confetti.
    if (!IsActiveAt(now)) return snapshot;
    snapshot.IsActive = true;
    if (age < PopperDurationMilliseconds) {
        snapshot.PopperVisible = true;
        // Multiplying before the integer division keeps the frames apart: age 500 gives frame 6
        // and age 999 gives frame 11, the last.
        snapshot.PopperFrameIndex = static_cast<int>(age * PopperFrameCount / PopperDurationMilliseconds);
    }
    if (age < ConfettiStartsAtMilliseconds) return snapshot;
    const double t = static_cast<double>(age - ConfettiStartsAtMilliseconds) / 1000;
    for (int index = 0; const auto& particle : particles) {
        // Gravity pulls a particle back down: with a speed of -1100 and gravity 2300, one second
        // gives -1100 + 1150 = 50, just below its start.
        snapshot.Confetti.push_back({
            .ParticleIndex = index,
            .ArtworkIndex = index % ConfettiArtworkCount,
            .IsLeft = index < configuration.ParticlesPerSide,
            .OffsetX = particle.Vx * t,
            .OffsetY = particle.Vy * t + t * (t * (configuration.Gravity * 0.5)),
            .RotationDegrees = particle.Rotation + t * particle.AngularSpeed,
        });
        ++index;
    }
    return snapshot;
}

bool CelebrationTimeline::IsActive() {
    return IsActiveAt(clock.ReadMilliseconds());
}

// The old particles may stay, because Sample stops at an empty identity and TryStart replaces
// them.
void CelebrationTimeline::Reset() {
    clock.ReadMilliseconds();  // throws if the clock has gone back
    identity.clear();
}

// With the default lifetime this is 800 + 3000 = 3800. With the shortest allowed one, 200, both
// values are 1000.
std::int64_t CelebrationTimeline::TotalDurationMilliseconds() const {
    return std::max(
        PopperDurationMilliseconds, ConfettiStartsAtMilliseconds + configuration.ConfettiLifetimeMilliseconds);
}

// Returns a random number between `min` and `max`. Uses only 53 random bits, because a double cannot hold more.
double CelebrationTimeline::Between(double min, double max) {
    // The shift leaves a whole number below 2^53, and the factor scales it to at least 0 and less
    // than 1.
    return (max - min) * (static_cast<double>(random->NextUInt64() >> 11) * 0x1p-53) + min;
}

}  // namespace Pelmora::Core::Application
