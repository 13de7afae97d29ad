#include "Pelmora.Bootstrap/Pages/SettingsArea.h"

#include "Pelmora.Bootstrap/Pages/AccountArea.h"
#include "Pelmora.Bootstrap/Pages/AdsArea.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Core::Application::CloudSyncStatus;
using Core::Application::SaveCommitStatus;
using Platform::Task;
using Presentation::SettingsPageActionKind;

SettingsArea::SettingsArea(
    std::shared_ptr<PagesContext> pages, const PageLinks& links, std::function<void(const std::string&)> openLink)
    : PageArea(std::move(pages)), links(links), openLink(std::move(openLink)), languages(this->pages->Clock) {
    if (!this->openLink)
        this->openLink = [this](const std::string& address) {
            if (!Platform::Phone::OpenLink(address)) this->pages->ShowToast("globalPages.serviceUnavailable");
        };
}

void SettingsArea::Report(PageGates& gates) const {
    gates.SettingsOpen |= pages->Page == this;
    gates.LanguageListOpen |= languagesOpen;
}

void SettingsArea::Tick() {
    const auto& settings = pages->Settings;
    if (appliedRevision == settings.Revision) return;
    appliedRevision = settings.Revision;
    Presentation::PelmoraSfxPlayer::GetOrCreate().SetSoundEffectsEnabled(settings.SfxEnabled);
    pages->Music->SetEnabled(settings.MusicEnabled);
}

void SettingsArea::DrawPage(const Presentation::Canvas& page) {
    const auto& settings = pages->Settings;
    const auto account = Account();
    const auto gates = pages->Gates();
    const auto action = Presentation::SettingsPageView::Draw(page,
        {
            .MusicEnabled = settings.MusicEnabled,
            .SfxEnabled = settings.SfxEnabled,
            .Locale = settings.Locale,
            .Busy = gates.IsBusy(),
            .HasAccounts = pages->Player->Accounts != nullptr,
            .PlayerName = account ? ServiceScreens::NameOf(account->PlatformSubject) : "",
            .IsInCloud = account && pages->Player->Cloud->Status().Status == CloudSyncStatus::Synchronized,
            .HasHelp = !links.HelpAddress.empty(),
            .HasLinks = !links.Games.empty() && !links.Socials.empty(),
            .ShowPrivacyChoices = pages->Player->Ads != nullptr,
        });
    if (action) Act(*action);
}

Core::Application::PlatformAccount SettingsArea::Account() const {
    return pages->Player->Cloud->Account();
}

void SettingsArea::Act(const Presentation::SettingsPageAction& action) {
    if (!pages->Gates().CanActOnSettings()) return;
    switch (action.Kind) {
        case SettingsPageActionKind::Back: pages->Page = nullptr; break;
        case SettingsPageActionKind::SetMusic: Start(Change::Music, action.Enabled); break;
        case SettingsPageActionKind::SetSfx: Start(Change::Sfx, action.Enabled); break;
        case SettingsPageActionKind::ChooseLanguage: languagesOpen = true; break;
        case SettingsPageActionKind::ContactHelp:
            openLink(links.HelpDraft(Account() ? Account()->GamePlayerId : "",
                [this](std::string_view key) { return pages->ResolveText(key); }));
            break;
        case SettingsPageActionKind::OpenGame: openLink(links.Games.at(action.Index)); break;
        case SettingsPageActionKind::OpenSocial: openLink(links.Socials.at(action.Index)); break;
        case SettingsPageActionKind::PrivacyChoices: pages->Area<AdsArea>().AskForConsent(); break;
        case SettingsPageActionKind::SignIn: pages->Area<AccountArea>().OfferSignIn(); break;
        case SettingsPageActionKind::AccountOptions: pages->Area<AccountArea>().ShowOptions(); break;
    }
}

void SettingsArea::DrawOverlay(const Presentation::Canvas& screen) {
    const auto choice =
        languages.Draw(screen, pages->Localization, languagesOpen, !pages->Gates().CanUseLanguageList());
    if (!choice) return;
    if (choice->empty()) languagesOpen = false;
    else Start(Change::Locale, false, *choice);
}

void SettingsArea::Start(Change change, bool enabled, std::string locale) {
    pages->StartOperation([=, this] { return SaveAsync(change, enabled, locale); }, "globalPages.saveFailed");
}

Task<> SettingsArea::SaveAsync(Change change, bool enabled, std::string locale) {
    const auto& store = *pages->Player->SettingsPersistence;
    const auto revision = pages->Settings.Revision;
    const auto result = co_await (change == Change::Music ? store.SetMusicAsync(revision, enabled)
            : change == Change::Sfx                       ? store.SetSfxAsync(revision, enabled)
                                                          : store.SetLocaleAsync(revision, locale));
    if (pages->IsDisposed()) co_return;
    pages->Settings = result.Snapshot;
    pages->Localization.ApplyCommittedLocale(pages->Settings.Locale);
    if (result.Status == SaveCommitStatus::StaleExpectedRevision) pages->ShowToast("globalPages.settingsChanged");
    else if (change == Change::Locale) languagesOpen = false;
}

}  // namespace Pelmora::Bootstrap
