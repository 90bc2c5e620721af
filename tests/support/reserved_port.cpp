/*
 * Lets the system choose a free loopback port by binding to port 0, and keeps it by holding the
 * socket.
 */
#include "tests/support/reserved_port.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

ReservedPort::ReservedPort() : holder(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    const int shared = 1; // with a server that asks for this very port
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* place = reinterpret_cast<sockaddr*>(&address);
    // The order matters: sharing must be allowed before the binding, and only afterwards can
    // getsockname replace the 0 by the real port.
    if (setsockopt(holder, SOL_SOCKET, SO_REUSEADDR, &shared, sizeof shared) || bind(holder, place, size) ||
        getsockname(holder, place, &size))
        throw std::system_error(errno, std::generic_category(), "no port to reserve");
    number = ntohs(address.sin_port);
}

ReservedPort::~ReservedPort() { close(holder); }
