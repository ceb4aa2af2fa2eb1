#pragma once

struct AccountSnapshot;

// Of a player who owns one of everything in the tables.
void FillSampleAccount(AccountSnapshot& account);
// As if he had logged in. The samples of screens are shown to him.
void LogInSampleAccount();
