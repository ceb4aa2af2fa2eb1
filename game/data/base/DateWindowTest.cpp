/*
 * Checks the bounds of a window from just before midnight and at midnight itself: the start counts
 * as within, the end only with LastMoment::Included.
 */
#include "game/data/base/DateWindow.h"

#include <gtest/gtest.h>

TEST(DateWindow, ClosesAsItsEndDayBegins) {
    const DateTime night = DateTime::Of(2024, 3, 1, 23, 59), midnight = DateTime::Of(2024, 3, 2);
    EXPECT_TRUE((DateWindow{"20240301", "20240302"}.Contains(night)));
    EXPECT_FALSE((DateWindow{"20240302", "20240303"}.Contains(night)));
    EXPECT_FALSE((DateWindow{"20240201", "20240301"}.Contains(night)));
    // An empty End counts as long ago, so Contains is false even after Start.
    EXPECT_FALSE((DateWindow{"20240301", ""}.Contains(night)));
    EXPECT_FALSE((DateWindow{"20240301", "20240302"}.Contains(midnight)));
    EXPECT_TRUE((DateWindow{"20240301", "20240302", DateWindow::LastMoment::Included}.Contains(midnight)));
}
