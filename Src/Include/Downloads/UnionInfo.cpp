/*
 * Fetches nodes with chosen fields, either from the data plug-in or as XML from an address.
 * DownloadUnionInfo numbers each download and picks the way. An XML answer is checked for its
 * depth, parsed by ParseUnionInfo on the library's thread and handed to the main thread, while the
 * plug-in delivers finished nodes. Both ways end in Finish, which drops an answer whose number is
 * not the latest and passes the others to m_finished.
 */
#include "Src/Include/Downloads/UnionInfo.h"

#include "Client/LQ/Dispatch.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Downloads/UrlRequest.h"
#include "Src/InternalInclude/Helpers/PluginRequest.h"

#include <tinyxml.h>
#include <sstream>

namespace Union {
namespace {

// The parser calls itself for each level, so a hostile text could exhaust the stack. This takes the text apart as it does.
bool IsTooDeep(std::string_view xml) {
    constexpr int kMostLevels = 100;
    int level = 0;
    // level counts the elements that are open at this point. An opening tag adds one, a closing
    // tag takes one away and a self-closing tag changes nothing, so a hundred nested elements pass
    // and the hundred and first is refused.
    for (size_t at = xml.find('<'); at != xml.npos; at = xml.find('<', at)) {
        const std::string_view tag = xml.substr(at, 9);
        if (tag.starts_with("<!--")) {
            // Comments and CDATA are jumped over whole, as a '<' inside them opens nothing. When
            // the end mark is missing, find gives npos and the loop ends.
            at = xml.find("-->", at);
        } else if (tag == "<![CDATA[") {
            at = xml.find("]]>", at);
        } else if (tag.starts_with("</")) {
            // Surplus closing tags must not push the level below 0, or they would make room for
            // deeper nesting afterwards.
            level = std::max(level - 1, 0);
            at = xml.find('>', at);
        } else if (tag.size() < 2 || (tag[1] > 0 && tag[1] != '_' && !std::isalpha(tag[1]))) {
            if (level > 0) return true;  // a declaration, which does not belong there
            at = xml.find('>', at);
        } else {
            char quote = 0;  // values of attributes may hold anything
            for (; at < xml.size() && (quote || xml[at] != '>'); ++at) {
                if (xml[at] == quote)
                    quote = 0;
                else if (!quote && (xml[at] == '"' || xml[at] == '\''))
                    quote = xml[at];
            }
            if (xml[at - 1] != '/' && ++level > kMostLevels) return true;
        }
    }
    return false;
}

// The texts of all children of that name that have one.
std::vector<std::string> ChildTexts(const TiXmlElement* parent, const std::string& name) {
    std::vector<std::string> texts;
    const TiXmlElement* child = parent->FirstChildElement(name.c_str());
    for (; child; child = child->NextSiblingElement(name.c_str())) {
        if (const char* text = child->GetText()) texts.emplace_back(text);
    }
    return texts;
}

// A missing child and one without text both give an empty string, so callers cannot tell them
// apart.
std::string ChildText(const TiXmlElement* parent, const std::string& name) {
    const TiXmlElement* child = parent->FirstChildElement(name.c_str());
    const char* text = child ? child->GetText() : nullptr;
    return text ? text : "";
}

void ReadField(const TiXmlElement* fields, const UnionInfoField& field, UnionInfoNode& node) {
    switch (field.type) {
        case UnionInfoField::Type::Number: node.numbers[field.name] = TextToInt(ChildText(fields, field.name).c_str()); break;
        case UnionInfoField::Type::NumberList:
            // Creates the entry even when no child follows, so a reader finds an empty list and
            // not a missing key.
            node.numberLists[field.name];
            for (const std::string& text : ChildTexts(fields, field.name)) {
                node.numberLists[field.name].push_back(TextToInt(text.c_str()));
            }
            break;
        case UnionInfoField::Type::Text: node.texts[field.name] = FromUtf8(ChildText(fields, field.name)); break;
        case UnionInfoField::Type::TextList:
            node.textLists[field.name];
            for (const std::string& text : ChildTexts(fields, field.name)) {
                node.textLists[field.name].push_back(FromUtf8(text));
            }
            break;
        case UnionInfoField::Type::JoinedTexts: {
            node.textLists[field.name];
            std::istringstream parts(ChildText(fields, field.name));
            // "a+b" gives a and b, "a++b" gives an empty part between them, and an empty text
            // gives no part.
            for (std::string part; std::getline(parts, part, '+');) node.textLists[field.name].push_back(FromUtf8(part));
            break;
        }
    }
}

}  // namespace

UnionInfo ParseUnionInfo(const std::string& xml, const std::vector<UnionInfoField>& fields) {
    TiXmlDocument document;
    // A text that is too deep is not parsed at all; the document then has no root and ends as a
    // parse failure below.
    if (!IsTooDeep(xml)) document.Parse(xml.c_str(), nullptr, TIXML_ENCODING_UTF8);
    const TiXmlElement* const root = document.RootElement();
    if (!root || document.Error()) {
        LogInfo(L"xml解析失败！");
        return {};
    }
    const std::string error = ChildText(root, "errorno");
    // A missing number counts as an error; once converted, the empty text would pass for 0, which
    // means success.
    if (error.empty() || TextToInt(error.c_str()) != 0) {
        LogInfo(L"errorno={},errormsg={}", error, ChildText(root, "errormsg"));
        return {};
    }

    UnionInfo nodes;
    for (const TiXmlElement* result = root->FirstChildElement("results"); result;
         result = result->NextSiblingElement("results")) {
        const std::string retcode = ChildText(result, "retcode");
        const auto node = std::make_shared<UnionInfoNode>();
        node->id = FromUtf8(ChildText(result, "id"));
        // -1 keeps a missing code apart from 0, the code of success.
        node->retcode = retcode.empty() ? -1 : TextToInt(retcode.c_str());
        if (node->id.IsEmpty()) {
            LogInfo(L"id空");
            continue;
        }
        // Added before the fields are read, so a node with a failing code stays in the result with
        // only its id and code.
        nodes.push_back(node);
        if (node->retcode != 0) LogInfo(L"id = {},retcode={}", node->id, node->retcode);
        const TiXmlElement* const given = result->FirstChildElement("fields");
        if (node->retcode != 0 || !given) continue;
        for (const UnionInfoField& field : fields) ReadField(given, field, *node);
    }
    return nodes;
}

CUnionInfoDownloader::CUnionInfoDownloader(std::function<void(const UnionInfo&)> finished) : m_finished(std::move(finished)) {}

bool CUnionInfoDownloader::DownloadUnionInfo(const std::vector<std::wstring>& ids, const CString& url,
                                             std::vector<UnionInfoField> fields) {
    ++m_download;
    m_pluginRequest.reset();
    if (!ids.empty() && business::GetRemoteConfigBoolean(L"pc_new_union_431_pb_request", true)) return RequestFromPlugin(ids);

    const std::string address = ToUtf8(url.Str());
    LogInfo(L"Begin id={},url={}", m_download, UtilLQ::Network::GetLoggedUrl(address));
    // The number is captured by value, so that Finish can compare it with m_download, which a
    // later call may have raised by then.
    const auto deliver = m_alive.Guard([this, download = m_download](const UnionInfo& nodes) { Finish(download, nodes); });
    // The parsing is done on the library's thread; only the user-interface thread may touch the downloader.
    const auto finish = [deliver, fields = std::move(fields)](const LQ::Response& response) {
        // ParseUnionInfo runs here, as an argument of bind, and only the finished nodes travel to
        // the main thread. response.error is not looked at: after a failed request too, whatever
        // the body yields is delivered.
        LQ_MainThread_Dispatch(std::bind(deliver, ParseUnionInfo(response.body, fields)));
    };
    const UtilLQ::Network::LQUrlTaskVisitor request =
        UtilLQ::Network::BeginRequest({.url = address, .mostBytes = 1 << 24}, UtilLQ::Network::CompletionThread::Library, finish);
    return request.GetTaskId() > 0;
}

bool CUnionInfoDownloader::RequestFromPlugin(const std::vector<std::wstring>& ids) {
    m_pluginRequest = CreatePluginRequest<ZVLQLogic::ILQUnionExtraDataFillUnionInfoRequest>();
    // There is no way back to the address from here: without a request object the download counts
    // as not started, and m_finished is not called.
    if (!m_pluginRequest) {
        LogInfo(L"spLQUnionExtraDataFillUnionInfoRequest is empty");
        return false;
    }
    m_pluginRequest->SetCallback(this);
    return m_pluginRequest->RequestByCids(ids) > 0;
}

void CUnionInfoDownloader::OnUnionExtraDataFillUnionInfoRequestFinish(int requestId, int error, UnionInfo nodes) {
    if (error != 0) LogInfo(L"requestId id={}, errorCode={}", requestId, error);
    Finish(m_download, nodes);
}

void CUnionInfoDownloader::Finish(int download, const UnionInfo& nodes) {
    if (download != m_download) {
        LogInfo(L"id={} ignore", download);
        return;
    }
    LogInfo(L"Finish id={}, nodes={}", download, nodes.size());
    m_finished(nodes);
}

}  // namespace Union
