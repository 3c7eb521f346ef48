/*
 * Turns the text of a scene description into a SceneData tree with a timeline, or into one error
 * message that carries file name and line number. parseScene hands the text to a Parser, which
 * cuts it into lines, has Line split each into words, and picks the handler by indent and first
 * word. Node lines consume their remaining words through a table that maps a property word to its
 * reader and to the kinds of node that accept it. The scene line has to come first, a node has to
 * stand above the tracks that name it, and a track's keys follow it as indented lines. Whatever
 * doesn't fit throws Refused, which ends the parse at the first problem.
 */
#include "engine/scenefile/NodeData.h"
#include "engine/scenefile/SceneFile.h"

#include <cstdlib>
#include <map>
#include <set>
#include <stdexcept>

namespace engine {
namespace {

// Carries the bare reason. parseScene catches this type alone and puts file and line in front, so
// messages thrown here shouldn't repeat the position.
struct Refused : std::runtime_error {
    using runtime_error::runtime_error;
};

struct Word {
    // Holds the text after unescaping, without the surrounding quotes.
    std::string text;
    // Kept because take() and isNumber() pass over quoted words: a quoted "left" is not taken as a
    // keyword, nor a quoted "12" as an optional number.
    bool quoted = false;
};

// What no int holds, and its negative neither.
constexpr float tooMuch = 2147483648.0f;

// The words of one line, read from left to right.
class Line {
public:
    // Splits the whole line at once, so a stray tab or an open quote is refused before any word is
    // handed out. A line of blanks or a bare comment ends up with no words, which the Parser
    // skips.
    explicit Line(const std::string& text)
    {
        std::size_t at = 0;
        while (at < text.size() && text[at] == ' ')
            ++at;
        // Counts leading blanks only. It is stored even for lines without words, where nobody
        // looks at it.
        indent = int(at);
        while (at < text.size()) {
            const char c = text[at];
            if (c == '\t')
                throw Refused("a tab: indent and separate with blanks");
            // A carriage return counts as a blank, so text with Windows line ends reads the same.
            if (c == ' ' || c == '\r') {
                ++at;
                continue;
            }
            // A colour starts with the same sign, so a comment needs a blank behind it.
            if (c == '#' && (at + 1 >= text.size() || text[at + 1] == ' ' || words.empty()))
                break;
            // Both helpers move "at" past what they read; without that the loop would not advance.
            words.push_back(c == '"' ? quoted(text, at) : plain(text, at));
        }
    }

    int indent = 0;
    bool empty() const { return words.empty(); }
    bool done() const { return next >= words.size(); }

    // Hands out the next word, quoted or not. The argument names what was wanted and appears only
    // in the message when the line has run out.
    std::string word(const char* what)
    {
        if (done())
            throw Refused(std::string("expected ") + what);
        return words[next++].text;
    }
    // Looks ahead without consuming, so a caller can decide whether an optional number is there
    // and leave a following property word in place.
    bool isNumber() const
    {
        float value;
        return !done() && !words[next].quoted && read(words[next].text, value);
    }
    float number(const char* what)
    {
        const std::string text = word(what);
        float value;
        if (!read(text, value))
            throw Refused(std::string("expected ") + what + ", not \"" + text + "\"");
        return value;
    }
    // Drops the fraction towards zero: 2.9 gives 2 and -2.9 gives -2. The range test comes first
    // because converting a float that int can't hold is undefined behaviour.
    int whole(const char* what)
    {
        const float value = number(what);
        if (std::abs(value) >= tooMuch)
            throw Refused(std::string(what) + " that is too large");
        return int(value);
    }
    // Two numbers in the order written, x before y. Both are required.
    Vec2 pair(const char* what)
    {
        const float x = number(what);
        return {x, number(what)};
    }
    // Zero is allowed here; finishRules is stricter where a node is stretched between two sides.
    Size size(const char* what)
    {
        const Vec2 p = pair(what);
        if (p.x < 0 || p.y < 0)
            throw Refused("a size below 0");
        return {p.x, p.y};
    }
    // Accepts six or eight hex digits after the sign, so the length is 7 or 9.
    Color color()
    {
        const std::string text = word("a colour");
        char* end = nullptr;
        if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
            throw Refused("expected a colour like #rrggbb, not \"" + text + "\"");
        unsigned long value = std::strtoul(text.c_str() + 1, &end, 16);
        if (*end)
            throw Refused("expected a colour like #rrggbb, not \"" + text + "\"");
        // Six digits get full opacity appended: #ff8000 becomes 0xff8000ff, which the shifts below
        // split into 255, 128, 0 and 255.
        if (text.size() == 7)
            value = value << 8 | 255;
        return {std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8),
                std::uint8_t(value)};
    }
    // Takes the next word when it is this one.
    bool take(const char* expected)
    {
        if (done() || words[next].quoted || words[next].text != expected)
            return false;
        ++next;
        return true;
    }

private:
    // Succeeds only if strtof used up the entire word, so "12px" fails. Since strtof also
    // understands "inf" and "nan", the finite test is needed to keep those out.
    static bool read(const std::string& text, float& value)
    {
        char* end = nullptr;
        value = std::strtof(text.c_str(), &end);
        return !text.empty() && !*end && std::isfinite(value);
    }
    static Word plain(const std::string& text, std::size_t& at)
    {
        const std::size_t start = at;
        // Stops in front of a tab without skipping it, so the constructor's loop meets it and
        // refuses the line.
        while (at < text.size() && text[at] != ' ' && text[at] != '\t' && text[at] != '\r')
            ++at;
        return {text.substr(start, at - start)};
    }
    // Enters with "at" on the opening quote and leaves it just behind the closing one. Blanks,
    // tabs and comment signs in between are ordinary text.
    static Word quoted(const std::string& text, std::size_t& at)
    {
        Word word{"", true};
        for (++at; at < text.size(); ++at) {
            if (text[at] == '"') {
                ++at;
                return word;
            }
            if (text[at] != '\\') {
                word.text += text[at];
                continue;
            }
            // A backslash takes the next character with it: n becomes a line break, and a quote or
            // another backslash stands for itself. A backslash at the very end has nothing to
            // take, so the quote counts as open.
            if (++at >= text.size())
                break;
            word.text += text[at] == 'n' ? '\n' : text[at];
        }
        throw Refused("a quote that doesn't end");
    }

    std::vector<Word> words;
    // Index of the next word to hand out. It only moves forward.
    std::size_t next = 0;
};

// The words that may start a node line. "scene" is absent because readSceneLine handles it, so it
// can't appear as a child.
const std::map<std::string, NodeKind> kinds = {
    {"node", NodeKind::node},   {"panel", NodeKind::panel}, {"button", NodeKind::button},
    {"text", NodeKind::text},   {"image", NodeKind::image}, {"sprite", NodeKind::sprite},
    {"field", NodeKind::field}, {"list", NodeKind::list},   {"scroll", NodeKind::scroll},
    {"page", NodeKind::page},   {"bar", NodeKind::bar},     {"slider", NodeKind::slider},
    {"check", NodeKind::check}, {"file", NodeKind::file},   {"particle", NodeKind::particle},
};

// One bit per kind, so that a set of kinds fits in an unsigned. This holds as long as the enum's
// values stay below the number of bits in unsigned.
constexpr unsigned bit(NodeKind kind)
{
    return 1u << int(kind);
}
constexpr unsigned all = ~0u;
constexpr unsigned worded = bit(NodeKind::text) | bit(NodeKind::button) | bit(NodeKind::field);
constexpr unsigned scrolling = bit(NodeKind::list) | bit(NodeKind::scroll) | bit(NodeKind::page);
constexpr unsigned pictured = bit(NodeKind::button) | bit(NodeKind::image) | bit(NodeKind::sprite) |
                              bit(NodeKind::bar) | bit(NodeKind::panel) | bit(NodeKind::check) |
                              scrolling;
constexpr unsigned widgets = worded | scrolling | bit(NodeKind::panel) | bit(NodeKind::image) |
                             bit(NodeKind::bar) | bit(NodeKind::slider) | bit(NodeKind::check);

// Creates the rules on first use. A node without "pin", "percent" or "percent-size" keeps a null
// pointer, which finishRules takes as nothing to do.
LayoutRules& rules(NodeData& data)
{
    if (!data.rules)
        data.rules = std::make_shared<LayoutRules>();
    return *data.rules;
}

// Accepts sides in whatever order they are written, by going over the table until a pass takes
// nothing. For "pin top left size 10 10" the first pass takes "top", the second "left", the third
// nothing, and "size" is left for readProperties.
void readPins(Line& line, NodeData& data)
{
    LayoutRules& r = rules(data);
    const std::pair<const char*, bool*> sides[] = {
        {"left", &r.left},     {"right", &r.right},      {"top", &r.top},
        {"bottom", &r.bottom}, {"centre-x", &r.centreX}, {"centre-y", &r.centreY},
    };
    int count = 0;
    for (bool found = true; found;) {
        found = false;
        for (auto& [name, flag] : sides) {
            if (line.take(name)) {
                *flag = found = true;
                ++count;
            }
        }
    }
    // Sides are optional one by one, but a bare "pin" is refused.
    if (!count)
        throw Refused("expected left, right, top, bottom, centre-x or centre-y after \"pin\"");
}

void readAlign(Line& line, NodeData& data)
{
    if (line.take("left"))
        data.text.align = Align::left;
    else if (line.take("right"))
        data.text.align = Align::right;
    else if (line.take("centre"))
        data.text.align = Align::centre;
    else
        throw Refused("expected left, centre or right after \"align\"");
    // The vertical word is optional and there is no final else: without it the earlier value
    // stays, which for a child node is the centre set in readNode.
    if (line.take("top"))
        data.text.vertical = AlignVertical::top;
    else if (line.take("bottom"))
        data.text.vertical = AlignVertical::bottom;
    else if (line.take("centre"))
        data.text.vertical = AlignVertical::centre;
}

void readDirection(Line& line, NodeData& data)
{
    if (line.take("vertical"))
        data.direction = 1;
    else if (line.take("horizontal"))
        data.direction = 2;
    else if (line.take("both"))
        data.direction = 3;
    else
        throw Refused("expected vertical, horizontal or both after \"direction\"");
}

// A "-" skips one axis and leaves its share as it was, so "percent 50 -" sets x alone. Both places
// have to be filled, by a number or a dash.
void readShares(Line& line, std::optional<float>& x, std::optional<float>& y)
{
    for (auto* share : {&x, &y}) {
        if (!line.take("-"))
            *share = line.number("a share or \"-\"");
    }
}

struct Property {
    // Set of kinds, built with bit(), that accept the word.
    unsigned kinds;
    // A plain function pointer, so the lambdas in the table can't capture anything. Each reader
    // consumes exactly its own arguments; what it leaves is taken as the next property word.
    void (*read)(Line&, NodeData&);
};

// Adding a property means adding one entry here. Several words share a field: "data" and "id" both
// write extension, and the picture slots 0 to 2 go by different words on a slider than on a
// button. When a line has two words for the same field, the later one wins.
const std::map<std::string, Property> properties = {
    {"at", {all, [](Line& l, NodeData& d) { d.place = l.pair("a place"); }}},
    {"size",
     {all,
      [](Line& l, NodeData& d) {
          // For a text node this is one number, the letter size, while its box comes from "area".
          // Buttons and fields need "size" for their box, hence their separate "title-size".
          if (d.kind == NodeKind::text)
              d.text.size = l.number("a letter size");
          else
              d.size = l.size("a size");
      }}},
    {"anchor", {all, [](Line& l, NodeData& d) { d.anchor = l.pair("an anchor"); }}},
    {"scale",
     {all,
      [](Line& l, NodeData& d) {
          d.scale.x = l.number("a scale");
          // One number scales both axes: "scale 2 z 5" gives 2 and 2, because "z" is no number and
          // stays on the line.
          d.scale.y = l.isNumber() ? l.number("a scale") : d.scale.x;
      }}},
    {"rotate", {all, [](Line& l, NodeData& d) { d.rotation = l.number("degrees"); }}},
    {"z", {all, [](Line& l, NodeData& d) { d.z = l.whole("an order"); }}},
    {"tag", {all, [](Line& l, NodeData& d) { d.tag = l.whole("a tag"); }}},
    {"hidden", {all, [](Line&, NodeData& d) { d.hidden = true; }}},
    {"opacity", {all, [](Line& l, NodeData& d) { d.opacity = l.whole("an opacity"); }}},
    {"color", {all, [](Line& l, NodeData& d) { d.color = l.color(); }}},
    {"data", {all, [](Line& l, NodeData& d) { d.extension = l.word("words"); }}},
    {"class", {all, [](Line& l, NodeData& d) { d.className = l.word("a class name"); }}},
    {"pin", {all, readPins}},
    {"percent",
     {all, [](Line& l, NodeData& d) { readShares(l, rules(d).percentX, rules(d).percentY); }}},
    {"percent-size",
     {all,
      [](Line& l, NodeData& d) { readShares(l, rules(d).percentWidth, rules(d).percentHeight); }}},

    {"picture", {pictured, [](Line& l, NodeData& d) { d.pictures[0] = l.word("a picture"); }}},
    {"pressed",
     {bit(NodeKind::button) | bit(NodeKind::check),
      [](Line& l, NodeData& d) { d.pictures[1] = l.word("a picture"); }}},
    {"disabled",
     {bit(NodeKind::button), [](Line& l, NodeData& d) { d.pictures[2] = l.word("a picture"); }}},
    {"track-picture",
     {bit(NodeKind::slider), [](Line& l, NodeData& d) { d.pictures[0] = l.word("a picture"); }}},
    {"fill-picture",
     {bit(NodeKind::slider), [](Line& l, NodeData& d) { d.pictures[1] = l.word("a picture"); }}},
    {"knob-picture",
     {bit(NodeKind::slider), [](Line& l, NodeData& d) { d.pictures[2] = l.word("a picture"); }}},

    {"string", {worded, [](Line& l, NodeData& d) { d.string = l.word("words"); }}},
    {"id",
     {worded, [](Line& l, NodeData& d) { d.extension = std::to_string(l.whole("a text id")); }}},
    {"font", {worded, [](Line& l, NodeData& d) { d.text.font = l.word("a font"); }}},
    {"area", {worded, [](Line& l, NodeData& d) { d.text.area = l.size("an area"); }}},
    {"align", {worded, readAlign}},
    {"shrink", {worded, [](Line&, NodeData& d) { d.shrink = true; }}},
    {"outline",
     {worded,
      [](Line& l, NodeData& d) {
          // Colour first, then width. The readers take words from the left, so the order of these
          // statements is the order in the file.
          d.text.outlineColor = l.color();
          d.text.outline = l.number("a width");
      }}},
    {"shadow",
     {worded,
      [](Line& l, NodeData& d) {
          d.text.shadow = true;
          d.text.shadowColor = l.color();
          d.text.shadowOffset = l.pair("an offset");
      }}},
    {"title-size",
     {bit(NodeKind::button) | bit(NodeKind::field),
      [](Line& l, NodeData& d) { d.text.size = l.number("a letter size"); }}},
    {"title-color",
     {bit(NodeKind::button) | bit(NodeKind::field),
      [](Line& l, NodeData& d) { d.titleColor = l.color(); }}},
    {"zoom", {bit(NodeKind::button), [](Line& l, NodeData& d) { d.zoom = l.number("a zoom"); }}},

    {"touch", {widgets, [](Line&, NodeData& d) { d.touch = true; }}},
    {"no-touch", {widgets, [](Line&, NodeData& d) { d.touch = false; }}},
    {"pass", {widgets, [](Line&, NodeData& d) { d.pass = true; }}},
    {"clip", {bit(NodeKind::panel) | scrolling, [](Line&, NodeData& d) { d.clip = true; }}},
    {"direction", {scrolling, readDirection}},
    {"margin", {scrolling, [](Line& l, NodeData& d) { d.margin = l.number("a margin"); }}},
    {"inner", {bit(NodeKind::scroll), [](Line& l, NodeData& d) { d.inner = l.size("a size"); }}},
    {"bounce", {scrolling, [](Line&, NodeData& d) { d.bounce = true; }}},
    {"percent-full",
     {bit(NodeKind::bar) | bit(NodeKind::slider),
      [](Line& l, NodeData& d) { d.percent = l.number("a percentage"); }}},
    {"from-right", {bit(NodeKind::bar), [](Line&, NodeData& d) { d.fromRight = true; }}},
    {"max",
     {bit(NodeKind::field), [](Line& l, NodeData& d) { d.maxLength = l.whole("a length"); }}},
    {"placeholder",
     {bit(NodeKind::field), [](Line& l, NodeData& d) { d.placeHolder = l.word("words"); }}},
    {"click", {widgets, [](Line& l, NodeData& d) { d.click = l.word("a callback name"); }}},
    {"touched", {widgets, [](Line& l, NodeData& d) { d.touched = l.word("a callback name"); }}},
    {"event", {widgets, [](Line& l, NodeData& d) { d.event = l.word("a callback name"); }}},
    {"source", {bit(NodeKind::file), [](Line& l, NodeData& d) { d.source = l.word("a file"); }}},
};

// Alternates between a property word and its arguments until the line is used up. A surplus
// argument therefore shows up as an unknown word: in "rotate 10 20" it is "20".
void readProperties(Line& line, NodeData& data)
{
    while (!line.done()) {
        const std::string word = line.word("a property");
        const auto found = properties.find(word);
        if (found == properties.end())
            throw Refused("unknown word \"" + word + "\"");
        // Relies on data.kind being set before this function runs.
        if (!(found->second.kinds & bit(data.kind)))
            throw Refused("\"" + word + "\" has no meaning for this kind of node");
        found->second.read(line, data);
    }
}

// Copies place and size into the rules once the whole line is read, since "at" and "size" may come
// after "pin". Called earlier, it could record values that are not yet set.
void finishRules(NodeData& data)
{
    if (!data.rules)
        return;
    LayoutRules& r = *data.rules;
    r.designPlace = data.place;
    r.designSize = data.kind == NodeKind::text ? data.text.area : data.size.value_or(Size{});
    // Pinned to both sides, a node needs a design size above zero on that axis. Left and right
    // with a width of 0 is refused, while left alone passes.
    if ((r.left && r.right && !r.designSize.width) || (r.top && r.bottom && !r.designSize.height))
        throw Refused(data.kind == NodeKind::text ? "a text pinned to both sides needs an \"area\""
                                                  : "a node pinned to both sides needs a \"size\"");
}

// "menu/list/row" gives three names and "row" gives one. A single "." gives an empty list, which
// startTrack accepts without looking for a name.
std::vector<std::string> splitPath(const std::string& path)
{
    std::vector<std::string> names;
    if (path == ".")
        return names;
    std::size_t start = 0;
    for (std::size_t end; (end = path.find('/', start)) != std::string::npos; start = end + 1)
        names.push_back(path.substr(start, end - start));
    names.push_back(path.substr(start));
    return names;
}

class Parser {
public:
    // Meant for one call per Parser, because the scene, the open chain and the line count are
    // carried over and not reset.
    std::shared_ptr<SceneData> read(const std::string& text)
    {
        scene->timeline = std::make_shared<Timeline::Data>();
        for (std::size_t start = 0; start < text.size();) {
            std::size_t end = text.find('\n', start);
            if (end == std::string::npos)
                end = text.size();
            // Counted before the Line is built, so that errors from splitting the words also carry
            // the right number. Blank and comment lines count too.
            ++lineNumber;
            Line line(text.substr(start, end - start));
            start = end + 1;
            if (!line.empty())
                readLine(line);
        }
        // The first line with words either opens the root or throws, so an empty chain here means
        // there were no such lines.
        if (open.empty())
            throw Refused("no \"scene\" line");
        // The last track has no following line to close it, so the check for missing keys has to
        // be made here.
        finishTrack();
        return scene;
    }
    int lineNumber = 0;

private:
    // One step in the chain from the root down to the node read last, with the indent its line
    // had.
    struct Open {
        NodeData* node;
        int indent;
    };

    void readLine(Line& line)
    {
        // While a track is open, indented lines are its keys and not nodes. The next line with
        // words at indent 0 closes it.
        if (track && line.indent > 0) {
            readKey(line);
            return;
        }
        finishTrack();
        const std::string first = line.word("a kind of node");
        if (open.empty()) {
            readSceneLine(line, first);
            return;
        }
        // Extras are recognised only at indent 0. The test comes before the node kinds, and a
        // false result has consumed nothing beyond the first word.
        if (line.indent == 0 && readExtra(line, first))
            return;
        if (const auto kind = kinds.find(first); kind != kinds.end())
            readNode(line, kind->second);
        else
            throw Refused("unknown kind of node \"" + first + "\"");
    }

    void readSceneLine(Line& line, const std::string& first)
    {
        if (first != "scene")
            throw Refused("the first line must be \"scene WIDTH HEIGHT\"");
        NodeData& root = scene->root;
        root.size = line.size("the scene's size");
        // "speed" and "name" are optional but fixed in this order, and both come before the
        // properties: "name" followed by "speed" would be refused as an unknown property.
        if (line.take("speed"))
            scene->timeline->speed = line.number("a speed");
        if (line.take("name"))
            root.name = line.word("a name");
        readProperties(line, root);
        // An indent of -1 lies below that of any line, so readNode never pops the root and can
        // tell it from an ordinary parent.
        open.push_back({&root, -1});
    }

    bool readExtra(Line& line, const std::string& first)
    {
        Timeline::Data& data = *scene->timeline;
        if (first == "sheet") {
            scene->sheets.push_back(line.word("a file"));
        } else if (first == "animation") {
            Timeline::Data::Animation animation;
            animation.name = line.word("a name");
            animation.first = line.whole("the first frame");
            animation.last = line.whole("the last frame");
            // An animation of a single frame, with first equal to last, is allowed.
            if (animation.first < 0 || animation.last < animation.first)
                throw Refused("an animation that ends before it starts");
            // The duration grows to the largest frame met in animations, events and keys, whatever
            // their order in the file.
            data.duration = std::max(data.duration, animation.last);
            data.animations.push_back(animation);
        } else if (first == "event") {
            const int frame = line.whole("a frame");
            data.events.push_back({frame, line.word("a name")});
            data.duration = std::max(data.duration, frame);
        } else if (first == "track") {
            startTrack(line);
        } else {
            return false;
        }
        // Common to all extras, so none of the branches has to check for leftover words itself.
        if (!line.done())
            throw Refused("too much on this line: \"" + line.word("") + "\"");
        return true;
    }

    void startTrack(Line& line)
    {
        using P = Timeline::Data::Property;
        static const std::map<std::string, P> names = {
            {"at", P::place},        {"scale", P::scale},     {"rotate", P::rotation},
            {"color", P::color},     {"opacity", P::opacity}, {"visible", P::visible},
            {"picture", P::picture},
        };
        scene->timeline->tracks.emplace_back();
        // Points into a vector that may move when it grows. That is harmless because tracks are
        // added only here, and the pointer is set anew right after.
        track = &scene->timeline->tracks.back();
        track->path = splitPath(line.word("a node's name"));
        const std::string property = line.word("what the track changes");
        const auto found = names.find(property);
        if (found == names.end())
            throw Refused("a track can't change \"" + property + "\"");
        track->property = found->second;
        // Compares only the last name of the path, against nodes already read. Tracks therefore
        // have to stand below the node they change.
        if (!track->path.empty() && !seen.count(track->path.back()))
            throw Refused("no node named \"" + track->path.back() + "\" above this line");
    }

    // Reads a frame, then the values the track's property calls for, then an optional easing.
    void readKey(Line& line)
    {
        using P = Timeline::Data::Property;
        Timeline::Data::Key key;
        key.frame = line.number("a frame");
        // Frames must rise strictly, so a repeated frame is refused. They may have fractions, and
        // the first may be 0.
        if (key.frame < 0 || (!track->keys.empty() && key.frame <= track->keys.back().frame))
            throw Refused("frames must grow");
        // Needed for the conversion to int further down, where the duration is updated.
        if (key.frame >= tooMuch)
            throw Refused("a frame that is too large");
        switch (track->property) {
        case P::place:
        case P::scale:
            key.values[0] = line.number("a value");
            // A scale key may give one number for both axes, as the "scale" property does; a place
            // key needs two.
            key.values[1] = track->property == P::scale && !line.isNumber()
                                ? key.values[0]
                                : line.number("a value");
            break;
        case P::color:
            for (float& value : key.values)
                value = line.number("a value");
            break;
        case P::picture:
            key.picture = line.word("a picture");
            break;
        default:
            key.values[0] = line.number("a value");
        }
        if (!line.done()) {
            const std::string easing = line.word("an easing");
            key.hold = easing == "hold";
            // "linear" and "hold" both leave the easing null and differ in the hold flag. For
            // other words null means that easingNamed doesn't know the name, which the next test
            // turns into an error.
            key.easing = key.hold || easing == "linear" ? nullptr : easingNamed(easing.c_str());
            if (!key.easing && !key.hold && easing != "linear")
                throw Refused("unknown easing \"" + easing + "\"");
        }
        if (!line.done())
            throw Refused("too much on this line: \"" + line.word("") + "\"");
        // The fraction is cut off here: a key at frame 12.5 raises the duration to 12 at most.
        scene->timeline->duration = std::max(scene->timeline->duration, int(key.frame));
        track->keys.push_back(std::move(key));
    }

    // Does nothing when no track is open, so it can be called before every line that isn't a key.
    void finishTrack()
    {
        if (track && track->keys.empty())
            throw Refused("the track above has no keys");
        track = nullptr;
    }

    // The indent alone decides the parent. With nodes open at 0 and 2, a line at 2 closes its
    // sibling and lands under the node at 0.
    void readNode(Line& line, NodeKind kind)
    {
        // Siblings and deeper nodes leave the chain before a child is added, so no entry points at
        // a node that the growing vector may move.
        while (open.back().indent >= line.indent)
            open.pop_back();
        const Open parent = open.back();
        // Children of the scene start at 0, others two blanks deeper than their parent. After a
        // node at 0, a line at 4 is refused because 2 is expected.
        const int expected = parent.indent < 0 ? 0 : parent.indent + 2;
        if (line.indent != expected)
            throw Refused("indented by " + std::to_string(line.indent) + " blanks, not " +
                          std::to_string(expected));
        // Where the children lie may move while siblings are added; only the open chain is
        // pointed at, and its last member is the one that grows.
        parent.node->children.emplace_back();
        NodeData& data = parent.node->children.back();
        // Kind and text defaults go in before the properties are read: the table checks the kind,
        // and "align" has to be able to override the defaults.
        data.kind = kind;
        data.name = line.word("a name");
        data.text.vertical = AlignVertical::centre;
        if (kind == NodeKind::button)
            data.text.align = Align::centre;
        readProperties(line, data);
        if (kind == NodeKind::file && data.source.empty())
            throw Refused("a file node needs its \"source\"");
        finishRules(data);
        // Names need not be unique; a repeated one is simply already in the set.
        seen.insert(data.name);
        open.push_back({&data, line.indent});
    }

    std::shared_ptr<SceneData> scene = std::make_shared<SceneData>();
    std::vector<Open> open;
    std::set<std::string> seen;
    // The track now taking keys, or null. readLine goes by it to tell keys from nodes.
    Timeline::Data::Track* track = nullptr;
};

} // namespace

// Returns null and fills error on refused input; on success error is empty. Other exceptions, such
// as running out of memory, pass through to the caller.
std::shared_ptr<const SceneData> parseScene(const std::string& text, const std::string& fileName,
                                            std::string& error)
{
    // Declared outside the try block because the handler still needs its line number.
    Parser parser;
    try {
        error.clear();
        return parser.read(text);
    } catch (const Refused& refused) {
        error = fileName + ":" + std::to_string(parser.lineNumber) + ": " + refused.what();
        return nullptr;
    }
}

// Parses in full and discards the scene. An empty result means the text was accepted.
std::string checkScene(const std::string& text, const std::string& fileName)
{
    std::string error;
    parseScene(text, fileName, error);
    return error;
}

} // namespace engine
