#pragma once

#include "core/io/file.h"
#include "support/ui/ui_test.h"
#include "ui/core/cell/cpj_loader_xml.h"
#include "ui/core/cell/cpj_resource.h"

namespace tarvex::ui {

/// Adds a small cell project with every kind of set; it is also the seed of the project fuzzer.
class CampProjectTest : public UITest {
protected:
    static Ref<CPJLoader> Read(const std::string& xml) { return MakeRef<CPJLoaderXML>("ui\\camp.xml", AsBytes(xml)); }

    CampProjectTest() {
        driver.imageFiles = {{"ui/sheet.png", {32, 32}}, {"ui/wide_1_0.jpg", {512, 512}}, {"ui/loose/1.png", {6, 7}}};
        project = MakeRef<CPJResource>(Read(xml));
    }

    const std::string xml = File::ReadAllText(CAMP_PROJECT);
    Ref<CPJResource> project;
};

}  // namespace tarvex::ui
