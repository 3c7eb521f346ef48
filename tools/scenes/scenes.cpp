// Makes the scene files that the game opens: checks every NAME.scene below a folder, puts the font
// files in for the short names, and writes NAME.csb. A broken file is refused with its name, line
// and reason, and the old one stays.
//
// scenes FROM TO [without=WORDS] [SHORT=FONT FILE]...
// Files that begin with WORDS are left out.

#include "engine/scenefile/SceneFile.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

namespace {

std::string read(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    return text.str();
}

// `font title` becomes `font "the title's file"`.
std::string nameFonts(std::string text, const std::map<std::string, std::string>& fonts)
{
    for (const auto& [name, file] : fonts) {
        const std::string word = " font " + name;
        for (std::size_t at = 0; (at = text.find(word, at)) != std::string::npos;) {
            const std::size_t end = at + word.size();
            if (end < text.size() && text[end] != ' ' && text[end] != '\n' && text[end] != '\r') {
                at = end;
                continue;
            }
            const std::string full = " font \"" + file + "\"";
            text.replace(at, word.size(), full);
            at += full.size();
        }
    }
    return text;
}

// "like OTHER.scene OLD=NEW ..." stands for the other file, with some of its words replaced.
std::string followLike(const std::string& text, const fs::path& folder)
{
    std::istringstream words(text);
    std::string word, other;
    if (!(words >> word >> other) || word != "like")
        return text;
    std::string made = read(folder / other);
    while (words >> word) {
        const std::size_t sign = word.find('=');
        const std::string before = word.substr(0, sign);
        const std::string after = sign == std::string::npos ? "" : word.substr(sign + 1);
        for (std::size_t at = 0; (at = made.find(before, at)) != std::string::npos;
             at += after.size())
            made.replace(at, before.size(), after);
    }
    return made;
}

// A scene whose text is gone or left out goes, too: the game would still find it.
void removeOrphans(const std::set<fs::path>& wanted, const fs::path& to)
{
    std::vector<fs::path> orphans;
    for (const auto& entry : fs::recursive_directory_iterator(to))
        if (entry.path().extension() == ".csb" && !wanted.contains(entry.path()))
            orphans.push_back(entry.path());
    for (const fs::path& orphan : orphans)
        fs::remove(orphan);
}

} // namespace

int main(int count, char** arguments)
{
    if (count < 3) {
        std::cerr << "scenes FROM TO [without=WORDS] [SHORT=FONT FILE]...\n";
        return 2;
    }
    const fs::path from = arguments[1], to = arguments[2];
    std::map<std::string, std::string> fonts;
    for (int i = 3; i < count; ++i) {
        const std::string pair = arguments[i];
        const std::size_t sign = pair.find('=');
        if (sign != std::string::npos)
            fonts[pair.substr(0, sign)] = pair.substr(sign + 1);
    }

    const std::string unwanted = fonts["without"];
    fonts.erase("without");

    std::set<fs::path> wanted;
    int refused = 0;
    for (const auto& entry : fs::recursive_directory_iterator(from)) {
        if (entry.path().extension() != ".scene")
            continue;
        std::string text = followLike(read(entry.path()), from);
        if (!unwanted.empty() && text.starts_with(unwanted))
            continue;
        const fs::path made = to / fs::relative(entry.path(), from).replace_extension(".csb");
        wanted.insert(made);
        text = nameFonts(std::move(text), fonts);
        const std::string reason = engine::checkScene(text, entry.path().string());
        if (!reason.empty()) {
            std::cerr << reason << "\n";
            ++refused;
            continue;
        }
        if (fs::exists(made) && read(made) == text)
            continue;
        fs::create_directories(made.parent_path());
        std::ofstream(made, std::ios::binary) << text;
    }
    removeOrphans(wanted, to);
    return refused ? 1 : 0;
}
