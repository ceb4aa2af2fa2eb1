/*
 * Calculates with moments kept as milliseconds and turns them into calendar days and text through
 * std::chrono. The calendar methods read the number as it stands, so for another clock shift it
 * first with ToGameClock() or ToDeviceClock(), then ask for the day or text. Adding and shifting
 * leave the smallest and largest dates as they are, and Text() gives nothing for them.
 */
#include "engine/base/Dates.h"

#include <chrono>
#include <ctime>

#include "engine/base/Text.h"
#include "engine/base/math/Numbers.h"

namespace {

using std::chrono::days, std::chrono::floor, std::chrono::milliseconds, std::chrono::sys_days,
    std::chrono::sys_time, std::chrono::system_clock, std::chrono::weekday, std::chrono::year,
    std::chrono::year_month_day;

sys_time<milliseconds> TimeOf(DateTime date) { return sys_time<milliseconds>(milliseconds(date.Milliseconds)); }
// Rounds down, not towards zero, so that -1 millisecond belongs to 31 December 1969.
year_month_day DayOf(DateTime date) { return floor<days>(TimeOf(date)); }

}  // namespace

DateTime DateTime::UtcNow() {
    return {duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count()};
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    // A day past the end of the month runs on: 30 February 2023 becomes 2 March. The month must be
    // 1 to 12.
    const sys_days date = std::chrono::year(year) / month / day;
    return DateTime{duration_cast<milliseconds>(date.time_since_epoch()).count()} + hour * OneHour +
           minute * OneMinute + second * OneSecond;
}

DateTime DateTime::operator+(int64_t milliseconds) const {
    DateTime sum = *this;
    // A sum can only overflow in the direction of what is added, so its sign picks the end.
    if (IsReal() && __builtin_add_overflow(Milliseconds, milliseconds, &sum.Milliseconds))
        return milliseconds < 0 ? Smallest() : Largest();
    return sum;
}

DateTime DateTime::operator-(int64_t milliseconds) const {
    // INT64_MIN has no positive counterpart; negating it would overflow.
    return *this + (milliseconds == INT64_MIN ? INT64_MAX : -milliseconds);
}

int64_t DateTime::operator-(DateTime earlier) const {
    int64_t between = 0;
    if (__builtin_sub_overflow(Milliseconds, earlier.Milliseconds, &between))
        return *this < earlier ? INT64_MIN : INT64_MAX;
    return between;
}

DateTime DateTime::ToGameClock() const { return *this + 9 * OneHour; }

DateTime DateTime::ToDeviceClock() const {
    if (!IsReal()) return *this;
    const time_t seconds = time_t(floor<std::chrono::seconds>(TimeOf(*this)).time_since_epoch().count());
    tm local{};
    localtime_r(&seconds, &local);
    return *this + local.tm_gmtoff * OneSecond;
}

DateTime DateTime::Date() const {
    // Rounding the smallest date down to a day would leave the range of int64_t.
    if (!IsReal()) return *this;
    return {duration_cast<milliseconds>(floor<days>(TimeOf(*this)).time_since_epoch()).count()};
}

// std::chrono::year holds -32767 to 32767, so these need a date within that range.
int DateTime::Year() const { return int(DayOf(*this).year()); }
int DateTime::Month() const { return int(unsigned(DayOf(*this).month())); }
int DateTime::Day() const { return int(unsigned(DayOf(*this).day())); }
int DateTime::DayOfWeek() const { return int(weekday(floor<days>(TimeOf(*this))).c_encoding()); }

std::string DateTime::Text(std::string_view pattern) const {
    if (!IsReal()) return {};
    const int64_t sinceMidnight = *this - Date();
    const struct {
        std::string_view Mark;
        int64_t Value;
    } parts[] = {{"yyyy", Year()},
                 {"MM", Month()},
                 {"dd", Day()},
                 {"HH", sinceMidnight / OneHour},
                 {"mm", sinceMidnight / OneMinute % 60},
                 {"ss", sinceMidnight / OneSecond % 60}};
    std::string text;
    while (!pattern.empty()) {
        size_t used = 1;
        for (const auto& [mark, value] : parts)
            if (pattern.starts_with(mark)) {
                const auto digits = std::to_string(value);
                // Fills up with zeros but never cuts: month 5 becomes "05". The smaller of both
                // sizes keeps the subtraction from wrapping.
                text.append(mark.size() - std::min(mark.size(), digits.size()), '0').append(digits);
                used = mark.size();
                break;
            }
        // Each mark has at least two letters, so 1 means that none fitted and the character is
        // copied as it is.
        if (used == 1) text += pattern.front();
        pattern.remove_prefix(used);
    }
    return text;
}

DateTime GetDateFromyyyyMMdd(std::string_view text) {
    const auto digits = text.size() == 8 && text.find_first_not_of("0123456789") == text.npos
                            ? ParseNumber<int>(text)
                            : std::nullopt;
    if (!digits) return DateTime::Smallest();
    const year_month_day date = year(*digits / 10000) / (*digits / 100 % 100) / (*digits % 100);
    // ok() turns away days such as 30 February but accepts year 0, which the second condition
    // excludes.
    if (!date.ok() || *digits < 10000) return DateTime::Smallest();
    return {duration_cast<milliseconds>(sys_days(date).time_since_epoch()).count()};
}

DateTime GetTime(double totalMilliseconds) { return {ToWhole<int64_t>(std::round(totalMilliseconds))}; }
