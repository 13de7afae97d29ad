#pragma once

namespace Pelmora::Bootstrap {

// A host with something to save. Closing the window waits for it.
class QuitGuard {
public:
    virtual ~QuitGuard() = default;
    virtual bool MayQuit() const = 0;
};

}  // namespace Pelmora::Bootstrap
