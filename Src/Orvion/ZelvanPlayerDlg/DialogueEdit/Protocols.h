// What the editor says to its three services, and what it takes from their replies. A reply that is of no use, whatever its
// shape, gives an empty text.
#pragma once

#include "Windows/Types.h"

#include <string>
#include <string_view>

namespace Dialogue {

// The service that makes a screenshot of a subtitle line. Times are milliseconds into the video.
struct SubtitleCaptureParams {
    std::string vid{};
    uint32_t startTime = 0, endTime = 0;
    uint32_t width = 0, high = 0;
};
struct CaptureSender {
    std::string appver{}, guid{}, signKey{};
};
std::string BuildGetImageBody(const SubtitleCaptureParams& capture, const CaptureSender& sender, uint32_t unixTime);
std::string ReadCaptureReply(std::string_view reply);  // the picture's address

// The picture service.
constexpr const char* kUploadContentType = "Content-Type: multipart/form-data; boundary=----DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c";
std::string BuildUploadBody(std::string_view file);
std::string ReadUploadReply(std::string_view reply);  // the picture's address, maybe without its scheme
std::string CompletePictureUrl(const std::string& address);

// The short-link service.
std::string BuildShortLinkBody(const std::string& longUrl, const std::string& signKey, uint32_t unixTime);
std::string ReadShortLinkReply(std::string_view reply);

}  // namespace Dialogue
