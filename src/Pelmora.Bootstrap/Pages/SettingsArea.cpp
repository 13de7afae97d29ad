/*
 * Draws the settings page and saves what the player changes there. DrawPage passes a press to Act,
 * which opens a link, calls another area or starts a save. Both kinds of save end in Show, which
 * replaces the shared settings with the saved ones; Tick then sees the new revision and adjusts
 * the sound. Switches are saved in the background, while a language is saved as an operation that
 * holds up other operations.
 */
#include "Pelmora.Bootstrap/Pages/SettingsArea.h"

#include "Pelmora.Bootstrap/Pages/AccountArea.h"
#include "Pelmora.Bootstrap/Pages/AdsArea.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Core::Application::CloudSyncStatus;
using Core::Application::SaveCommitStatus;
using Platform::Task;
using Presentation::SettingsPageActionKind;

SettingsArea::SettingsArea(
    std::shared_ptr<PagesContext> pages, const PageLinks& links, std::function<void(const std::string&)> openLink)
    : PageArea(std::move(pages)), links(links), openLink(std::move(openLink)), languages(this->pages->Clock) {
    // Checks the member, because the parameter of the same name has already been moved from.
    if (!this->openLink)
        this->openLink = [this](const std::string& address) {
            if (!Platform::Phone::OpenLink(address)) this->pages->ShowToast("globalPages.serviceUnavailable");
        };
}

void SettingsArea::Report(PageGates& gates) const {
    // All areas report into the same gates, so this one may set a flag but must not clear what
    // another has set.
    gates.SettingsOpen |= pages->Page == this;
    gates.LanguageListOpen |= languagesOpen;
    gates.ChangeUnresolved |= IsSaving();
}

// While IsSaving() is true, `saving` holds a task, because Switch sets both. Repeated ticks do no
// harm: StartOperation ignores them while the first wait is running.
void SettingsArea::Tick() {
    // A player who leaves the page or opens the list of languages must wait until the switches are saved.
    if (IsSaving() && (pages->Page != this || languagesOpen)) pages->StartOperation([this] { return *saving; });
    const auto& settings = pages->Settings;
    // The applied revision begins at -1, so settings with a revision of 0 or more are applied on
    // the first tick.
    if (appliedRevision == settings.Revision) return;
    appliedRevision = settings.Revision;
    Presentation::PelmoraSfxPlayer::GetOrCreate().SetSoundEffectsEnabled(settings.SfxEnabled);
    pages->Music->SetEnabled(settings.MusicEnabled);
}

void SettingsArea::DrawPage(const Presentation::Canvas& page) {
    const auto& settings = pages->Settings;
    const auto account = Account();
    // A switch that is being saved shows the player's choice, not the saved value. If music is
    // saved as on and the player turns it off, `music` is false and the page shows off at once,
    // while Tick leaves the sound on until the save has ended.
    const auto action = Presentation::SettingsPageView::Draw(page,
        {
            .MusicEnabled = music.value_or(settings.MusicEnabled),
            .SfxEnabled = sfx.value_or(settings.SfxEnabled),
            .Locale = settings.Locale,
            .HasAccounts = pages->Player->Accounts != nullptr,
            .PlayerName = account ? ServiceScreens::NameOf(account->PlatformSubject) : "",
            .IsInCloud = account && pages->Player->Cloud->Status().Status == CloudSyncStatus::Synchronized,
            .HasHelp = !links.HelpAddress.empty(),
            // The panel with the links always shows our games together with our social pages.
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
        case SettingsPageActionKind::SetMusic: Switch(music, action.Enabled); break;
        case SettingsPageActionKind::SetSfx: Switch(sfx, action.Enabled); break;
        case SettingsPageActionKind::ChooseLanguage: languagesOpen = true; break;
        case SettingsPageActionKind::ContactHelp:
            // Without an account the id is empty, and HelpDraft leaves out the line with the
            // player's id.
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
    // The result has three cases: no choice yet, an empty text that closes the list, or a locale
    // to save.
    const auto choice =
        languages.Draw(screen, pages->Localization, languagesOpen, !pages->Gates().CanUseLanguageList());
    if (!choice) return;
    if (choice->empty()) languagesOpen = false;
    else pages->StartOperation([this, choice] { return SaveLocaleAsync(*choice); }, "globalPages.saveFailed");
}

void SettingsArea::Switch(std::optional<bool>& which, bool enabled) {
    // Must be read before `which` is set, because that alone makes IsSaving() true and no save
    // would start.
    const bool isSaving = IsSaving();
    which = enabled;
    // A running save needs no second task, because its loop finds the new position by itself.
    if (!isSaving) saving = SaveSwitchesAsync();
}

// Saves the switches one after the other. Must not rely on Tick, which is no longer called when the window has closed.
Task<> SettingsArea::SaveSwitchesAsync() {
    const auto& store = *pages->Player->SettingsPersistence;
    while (IsSaving()) {
        // Read again for each save, because Show has replaced the settings, and with them the
        // revision, after the last one.
        const auto revision = pages->Settings.Revision;
        // If both switches are waiting, music is saved first and sound effects in the next round.
        const bool isMusic = music.has_value();
        auto& position = isMusic ? music : sfx;
        const bool enabled = *position;
        try {
            Show(co_await (isMusic ? store.SetMusicAsync(revision, enabled) : store.SetSfxAsync(revision, enabled)));
            // If the player turns music off and on again during the save, `enabled` is false but
            // the position is true, so the loop saves once more with true.
            if (position != enabled) continue;  // the player has pressed the switch again
        } catch (...) {
            Platform::LogFailure("settings", std::current_exception());
            pages->ShowToast("globalPages.saveFailed");
        }
        // Also reached after a failure, so the switch goes back to the saved value and the loop
        // does not try the same change forever.
        position.reset();
    }
}

Task<> SettingsArea::SaveLocaleAsync(std::string locale) {
    if (!pages->Localization.CanSelect(locale))
        throw Platform::ArgumentException("This locale is not selectable in this build.", "locale");
    const auto result =
        co_await pages->Player->SettingsPersistence->SetLocaleAsync(pages->Settings.Revision, std::move(locale));
    // The player has chosen a new language, so the message that the old language has no texts must disappear.
    if (pages->Localization.EnglishFallbackActive()) pages->Toast.Clear();
    // From here on, the localization uses the new language, so the fallback check below is about
    // another language than the one above.
    Show(result);
    // After a stale revision the list stays open. The player can choose again, now with the
    // revision that Show has stored.
    if (result.Status == SaveCommitStatus::StaleExpectedRevision || pages->IsDisposed()) co_return;
    languagesOpen = false;
    if (pages->Localization.EnglishFallbackActive()) pages->ShowNews("settings.languageSelection.fallback");
}

void SettingsArea::Show(const Core::Application::PlayerSettingsCommitResult& result) {
    if (pages->IsDisposed()) return;
    // The snapshot is taken over for a stale revision too, so that the next save does not send the
    // outdated revision again.
    pages->Settings = result.Snapshot;
    pages->Localization.ApplyCommittedLocale(pages->Settings.Locale);
    if (result.Status == SaveCommitStatus::StaleExpectedRevision) pages->ShowToast("globalPages.settingsChanged");
}

}  // namespace Pelmora::Bootstrap
