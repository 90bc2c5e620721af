// The requests, by what they are about.
#pragma once
#include "server/game_server.h"

namespace server {

void addStartRoutes(GameServer& server);
void addSignInRoutes(GameServer& server, const std::string& storage);
void addRoomRoutes(GameServer& server);
void addTournamentDayRoutes(GameServer& server);
void addQuestRoutes(GameServer& server);
void addCityRoutes(GameServer& server);
void addLookRoutes(GameServer& server);
void addDailyRoutes(GameServer& server);
void addStoreRoutes(GameServer& server);
void addVideoRoutes(GameServer& server);
void addEventRoutes(GameServer& server);

int videosLeft(Account& account, const Calendar& now); // that pay today

// After a change of accounts the device's old hash leads to the new account, until the new hash has been used.
void forgetFormerHash(Accounts& accounts, Account& account);

inline void addRoutes(GameServer& server, const std::string& storage) { // the address of its files
    addStartRoutes(server);
    addSignInRoutes(server, storage);
    addRoomRoutes(server);
    addTournamentDayRoutes(server);
    addQuestRoutes(server);
    addCityRoutes(server);
    addLookRoutes(server);
    addDailyRoutes(server);
    addStoreRoutes(server);
    addVideoRoutes(server);
    addEventRoutes(server);
}

} // namespace server
