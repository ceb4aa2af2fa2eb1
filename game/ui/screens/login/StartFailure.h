#pragma once

#include <exception>
#include <functional>
#include <string>

#include "engine/base/Task.h"

// Why a step of the start fails, as far as the player can do something about it.
enum class eStartFault { Connection, Device, Other };

// What an error says itself, or else what is usual for the step.
eStartFault FaultOf(const std::exception_ptr& error, eStartFault usually);

// Plain words, and below them in small letters what the support wants to know.
std::string StartFailureText(eStartFault fault, const std::string& detail);

// Ends when the step has given true. After each failure the player decides: once more, or leave the game, and then
// the caller goes on as cancelled.
Task<> UntilDoneAsync(std::string step, eStartFault fault, std::function<Task<bool>()> run, Scope& scope);
