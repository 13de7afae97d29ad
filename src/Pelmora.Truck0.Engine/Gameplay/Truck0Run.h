/*
 * Adapts the ramen truck's run flow to the interface of the shared screen. Questions about the run
 * go to the flow's gameplay controller, while time steps and commands go through the flow itself.
 * The object owns its flow by value.
 */
#pragma once

#include "Pelmora.Presentation/Truck/ITruckRun.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0RunFlow.h"

namespace Pelmora::Truck0::Engine {

// A ramen run for the screen that all trucks share.
class Truck0Run final : public Presentation::ITruckRun {
public:
    explicit Truck0Run(Application::Truck0RunFlow career) : flow(std::move(career)) {}

    // Asks the flow at each call instead of keeping a pointer, so the result is always the flow's
    // present controller.
    const Application::Truck0GameplayController& Game() const { return *flow.Gameplay(); }

    const std::string& SessionId() const override { return Game().SessionId(); }
    Core::Domain::RunStatus Status() const override { return Game().Status(); }
    std::int64_t NowMilliseconds() const override { return Game().NowMilliseconds(); }
    std::int64_t RemainingMilliseconds() const override { return Game().RemainingMilliseconds(); }
    Presentation::TruckRunScore Score() const override;
    // Call this only when the flow has a settlement, as value() is used without a check.
    const Core::Domain::RunSettlement& Settlement() const override { return flow.Settlement().value(); }

    void SetPaused(bool paused) override;
    void AdvanceBy(std::int64_t milliseconds) override { flow.AdvanceBy(milliseconds); }
    Core::Domain::CommandResult Dispatch(std::string kind, std::string targetId) override {
        return flow.Dispatch(std::move(kind), std::move(targetId));
    }
    std::vector<Core::Domain::RunEvent> DrainEvents() override { return flow.Gameplay()->DrainEvents(); }

private:
    Application::Truck0RunFlow flow;
};

}  // namespace Pelmora::Truck0::Engine
