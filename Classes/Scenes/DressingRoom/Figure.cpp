// Puts on the screen what the account says that somebody wears.
#include "Classes/Character/CharacterData.h"
#include "Classes/Character/DressUp.h"
#include "engine/render/Texture.h"
#include "engine/skeleton/Skeleton.h"

using engine::Skeleton;

void DressUp::putOn(Skeleton* figure, const Dress& dress)
{
    for (const auto& change : dress) {
        if (change.picture.empty())
            figure->setSlotAlpha(change.slot, change.alpha);
        else
            figure->changeAttachment(change.slot, change.attachment,
                                     engine::Pictures::get().find(change.picture));
    }
}

void DressUp::setPlayerDress(Skeleton* figure, const PlayerDressData& dress)
{
    CharacterData shown;
    shown.wear(dress);
    shown.setAnimate(figure);
}

void CharacterData::setAnimate(Skeleton* figure)
{
    putOn = nullptr;
    if (figure)
        putOn = [figure = engine::Weak(figure)](const Dress& dress) {
            if (Skeleton* const shown = figure.get())
                DressUp::putOn(shown, dress);
        };
    tried = EquipType::none;
    dressAll();
}
