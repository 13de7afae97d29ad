/*
 * Goes through the stored record, the truck's level and the phone in that order, and records the
 * request after the phone reports that the dialog was shown.
 */
#include "Pelmora.Core.Application/Reviews/NativeReviewAttempt.h"

namespace Pelmora::Core::Application {

using enum NativeReviewOutcome;

Platform::Task<NativeReviewOutcome> AttemptNativeReviewAsync(
    std::shared_ptr<const NativeReviewAttemptPersistenceService> store, std::shared_ptr<INativeReviewService> service,
    Platform::CancellationToken token) {
    const auto stored = co_await store->LoadAsync(token);
    if (stored.SuppressesAnotherRequest()) co_return AlreadyReserved;
    if (!stored.IsEligible()) co_return NotEligible;
    if (!service || !co_await service->IsAvailableAsync(token)) co_return Unavailable;
    // The last point at which `token` counts: the two calls below do not take it, so cancelling
    // cannot separate a shown dialog from its record.
    token.ThrowIfCancellationRequested();
    if (!co_await service->RequestAsync()) co_return NotAsked;
    co_await store->RecordAsync();
    co_return RequestAttempted;
}

}  // namespace Pelmora::Core::Application
