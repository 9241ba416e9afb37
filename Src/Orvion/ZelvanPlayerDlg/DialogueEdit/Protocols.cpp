/*
 * Turns typed values into the request bodies of three web services and picks one text out of each
 * reply. The code keeps no state: the time and the keys come in as arguments, so equal input gives
 * an equal body. Readers first parse, then check the return code, and only then take the value, so
 * a caller needs to test for an empty text only.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Protocols.h"

#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/Json.h"
#include "Windows/Digests.h"

namespace Dialogue {
namespace {

constexpr int kPlatform = 10204;

// Highest byte first, whatever the machine's own order. All four bytes are kept, zeros too: 10204
// is 0x27DC and gives 00 00 27 DC.
std::string BigEndian(uint32_t value) {
    return {static_cast<char>(value >> 24), static_cast<char>(value >> 16), static_cast<char>(value >> 8),
            static_cast<char>(value)};
}

// The fields are joined without separators, so their order and the four-byte width of the numbers
// are part of the format. The time goes into the hash and also follows it in the token. The
// signKey enters the hash only.
std::string BuildEckey(const SubtitleCaptureParams& capture, const CaptureSender& sender, uint32_t unixTime) {
    constexpr uint32_t kTokenVersion = 1;
    const std::string message = BigEndian(unixTime) + BigEndian(capture.startTime) + sender.guid + BigEndian(kPlatform) +
                                capture.vid + sender.appver + sender.signKey;
    std::string key = Base64Encode(BigEndian(kTokenVersion) + HashSha256(message) + BigEndian(unixTime));
    // Makes the URL-safe form of Base64 without padding: "a+b/==" becomes "a-b_".
    std::ranges::replace(key, '+', '-');
    std::ranges::replace(key, '/', '_');
    std::erase(key, '=');
    return key;
}

// Neither "0" nor 0.0 is success.
int ReadCode(const Json::Value& reply, const char* name) {
    const Json::Value& code = JsonMember(reply, name);
    // JsonCpp's isInt() also accepts a real without a fraction, hence the second test. Whatever is
    // not an integer in int's range becomes -1, which the callers treat as an error code.
    return code.isInt() && code.type() != Json::realValue ? code.asInt() : -1;
}

// These servers may put a script's words around their answer.
std::optional<Json::Value> ParseFromFirstBrace(std::string_view reply) {
    // Without a brace, find gives npos; the min turns that into the size, so substr yields an
    // empty view and does not throw. A reply such as a={"ret":0}; is parsed from the brace on.
    return ParseJson(reply.substr(std::min(reply.find('{'), reply.size())));
}

}  // namespace

std::string BuildGetImageBody(const SubtitleCaptureParams& capture, const CaptureSender& sender, uint32_t unixTime) {
    webinterface::ReplyData info, body;
    info["start_time"] = capture.startTime;
    info["end_time"] = capture.endTime;
    info["width"] = capture.width;
    info["high"] = capture.high;
    body["appver"] = sender.appver;
    body["capture_infos"].append(info);
    // The eckey hashes the same time and startTime that the body carries, so both must come from
    // the same arguments.
    body["eckey"] = BuildEckey(capture, sender, unixTime);
    body["guid"] = sender.guid;
    body["platform"] = kPlatform;
    body["timestamp"] = static_cast<int32_t>(unixTime);
    body["vid"] = capture.vid;
    return WriteJson(body);
}

std::string ReadCaptureReply(std::string_view reply) {
    const Json::Value root = ParseJson(reply).value_or(Json::Value());
    const Json::Value& urls = JsonItems(root, "images_url");
    // One capture was asked for, so any other number of addresses is refused. The size test also
    // guards urls[0].
    return ReadCode(root, "retcode") == 0 && urls.size() == 1 && urls[0].isString() ? urls[0].asString() : "";
}

std::string BuildUploadBody(std::string_view file) {
    // The delimiter is two dashes plus the boundary in kUploadContentType, hence six dashes here
    // and four there; change both together. The final delimiter ends with two more dashes.
    std::string body =
        "------DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c\r\n"
        "Content-Disposition: form-data; name=\"file\"; filename=\"test.png\"\r\n"
        "Content-Type: image/png\r\n\r\n";
    return body.append(file).append("\r\n------DEDERIVIFormBoundaryNZBOHiR2nMPEoj6c--");
}

std::string ReadUploadReply(std::string_view reply) {
    const auto root = ParseFromFirstBrace(reply);
    if (!root) return {};
    const Json::Value& access = JsonMember(JsonMember(*root, "result"), "access");
    // The order matters: access[0] is read only once access is known to be an array of exactly one
    // item.
    if (const int code = ReadCode(*root, "ret"))
        LogInfo(L"server back error:{}", code);
    else if (access.isArray() && access.size() != 1)
        LogInfo(L"retresult error,get size={}", access.size());
    else if (!access.isArray() || !access[0].isString())
        LogInfo(L"type error");
    else
        return access[0].asString();
    return {};
}

std::string CompletePictureUrl(const std::string& address) {
    return address.starts_with("https://") || address.find("http://") != address.npos ? address : "http://" + address;
}

std::string BuildShortLinkBody(const std::string& longUrl, const std::string& signKey, uint32_t unixTime) {
    constexpr unsigned kAppId = 89;
    constexpr int kYearInSeconds = 365 * 24 * 3600;
    Json::Value body;
    body["appid"] = kAppId;
    body["isExpire"] = 1;
    body["longUrl"] = longUrl;
    // Time, key and app id are joined as decimal text: time 1000 and key "k" give "1000k89". The
    // time must equal the one in uiUnixTime.
    body["passwdSign"] = XJ_GetStrHashMd5(std::to_string(static_cast<int32_t>(unixTime)) + signKey + std::to_string(kAppId));
    body["uiExpireTime"] = kYearInSeconds;
    body["uiSeq"] = 12;
    body["uiUnixTime"] = unixTime;
    return WriteJson(body);
}

std::string ReadShortLinkReply(std::string_view reply) {
    std::string link;
    if (const auto root = ParseFromFirstBrace(reply)) {
        const Json::Value& url = JsonMember(*root, "shortUrl");
        if (const int code = ReadCode(*root, "retCode"))
            LogInfo(L"server ret error:{}", code);
        else if (!url.isString())
            LogInfo(L"type error");
        else
            link = url.asString();
    }
    // Reached by all failures and also by a shortUrl that is an empty string; a reply that cannot
    // be parsed is logged only here.
    if (link.empty()) LogInfo(L"resultShortUrl is empty");
    return link;
}

}  // namespace Dialogue
