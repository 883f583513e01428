/*
 * Reads the input as an HTTP reply with two separate readers. Each has a stream and a try block of
 * its own, so a reply that the first one refuses still reaches the second.
 */
#include "core/io/memory_stream.h"
#include "net/download/http/http_reading.h"
#include "net/download/http/http_web_socket.h"
#include "net/download/http/web_client.h"

using namespace tarvex;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        MemoryStream reply(ByteView(data, size));
        const net::HttpResponse response = net::HttpResponse::Read(reply);
        if (!response.Location.empty()) net::Uri::Parse(response.Location).AbsoluteUri();
    } catch (const Exception&) {
    }
    try {
        MemoryStream reply(ByteView(data, size));
        net::HttpWebSocket fetcher;
        const Bytes body = fetcher.unGzip(fetcher.ProcessData(reply));
        // The charset is asked for last, once ProcessData has gone through the reply.
        net::DecodeText(body, fetcher.HttpHeaders.Charset);
    } catch (const Exception&) {
    }
    return 0;
}
