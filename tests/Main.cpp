#include <gtest/gtest.h>

#include "Platform.Base/Tasks/Worker.h"

// Runs the tests of a module.
int main(int count, char** arguments) {
    const Platform::WorkerThreads workers;
    testing::InitGoogleTest(&count, arguments);
    return RUN_ALL_TESTS();
}
