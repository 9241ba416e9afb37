// A test with a desktop, a stopped clock, a fresh data folder and a user's hands and eyes.
// A test that fails leaves a picture of the desktop.
#pragma once

#include "Client/YW/Layout.h"
#include "Host/Examples/DataFolder.h"
#include "Host/Examples/User.h"

#include <gtest/gtest.h>

class DesktopTest : public testing::Test, protected User {
protected:
    DesktopTest();
    void TearDown() override;
    void Fail(const std::string& reason, std::source_location where) override {
        ADD_FAILURE_AT(where.file_name(), static_cast<int>(where.line())) << reason;
    }

    // Builds the table's window and shows it with its corner at this point of the screen.
    CComPtr<IYWWnd> Show(const ElementLayout& layout, POINT corner = {});

private:
    const DataFolder m_dataFolder;
};
