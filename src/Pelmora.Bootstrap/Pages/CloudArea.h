#pragma once

#include <memory>
#include <optional>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Pages/WaitingMessage.h"

namespace Pelmora::Bootstrap {

// What the player sees of the cloud save: next to nothing while all is well, and a question where only they can decide.
// Both belong to home; while a truck works, the cloud save keeps in the background.
class CloudArea final : public PageArea {
public:
    explicit CloudArea(std::shared_ptr<PagesContext> pages);

    void Report(PageGates& gates) const override;
    Platform::Task<> LoadAsync() override;
    void Tick() override;
    void DrawOverMessages(const Presentation::Canvas& screen) override;

private:
    using Conflict = std::shared_ptr<const Core::Application::CloudConflict>;
    Platform::Task<> ReadAsync(Conflict conflict);
    bool IsHomeSafe() const;

    const std::shared_ptr<PlayerCloud> cloud;  // none in a truck
    Presentation::CloudConflictView view;
    // The two saves of a conflict, ready to be read.
    Presentation::CloudQuestion cards;
    Conflict shown, reading;
    Presentation::WaitingMessage reloading;
};

}  // namespace Pelmora::Bootstrap
