#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/SoundUtils.h"
#include "engine/ui/Widgets.h"

using namespace engine;

void MainMenuWidget::onTap(const std::string& name, float zoom, Callback tapped)
{
    auto* button = nodeNamed<Button>(this, name);
    enableButtonScaleAct(button, zoom);
    button->addClickListener([this, tapped = std::move(tapped)](Ref*) {
        const Ptr<MainMenuWidget> alive(this);
        SoundUtils::playSfx_commonButtonClicked();
        tapped();
    });
}
