// Runs the tests of one file (--file=tests/x.cpp), or all of them.
#include "base/log.h"

#include <cstring>
#include <gtest/gtest.h>
#include <string>

namespace {
// A text without translation, a frame, a clip or a sound that the packs don't hold fails the test that met it. One that
// asks for such a thing on purpose clears the list.
class NothingIsMissing : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { clearMissingThings(); }
    void OnTestEnd(const testing::TestInfo&) override {
        for (const auto& thing : missingThings()) ADD_FAILURE() << "missing: " << thing;
    }
};
} // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new NothingIsMissing);
    std::string file;
    for (int i = 1; i < count; ++i)
        if (!std::strncmp(arguments[i], "--file=", 7)) file = arguments[i] + 7;
    if (!file.empty()) {
        std::string names;
        auto& all = *testing::UnitTest::GetInstance();
        for (int s = 0; s < all.total_test_suite_count(); ++s) {
            auto& suite = *all.GetTestSuite(s);
            for (int t = 0; t < suite.total_test_count(); ++t) {
                auto& test = *suite.GetTestInfo(t);
                if (std::string_view(test.file()).ends_with(file)) names += std::string(suite.name()) + "." + test.name() + ":";
            }
        }
        if (names.empty()) {
            std::fprintf(stderr, "no test in %s\n", file.c_str());
            return 1;
        }
        testing::GTEST_FLAG(filter) = names;
    }
    return RUN_ALL_TESTS();
}
