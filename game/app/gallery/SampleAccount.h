#pragma once

// As if a player had logged in who owns one of everything in the tables. The samples of screens are shown to him.
void LogInSampleAccount();
