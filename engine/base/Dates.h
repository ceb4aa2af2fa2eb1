#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// A moment: milliseconds since 1 January 1970 UTC. Shifted by nine hours it shows the clock of the game's own day.
struct DateTime {
    int64_t Milliseconds = 0;

    using EqualByValue = void;
    constexpr auto operator<=>(const DateTime&) const = default;

    // "Never was" and "never ends". Calculating with them gives themselves.
    static constexpr DateTime Smallest() { return {INT64_MIN}; }
    static constexpr DateTime Largest() { return {INT64_MAX}; }
    static DateTime UtcNow();
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    constexpr bool IsReal() const { return *this != Smallest() && *this != Largest(); }
    DateTime operator+(int64_t milliseconds) const;
    DateTime operator-(int64_t milliseconds) const;
    int64_t operator-(DateTime earlier) const;  // milliseconds between

    DateTime ToGameClock() const;    // UTC+9, without summer time
    DateTime ToDeviceClock() const;  // the zone of the device, for reminders and for times that are only shown

    DateTime Date() const;  // midnight of its day
    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // 0 is Sunday

    // By a pattern of yyyy, MM, dd, HH (24 hours), mm and ss: "yyyy.MM.dd HH:mm".
    std::string Text(std::string_view pattern) const;
};

constexpr int64_t OneSecond = 1000, OneMinute = 60 * OneSecond, OneHour = 60 * OneMinute, OneDay = 24 * OneHour;

// "20240229" at midnight; the smallest date for anything else.
DateTime GetDateFromyyyyMMdd(std::string_view text);
// From a time that a reply gives as a number with a fraction.
DateTime GetTime(double totalMilliseconds);
