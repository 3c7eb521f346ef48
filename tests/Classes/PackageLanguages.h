/*
 * Lists the languages to run a test through, by looking up the names of the package's language
 * files in the game's own table.
 */
#pragma once

#include "Classes/Core/MultiLanguageUtils.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <vector>

// Those that the package has texts in.
inline std::vector<MyLanguageType> packageLanguages()
{
    const std::string start = "language_";
    std::vector<MyLanguageType> found;
    for (const auto& file : std::filesystem::directory_iterator(PACKAGE_DIR "/ResourcesV300")) {
        const std::string name = file.path().stem();
        // A name such as language_name_x shares the prefix and would otherwise be looked up as a
        // language called name_x.
        if (!name.starts_with(start) || name.starts_with(start + "name_"))
            continue;
        const auto language = MultiLanguageUtils::findLanguage(name.substr(start.size()));
        EXPECT_TRUE(language) << "MultiLanguageUtils.cpp has no row for " << name;
        if (language)
            found.push_back(*language);
    }
    return found;
}
