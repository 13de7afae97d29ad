#include "Pelmora.Presentation/Home/HomeFailureView.h"

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

constexpr Rect Panel{1082, 696, 1675, 1167}, Retry{1662, 1560, 516, 143};
constexpr LabelStyle Title{.Size = 80, .WordWrap = true}, Detail{.Size = 48, .WordWrap = true}, ButtonText{.Size = 62};

}  // namespace

bool HomeFailureView::Draw(const Canvas& page, std::string_view failure) {
    page.Fill("home.failure.background", PlayerColors::Page);
    page.Art("Truck0/UI/popup-small", Panel);
    page.Label("home.failure.title", {1240, 1050, 1360, 200}, Resolve("globalPages.loadingFailed"), Title);
    page.Label("home.failure.detail", {1240, 1260, 1360, 270},
        ResolveFormatted("home.save-error", {std::string(failure)}), Detail);
    page.Art("Truck0/UI/btn-replay", Retry);
    page.Label("home.failure.retry.text", {Retry.X + 158, Retry.Y, Retry.Width - 198, Retry.Height - 12},
        Resolve("commerce.exchange.retry"), ButtonText);
    return page.Button("home.failure.retry", Retry);
}

}  // namespace Pelmora::Presentation
