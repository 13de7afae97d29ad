#pragma once

#include <memory>
#include <optional>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Pages/WaitingMessage.h"

namespace Pelmora::Bootstrap {

// Shows messages about the cloud save, and asks which save to keep if device and cloud differ. Only at home: during a
// run the cloud save works in the background.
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

    const std::shared_ptr<PlayerCloud> cloud;  // null in a truck's scene
    Presentation::CloudConflictView view;
    // The two saves as the player sees them in the question which one to keep.
    Presentation::CloudQuestion cards;
    Conflict shown, latest;  // the conflict that `cards` shows, and the last one passed to ReadAsync
    Presentation::WaitingMessage reloading;
};

}  // namespace Pelmora::Bootstrap
