// Fetches named fields of albums, videos or fan boards.
#pragma once

#include "Client/LQDataPlugin/UnionInfo.h"
#include "Src/InternalInclude/Helpers/AliveToken.h"

namespace Union {

struct UnionInfoField {
    enum class Type { Number, NumberList, Text, TextList, JoinedTexts };  // the last is one text with "+" between the parts
    std::string name;
    Type type;
};

// Every node that was found has all fields that were asked for; missing ones are 0 or empty.
UnionInfo ParseUnionInfo(const std::string& xml, const std::vector<UnionInfoField>& fields);

class CUnionInfoDownloader : private ZVLQLogic::ILQUnionExtraDataFillUnionInfoCallback {
public:
    // `finished` comes on the user-interface thread and only for the latest download.
    explicit CUnionInfoDownloader(std::function<void(const UnionInfo& nodes)> finished);

    // Asks the data plug-in for the ids; without ids, or when the plug-in is switched off, fetches the address. Answers
    // whether a request was started.
    bool DownloadUnionInfo(const std::vector<std::wstring>& ids, const CString& url, std::vector<UnionInfoField> fields);

private:
    bool RequestFromPlugin(const std::vector<std::wstring>& ids);
    void OnUnionExtraDataFillUnionInfoRequestFinish(int requestId, int error, UnionInfo nodes) override;
    void Finish(int download, const UnionInfo& nodes);

    std::function<void(const UnionInfo&)> m_finished;
    std::shared_ptr<ZVLQLogic::ILQUnionExtraDataFillUnionInfoRequest> m_pluginRequest;
    int m_download = 0;  // number of the latest
    AliveToken m_alive;
};

}  // namespace Union
