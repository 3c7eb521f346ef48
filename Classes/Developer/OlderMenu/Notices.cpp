#include "Classes/Developer/OlderMenu/Notices.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

constexpr int noticeZ = 99;
const char *const talentsTold = "oldPlayerTalentWarn", *const skillsTold = "oldPlayerSkillWarn";

class Notice : public BaseLayer {
public:
    static Notice* create(const char* file) { return make<Notice>(file); }
    bool init(const char* file)
    {
        if (!Layer::init())
            return false;
        initRootNode(file, true);
        onTap("CloseBtn", [this] { removeFromParent(); });
        backKey.push(Global::In().m_keyBackControl.get(), file, [this] { removeFromParent(); });
        return true;
    }

private:
    using Layer::init;
    BackKeyEntry backKey;
};

// Its root; null when it was shown before.
Node* showOnce(Node* menu, const char* file, const char* key)
{
    if (preferences().getBool(key))
        return nullptr;
    preferences().setBool(key, true);
    Notice* notice = Notice::create(file);
    menu->addChild(notice, noticeZ);
    return notice->getRootNode();
}

} // namespace

// A ticket's picture stands where the words say "XX".
void showTalentNotice(Node* menu)
{
    Node* notice = showOnce(menu, "WarnPopUpTalent.csb", talentsTold);
    if (!notice)
        return;
    auto* text = nodeNamed<Text>(notice, "popupText2");
    const std::string words = text->getString();
    const std::size_t mark = words.find("XX");
    RichText* line = RichText::create();
    const auto say = [line](const std::string& part) {
        line->pushText({255, 255, 255}, 255, part, getFont(), float(getFontSize(32)));
    };
    say(words.substr(0, mark));
    line->pushImage("smallICON_ticket.png");
    if (mark != std::string::npos)
        say(words.substr(mark + 2));
    line->formatText();
    line->setAnchorPoint(text->getAnchorPoint());
    line->setPosition(text->getPosition());
    text->setVisible(false);
    text->getParent()->addChild(line);
}

void showSkillNotice(Node* menu)
{
    constexpr float gap = 40;
    Node* notice = showOnce(menu, "WarnPopUpSkill.csb", skillsTold);
    if (!notice)
        return;
    const auto* text = nodeNamed<Text>(notice, "popupText2");
    nodeNamed(notice, "blockIcon")
        ->setPositionX(text->getPositionX() + text->getRenderedSize().width / 2 + gap);
}

bool wasToldOfTalents()
{
    return preferences().getBool(talentsTold);
}

bool wasToldOfSkills()
{
    return preferences().getBool(skillsTold);
}
