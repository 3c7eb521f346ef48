#include <cstdlib>
#include <gtest/gtest.h>
#include <string>

// Each plays both ends, and fails when something else comes back than was sent.
TEST(SocketLab, EveryDemonstrationWorks)
{
    for (const std::string demo : {"greeting", "echo", "guests", "record", "records", "fragments",
                                   "match", "datagrams", "connected"})
        EXPECT_EQ(std::system(("printf 'a line\\nanother\\n' | timeout 30 " SOCKETLAB " " + demo +
                               " >/dev/null")
                                  .c_str()),
                  0)
            << demo;
}
