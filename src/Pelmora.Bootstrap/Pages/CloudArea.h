#pragma once

#include <memory>
#include <optional>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Pages/WaitingMessage.h"

namespace Pelmora::Bootstrap {

// Shows messages about the cloud save at home. If the saves on this device and in the cloud differ, asks the player
// which one to keep.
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
    void DrawQuestion(const Presentation::Canvas& screen);

    const std::shared_ptr<PlayerCloud> cloud;  // null in a truck's scene
    Presentation::CloudConflictView view;
    Presentation::CloudQuestion cards;  // the contents of both saves, for the question which one to keep
    Conflict prepared;                  // the conflict whose saves `cards` shows
    Conflict lastRead;                  // the conflict that ReadAsync is reading or has read last
    Presentation::WaitingMessage reloadingMessage;
};

}  // namespace Pelmora::Bootstrap
