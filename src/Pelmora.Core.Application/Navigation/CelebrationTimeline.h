#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Application {

// How the confetti flies. Speeds are in canvas units or degrees per second.
struct CelebrationVisualConfiguration {
    int ParticlesPerSide = 24;
    int ConfettiLifetimeMilliseconds = 3000;
    double MinHorizontalSpeed = 150;
    double MaxHorizontalSpeed = 2300;
    double MinUpwardSpeed = 1100;
    double MaxUpwardSpeed = 2450;
    double Gravity = 2300;
    double MaxAngularSpeed = 240;

    void Validate() const;
};

// One piece of confetti. The offset is its distance from the party popper; positive Y is down.
struct CelebrationParticleSnapshot {
    int ParticleIndex;
    int ArtworkIndex;
    bool IsLeft;
    double OffsetX, OffsetY;
    double RotationDegrees;
};

struct CelebrationSnapshot {
    std::string CelebrationId;
    std::int64_t AgeMilliseconds = 0;
    bool IsActive = false;
    bool PopperVisible = false;
    int PopperFrameIndex = 11;
    std::vector<CelebrationParticleSnapshot> Confetti;
};

// The animation of a celebration: two party poppers burst, and confetti flies and falls. Only one runs at a time.
class CelebrationTimeline {
public:
    static constexpr int PopperFrameCount = 12;
    static constexpr int PopperDurationMilliseconds = 1000;
    static constexpr int ConfettiStartsAtMilliseconds = 800;
    static constexpr int ConfettiArtworkCount = 8;

    CelebrationTimeline(const Domain::ISessionClock& clock, std::unique_ptr<Domain::IRandomSource> random,
        const CelebrationVisualConfiguration& configuration = {});

    // Starts a celebration. Returns false if another one is still running.
    bool TryStart(std::string id);
    CelebrationSnapshot Sample();
    bool IsActive();
    // So far nothing uses it.
    void Reset();
    std::int64_t TotalDurationMilliseconds() const;

private:
    struct ParticleSeed {
        double Vx, Vy, Rotation, AngularSpeed;
    };

    double Between(double min, double max);
    bool IsActiveAt(std::int64_t now) const {
        return !identity.empty() && now - startedAt < TotalDurationMilliseconds();
    }

    NavigationClock clock;
    std::unique_ptr<Domain::IRandomSource> random;
    CelebrationVisualConfiguration configuration;
    std::vector<ParticleSeed> particles;  // first all from the left popper, then all from the right one
    std::int64_t startedAt = 0;
    std::string identity;
};

}  // namespace Pelmora::Core::Application
