#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"
#include "Pelmora.Presentation/Commerce/GemToCoinExchangeView.h"

namespace Pelmora::Bootstrap {

// The popup that exchanges gems for coins. It opens with the plus beside the player's coins: at home, on its pages and
// in the trucks' shops.
class ExchangeArea final : public PageArea {
public:
    explicit ExchangeArea(std::shared_ptr<PagesContext> pages);

    void Open() override;
    void Equip(Presentation::TruckScreenHooks& hooks) override;

    void Report(PageGates& gates) const override;
    bool IsSaving() const override;
    void Tick() override { workflow->TakeWallet(pages->Wallet.Wallet()); }
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    Platform::Task<> OpenAsync();
    Platform::Task<> ReloadAsync();
    // Exchanges gems for coins. If `repeated`, sends the last exchange again, because its answer was lost. The player
    // pays only once.
    Platform::Task<> ExchangeAsync(bool repeated);

    void Act(Presentation::GemToCoinExchangeAction action);
    void Close();

    const std::shared_ptr<Core::Application::GemToCoinExchangeWorkflow> workflow;
    Presentation::GemToCoinExchangeView view;
};

}  // namespace Pelmora::Bootstrap
