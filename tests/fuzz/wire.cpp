// Random bytes from either side: nobody reads beyond them, and what was understood is written the same way again.
#include "rules/wire.cpp"
#include "game/connection/dictionary.cpp" // here, so that the fuzzer sees its branches
#include "rules/message_compressor.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    logger.getLoggers({.disableAll = true});
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::vector<uint8_t> copy(data, data + size); // of its exact size: the sanitizer guards its end
    for (auto writer : {Writer::client, Writer::server})
        for (auto& package : Package::decode(writer, copy)) {
            if (package.type == Package::TYPE_HANDSHAKE) {
                Dictionary dictionary;
                if (auto reply = readRecord(Protocol::strdecode(package.body))) dictionary.updateData(*reply);
                writeRecord(handshakeRequest(dictionary, "tag"));
                continue;
            }
            Protocol::strdecode2(Protocol::strdecode(package.body));
            const auto message = Message::decode(writer, package.body);
            if (!message) continue;
            const auto bytes = Message::encode(writer, *message);
            const auto again = bytes ? Message::decode(writer, *bytes) : std::nullopt;
            if (!again || again->id != message->id || again->route != message->route || again->code != message->code ||
                again->body != message->body)
                __builtin_trap();
            if (auto record = readRecord(message->body)) MessageCompressor::encode(MessageCompressor::decode(*record));
        }
    return 0;
}
