/*
 * Checks that a record list is changed in place while it has one owner, is copied once it is
 * shared, and keeps its ids unique.
 */
#include <gtest/gtest.h>

#include "Platform.Base/Records.h"

namespace Platform {

namespace {

struct Entry {
    std::string Id;
    int Value = 0;
};
using Entries = RecordList<Entry, &Entry::Id>;

std::shared_ptr<const Entries> With(std::shared_ptr<const Entries> entries, Entry entry) {
    auto next = Editable(std::move(entries));
    next->Add(std::move(entry));
    return next;
}

}  // namespace

TEST(Records, AChangeCopiesTheListOnlyIfOthersUseIt) {
    std::shared_ptr<const Entries> entries = std::make_shared<Entries>();
    const Entries* first = entries.get();
    // Moving the pointer in leaves no second owner, so all 100 additions happen in the same
    // object.
    for (int i = 0; i < 100; ++i) entries = With(std::move(entries), {"entry" + std::to_string(i), i});
    EXPECT_EQ(entries.get(), first);
    EXPECT_EQ(entries->Find("entry42")->Value, 42);

    // Here the pointer is copied. The caller still owns the list, so the addition must go to a new
    // one.
    const auto longer = With(entries, {"one-more", 1});
    EXPECT_EQ(entries->Size(), 100u);
    EXPECT_FALSE(entries->Contains("one-more"));
    EXPECT_EQ(longer->Last().Id, "one-more");
    // Compares addresses: the new list points to the same records.
    EXPECT_EQ(longer->Find("entry42"), entries->Find("entry42")) << "records are shared";
}

TEST(Records, ASecondRecordWithTheSameIdIsRefused) {
    Entries entries;
    EXPECT_TRUE(entries.Add({"a", 1}));
    // The refused record doesn't replace the value of the first.
    EXPECT_FALSE(entries.Add({"a", 2}));
    EXPECT_EQ(entries.Size(), 1u);
    EXPECT_EQ(entries.Find("a")->Value, 1);
    EXPECT_EQ(entries.Find("b"), nullptr);
}

}  // namespace Platform
