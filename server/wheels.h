// The prize wheels. A segment deals what is painted on it: pictures and server read the same table, art/wheels.tsv.
#pragma once
#include "server/game_server.h"

namespace server {

// {id, value, name} of a segment, 1 to 15, of the wheel "free", "golden" or "powerups".
Record segmentOf(const GameServer& server, const std::string& wheel, int id);

// The prize that waits for this player on a wheel. It stays the same until it is paid, however often the wheel is opened.
Record dealt(GameServer& server, Account& account, const std::string& wheel);
void payDealt(GameServer& server, Account& account, const std::string& wheel, int times = 1);
bool payGoldenSpin(GameServer& server, Account& account); // one that was bought; false: none is open

bool hasMetChallenge(const GameServer& server, Account& account); // of the day, whose reward is a spin

Record spinPowerUpWheel(GameServer& server, Account& account); // deals and pays; the reply

} // namespace server
