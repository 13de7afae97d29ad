#include "Platform.Services/Services.h"

#include <cstdlib>
#include <fstream>

#include "Platform.Base/Sha256.h"

namespace Platform {

std::shared_ptr<OnlineServices> OnlineServices::Open(const std::filesystem::path& dataFolder, ServiceProject project) {
    const char* given = std::getenv("PELMORA_SERVICES");
    std::filesystem::path folder = given && *given ? std::filesystem::path(given) : dataFolder / "services";
    if (project.Environment != ServiceProject().Environment) folder /= project.Environment;
    // The data folder may have the same path on several computers. So the device id also depends on the computer's id.
    std::string computer;
    std::ifstream("/etc/machine-id") >> computer;
    const auto device = Sha256Hex(computer + std::filesystem::absolute(dataFolder).lexically_normal().string());
    return std::make_shared<OnlineServices>(std::make_shared<ServiceStore>(folder, device), std::move(project));
}

}  // namespace Platform
