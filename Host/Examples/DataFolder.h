// While this lives, the client's data and the user's pictures and desktop lie in a fresh temporary folder.
#pragma once

#include <string>

class DataFolder {
public:
    DataFolder();
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

private:
    std::string m_path;
};
