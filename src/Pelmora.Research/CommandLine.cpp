#include "Pelmora.Research/CommandLine.h"

#include <unistd.h>

#include <cstdio>

namespace Pelmora::Research {

void CommandLine::ShowProgress(double done) {
    if (isatty(STDERR_FILENO)) std::fprintf(stderr, done < 1 ? "\r%3.0f%%" : "\r    \r", 100 * done);
}

}  // namespace Pelmora::Research
