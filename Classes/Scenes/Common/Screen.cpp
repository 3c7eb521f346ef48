#include "Classes/Scenes/Common/Screen.h"

#include "engine/render/View.h"
#include "engine/scene/Director.h"

engine::Size m_screenSize;
float scaleFactor = 1;

namespace {
// Wider screens keep the height of 640, others the width of 1136.
constexpr double widestRatio = 1.8;
constexpr float designWidth = 1136, designHeight = 640;
} // namespace

void initScreen()
{
    engine::Director& director = engine::Director::get();
    const engine::Size frame = director.getView()->getFrameSize();
    const float ratio = frame.width / frame.height;
    if (double(ratio) > widestRatio)
        director.setDesignSize({designHeight * ratio, designHeight});
    else
        director.setDesignSize({designWidth, designWidth / ratio});
    m_screenSize = director.getWindowSize();
    scaleFactor = std::max(m_screenSize.height / designHeight, 1.0f);
}
