#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"

namespace Pelmora::Bootstrap {

using Platform::Task;
using Platform::World;

std::shared_ptr<PlayerKeeper> PlayerKeeper::Current() {
    return World::Current().FindOrKeep<PlayerKeeper>("Player").shared_from_this();
}

Task<std::shared_ptr<PlayerServices>> PlayerKeeper::OpenPlayerAsync() {
    const auto turn = co_await opening.Enter();
    if (player && !player->Cloud->IsOutdated()) co_return player;
    const auto news = player ? TakeNews() : "";
    player = co_await PlayerServices::CreateAsync();
    player->Cloud->Tell(news);
    co_return player;
}

std::string PlayerKeeper::TakeNews() const {
    auto news = player->Cloud->TakeNews();
    return news.empty() && player->Cloud->Account() ? "cloud.synced" : news;
}

void PlayerKeeper::Replace(std::string notice) {
    Current()->player.reset();
    SceneLoadingPresenter::LoadHome(std::move(notice));
}

void PlayerKeeper::OnUpdate(double) {
    if (!player) return;
    if (player->Days) player->Days->Tick();
    auto& cloud = *player->Cloud;
    cloud.Tick();
    // Waits until the task for the cloud save has ended, because it may still change the message for the player.
    if (!cloud.IsOutdated() || cloud.IsWorking() || !cloud.CanReplacePlayer()) return;
    // The player's save has been replaced: loads the new save and tells the player why.
    Replace(TakeNews());
}

void PlayerKeeper::OnPause(bool) {
    if (player) player->Cloud->RequestSync();
}

void PlayerKeeper::OnQuit() {
    if (player) player->Cloud->Quit();
}

std::shared_ptr<const PlayerServices> PlayerKeeper::Player() {
    const auto* keeper = World::Current().Find<PlayerKeeper>();
    return keeper ? keeper->player : nullptr;
}

bool PlayerKeeper::IsSaving() {
    const auto player = Player();
    return player && player->IsSaving();
}

}  // namespace Pelmora::Bootstrap
