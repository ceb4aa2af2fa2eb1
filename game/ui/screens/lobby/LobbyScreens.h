#pragma once

class Services;

// The classes that the lobby's templates name.
void AddLobbyComponents();
// Its models, and what they share.
void AddLobbyScreens(Services& services);
