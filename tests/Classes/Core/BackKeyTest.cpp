#include "Classes/Core/KeyBackControl.h"

#include <gtest/gtest.h>

#include <memory>

namespace {

TEST(BackKey, KeepsOneEntryForANamePushedTwice)
{
    KeyBackControl stack;
    stack.keyBackCalled();
    stack.popKeyBackCallFunc();
    for (const char* name : {"A", "A", "B", "A"})
        stack.pushKeyBackCallFunc(name, nullptr);
    EXPECT_EQ(stack.count(), 3u);
}

TEST(BackKey, PopUpsClosedOutOfOrderLeaveTheOthersTheirPlaces)
{
    KeyBackControl stack;
    std::string called;
    stack.pushKeyBackCallFunc("screen", [&] { called += "screen "; });
    BackKeyEntry lower, upper;
    lower.push(&stack, "closePopUp", [&] { called += "lower "; });
    upper.push(&stack, "closePopUp", [&] {
        called += "upper ";
        upper.remove();
    });
    stack.keyBackCalled();
    stack.keyBackCalled();
    lower.remove();
    stack.keyBackCalled();
    EXPECT_EQ(called, "upper lower screen ");
    EXPECT_EQ(stack.count(), 1u);
}

TEST(BackKey, APopUpMayOutliveTheStack)
{
    auto stack = std::make_unique<KeyBackControl>();
    BackKeyEntry entry;
    entry.push(stack.get(), "closePopUp", [] {});
    stack.reset();
    entry.remove();
}

} // namespace
