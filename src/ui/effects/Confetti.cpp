#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiPen.h"
#include "engine/view/QualityLevels.h"

namespace
{
/// Scraps of paper that burst from the middle of its rectangle whenever it appears, and flutter down.
class Confetti : public Graphic
{
public:
    std::vector<Color> colors;
    int count = 90;
    float size = 14;   // canvas units
    float seconds = 5; // until the last one is gone

    DESCRIBE(Confetti, (Graphic), (colors, count, size, seconds))

private:
    void OnEnabled() override
    {
        Graphic::OnEnabled();
        _startTime = Clock::realTime;
    }

    /// Nothing is kept from frame to frame: a scrap's number and the time say where it is.
    void Draw(const UiPen& pen) const override
    {
        const float time = float(Clock::realTime - _startTime);
        if (time >= seconds || colors.empty())
            return;
        const float thrown = 1 - std::exp(-5 * time), alpha = std::min(1.f, seconds - time);
        for (int i = 0, scraps = QualityLevels::Current().Particles(count); i < scraps; ++i)
        {
            const glm::vec3 own = glm::fract(float(i + 1) * glm::vec3(0.8192f, 0.671f, 0.5497f)); // evenly scattered
            const float flutter = time * (4 + 5 * own.z) + float(i);
            const glm::vec2 way((own.x - 0.5f) * thrown + 0.01f * std::sin(flutter / 2),
                                (own.y * 0.9f - 0.15f) * thrown - time * (0.12f + 0.14f * own.z));
            const glm::vec2 seen(0.45f + 0.4f * std::abs(std::sin(flutter / 3)), 0.15f + std::abs(std::cos(flutter)));
            UiPen scrap = pen;
            scrap.area.size = seen * size * pen.pixelsPerUnit;
            scrap.area.corner += pen.area.size * (0.5f + way) - scrap.area.size / 2.f;
            scrap.Fill(colors[std::size_t(i) % colors.size()].WithAlpha(alpha));
        }
    }

    double _startTime = 0;
};
REGISTER_TYPE(Confetti)
}
