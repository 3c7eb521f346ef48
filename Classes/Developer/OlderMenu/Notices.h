#pragma once

namespace engine {
class Node;
}

// What players of much older versions are told once, over the older menu, when they first come to
// their talents and skills.
void showTalentNotice(engine::Node* menu);
void showSkillNotice(engine::Node* menu);
bool wasToldOfTalents();
bool wasToldOfSkills();
