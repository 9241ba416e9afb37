/*
 * Hashes bytes and writes bytes as Base64 text through GLib, whose allocations are freed by the
 * smart pointers that hold them.
 */
#include "Windows/Digests.h"

#include <glib.h>

std::string HashSha256(std::string_view bytes) {
    const std::unique_ptr<GChecksum, decltype(&g_checksum_free)> hash(g_checksum_new(G_CHECKSUM_SHA256), &g_checksum_free);
    g_checksum_update(hash.get(), reinterpret_cast<const guchar*>(bytes.data()), static_cast<gssize>(bytes.size()));
    std::string digest(32, '\0');
    // Goes in as the room in the buffer and comes back as the number of bytes written.
    gsize size = digest.size();
    g_checksum_get_digest(hash.get(), reinterpret_cast<guint8*>(digest.data()), &size);
    return digest;
}

std::string Base64Encode(std::string_view bytes) {
    const std::unique_ptr<char, decltype(&g_free)> text(
        g_base64_encode(reinterpret_cast<const guchar*>(bytes.data()), bytes.size()), &g_free);
    return text.get();
}
