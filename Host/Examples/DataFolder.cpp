/*
 * Gives the run a temporary data folder, fills in the settings that the player and the desktop
 * read, and removes it at the end.
 */
#include "Host/Examples/DataFolder.h"

#include "Client/Answers.h"

#include <filesystem>
#include <fstream>

DataFolder::DataFolder() {
    std::error_code error;
    m_path = std::filesystem::temp_directory_path(error) / "orvion-XXXXXX";
    // mkdtemp replaces the X's in m_path itself, so every path below must be built after it.
    if (error || !mkdtemp(m_path.data()))
        throw std::runtime_error("cannot make a temporary folder; TMPDIR names another place for it");
    CString path = FromUtf8(m_path + '/');
    path.Replace(L"/", L"\\");
    Standin::SetAnswer(L"GetAppDataPath", path);

    std::ofstream(m_path + "/user.ini") << "[DialogueRecommend]\nShowTips=1\n";  // else that bubble would be in every picture
    std::ofstream(m_path + "/user-dirs.dirs")
        << "XDG_PICTURES_DIR=\"" << m_path << "/My pictures\"\nXDG_DESKTOP_DIR=\"" << m_path << "/Desktop\"\n";
    setenv("XDG_CONFIG_HOME", m_path.c_str(), 1);
}

DataFolder::~DataFolder() {
    std::error_code error;
    // The error code keeps a failed removal from throwing out of the destructor.
    std::filesystem::remove_all(m_path, error);
}
