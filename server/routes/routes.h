// The requests, by what they are about.
#pragma once
#include "server/game_server.h"

namespace server {

void addStartRoutes(GameServer& server);
void addSignInRoutes(GameServer& server);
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

void takePhoto(const GameServer& server, Account& account); // from the provider with whom its player signs in

// After a change of accounts the device's old hash leads to the new account, until the new hash has been used.
void forgetFormerHash(Accounts& accounts, Account& account);
void receiveGuest(GameServer& server, Account& account); // who has signed in to it: what he has paid for follows him

inline void addRoutes(GameServer& server) {
    addStartRoutes(server);
    addSignInRoutes(server);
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
