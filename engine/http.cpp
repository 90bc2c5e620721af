/*
 * Polling does nothing here and always reports that nothing happened.
 */
#include "engine/http.h"

struct Http::Transfers {};
Http::Http() = default;
Http::~Http() = default;
bool Http::poll() { return false; }
