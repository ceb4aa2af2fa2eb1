#pragma once

class Services;

// The models of the shop's screens, and what they share.
void AddShopScreens(Services& services);
