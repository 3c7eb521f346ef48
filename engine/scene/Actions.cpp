/*
 * Builds the things a node can do over time, from small classes behind factory functions. Whoever
 * runs an action calls start(), then step() with the time passed, until the answer is no longer
 * negative; that answer is the time left over, which containers pass on so that chains keep their
 * pace. Timed turns time into a share from 0 to 1, Change sets a blend by that share, and Eased
 * bends the share on its way. Any step may stop the whole tree, so containers check their target
 * after each inner step.
 */
#include "engine/scene/Actions.h"

#include "engine/scene/Node.h"

#include <cmath>
#include <cstring>

namespace engine {

namespace {

constexpr float pi = 3.14159265f;

// Runs from 0 to 1 in its time, and can be eased.
class Timed : public Action {
public:
    explicit Timed(float seconds) : seconds(std::max(seconds, 0.0f)) {}

    void start(Node* node) override
    {
        Action::start(node);
        elapsed = 0;
        begin();
    }

    float step(float time) override
    {
        elapsed += time;
        // A hair of tolerance: sixty frames of 1/60 s make a second.
        const bool over = elapsed + 1e-4f >= seconds;
        apply(over ? 1 : elapsed / seconds);
        return over ? std::max(elapsed - seconds, 0.0f) : -1;
    }

    virtual void begin() {}
    virtual void apply(float) {}
    // Gives a target without starting the clock; Eased uses it for the action it wraps.
    void attachTo(Node* node) { target = node; }

    const float seconds;

private:
    float elapsed = 0;
};

// Most timed actions: note something at the start, then set a blend of it.
template <class State> class Change : public Timed {
public:
    using Begin = std::function<State(Node&)>;
    using Apply = std::function<void(Node&, const State&, float)>;
    Change(float seconds, Begin begun, Apply applied)
        : Timed(seconds), begun(std::move(begun)), applied(std::move(applied))
    {
    }
    // Noted at each start, not when the action is built: a moveTo() in a sequence sets out from
    // where the steps before it left the node.
    void begin() override { state = begun(*target); }
    void apply(float share) override { applied(*target, state, share); }

private:
    Begin begun;
    Apply applied;
    State state{};
};

template <class T> ActionPtr handOver(T* action)
{
    // The Ptr takes its own reference before the one from new is given up, which leaves the
    // caller's as the only one. The other way round the object would be gone too early.
    ActionPtr held(action);
    action->release();
    return held;
}

template <class State>
ActionPtr change(float seconds, std::function<State(Node&)> begin,
                 std::function<void(Node&, const State&, float)> apply)
{
    return handOver(new Change<State>(seconds, std::move(begin), std::move(apply)));
}

class Instant : public Action {
public:
    explicit Instant(std::function<void(Node&)> run) : run(std::move(run)) {}
    float step(float seconds) override
    {
        run(*target);
        // Uses no time at all, so whatever follows in a sequence still runs in the same frame.
        return seconds;
    }

private:
    std::function<void(Node&)> run;
};

ActionPtr instant(std::function<void(Node&)> run)
{
    return handOver(new Instant(std::move(run)));
}

// Runs its steps one after another, each with the time the one before did not use. With delays of
// 0.1 s and 0.5 s, a step of 0.25 s ends the first and gives the second 0.15 s.
class Sequence : public Action {
public:
    explicit Sequence(std::vector<ActionPtr> steps) : steps(std::move(steps)) {}

    void start(Node* node) override
    {
        // Starts no step yet; step() does that when its turn comes, so that it notes the node's
        // state at that moment.
        Action::start(node);
        current = 0;
        begun = false;
    }

    float step(float seconds) override
    {
        while (current < steps.size()) {
            // A reference of its own keeps the step alive while it runs, even if it lets go of
            // this sequence. Null steps are skipped.
            const ActionPtr now = steps[current];
            if (!now) {
                ++current;
                continue;
            }
            if (!begun)
                now->start(target);
            begun = true;
            const float left = now->step(seconds);
            // The step removed or stopped everything.
            if (!target)
                return 0;
            if (left < 0)
                return -1;
            now->stop();
            seconds = left;
            ++current;
            begun = false;
        }
        return seconds;
    }

    void stop() override
    {
        // Only the step under way needs stopping: the earlier ones were stopped as they ended, the
        // later ones have not started.
        if (begun && current < steps.size())
            steps[current]->stop();
        begun = false;
        Action::stop();
    }

private:
    std::vector<ActionPtr> steps;
    std::size_t current = 0;
    bool begun = false;
};

// Starts all its parts at once and gives each the full time; it is over when the last one is. Null
// parts are passed over, and with no parts the whole time comes back.
class Together : public Action {
public:
    explicit Together(std::vector<ActionPtr> parts) : parts(std::move(parts)) {}

    void start(Node* node) override
    {
        Action::start(node);
        over.assign(parts.size(), false);
        for (const auto& part : parts)
            if (part)
                part->start(node);
    }

    float step(float seconds) override
    {
        float left = seconds;
        bool all = true;
        for (std::size_t i = 0; i < parts.size(); ++i) {
            // A part that ended in an earlier frame must not be stepped again.
            if (over[i] || !parts[i])
                continue;
            const float rest = parts[i]->step(seconds);
            if (!target)
                return 0;
            if (rest < 0) {
                all = false;
                continue;
            }
            over[i] = true;
            parts[i]->stop();
            // The part that ends last leaves the least. Parts of 0.2 s and 0.3 s, stepped by 0.5
            // s, give back 0.3 and 0.2, so 0.2 s is left.
            left = std::min(left, rest);
        }
        return all ? left : -1;
    }

    void stop() override
    {
        // The flags are empty until the first start, hence the second bound. Parts that are over
        // have had their stop() already.
        for (std::size_t i = 0; i < parts.size() && i < over.size(); ++i)
            if (!over[i] && parts[i])
                parts[i]->stop();
        Action::stop();
    }

private:
    std::vector<ActionPtr> parts;
    std::vector<bool> over;
};

// Runs one action again and again, carrying the rest of the time into the next round. A count of
// -1 means for ever, and 0 ends at once without touching the action. A delay of 0.1 s repeated for
// ever and stepped by 0.25 s ends twice and is 0.05 s into its third round.
class Repeat : public Action {
public:
    Repeat(ActionPtr action, int times) : action(std::move(action)), times(times) {}

    void start(Node* node) override
    {
        Action::start(node);
        left = times;
        if (left != 0)
            action->start(node);
    }

    float step(float seconds) override
    {
        while (left != 0) {
            const float rest = action->step(seconds);
            if (!target)
                return 0;
            if (rest < 0)
                return -1;
            action->stop();
            // Only a positive count goes down, so -1 stays as it is. After the last round the
            // action is not started again.
            if (left > 0 && --left == 0)
                return rest;
            action->start(target);
            // An action of no length that repeats for ever runs once a frame.
            if (left < 0 && rest >= seconds)
                return -1;
            seconds = rest;
        }
        return seconds;
    }

    void stop() override
    {
        // With the count at 0 the action was stopped by step() or not started at all.
        if (target && left != 0)
            action->stop();
        Action::stop();
    }

private:
    ActionPtr action;
    int times, left = 0;
};

// Keeps the clock itself and uses only begin() and apply() of the wrapped action, whose own
// start() and step() are not called. Curves may leave the range from 0 to 1, so apply() can be
// given a share below or above it.
class Eased : public Timed {
public:
    Eased(Ptr<Timed> inner, std::function<float(float)> curve)
        : Timed(inner->seconds), inner(std::move(inner)), curve(std::move(curve))
    {
    }
    void begin() override
    {
        inner->attachTo(target);
        inner->begin();
    }
    void apply(float share) override { inner->apply(curve(share)); }
    void stop() override
    {
        inner->attachTo(nullptr);
        Timed::stop();
    }

private:
    Ptr<Timed> inner;
    std::function<float(float)> curve;
};

ActionPtr eased(const ActionPtr& action, std::function<float(float)> curve)
{
    // Only timed actions have a share to bend. A sequence, a repeat or an instant comes back as it
    // was, and so does null.
    auto* timed = dynamic_cast<Timed*>(action.get());
    return timed ? handOver(new Eased(timed, std::move(curve))) : action;
}

float linear(float t)
{
    return t;
}
float hold(float t)
{
    return t < 1 ? 0 : 1;
}
float sineIn(float t)
{
    // The end is fixed because the cosine of the rounded pi / 2 is not quite 0.
    return t >= 1 ? 1 : 1 - std::cos(t * pi / 2);
}
float sineOut(float t)
{
    return std::sin(t * pi / 2);
}
float sineInOut(float t)
{
    return 0.5f - 0.5f * std::cos(pi * t);
}
float quadIn(float t)
{
    return t * t;
}
float quadOut(float t)
{
    return t * (2 - t);
}
float quadInOut(float t)
{
    // Both halves meet at 0.5. A quarter of the time gives 0.125, three quarters 0.875.
    return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
}
constexpr float overshoot = 1.70158f;
float backIn(float t)
{
    // Goes below 0 first, to about -0.09 at half time, and reaches 1 at the end because the
    // overshoot cancels out. backOut() is the same curve turned round, with about 1.09 at half
    // time.
    return t * t * ((overshoot + 1) * t - overshoot);
}
float backOut(float t)
{
    return 1 - backIn(1 - t);
}
float backInOut(float t)
{
    const float strong = overshoot * 1.525f;
    // One half of the curve for s from 0 to 1, ending at 0.5; the second half is its mirror image.
    // It swings to about -0.1 at a quarter of the time and 1.1 at three quarters.
    const auto half = [&](float s) { return s * s * ((strong + 1) * s - strong) / 2; };
    return t < 0.5f ? half(2 * t) : 1 - half(2 - 2 * t);
}
float elastic(float t, float period)
{
    // The formula does not quite settle: with a period of 0.3 it would end at about 1.0005. In
    // between it swings around 1 with shrinking force, at about 1.35 for t = 0.15. The period must
    // not be 0.
    if (t <= 0 || t >= 1)
        return t <= 0 ? 0 : 1;
    return std::pow(2.0f, -10 * t) * std::sin((t - period / 4) * 2 * pi / period) + 1;
}
float elasticOut(float t)
{
    return elastic(t, 0.3f);
}

Vec2 blend(Vec2 a, Vec2 b, float t)
{
    return a + (b - a) * t;
}

} // namespace

ActionPtr delay(float seconds)
{
    // The bare class: it lets the time pass and its apply() does nothing.
    return handOver(new Timed(seconds));
}

ActionPtr call(std::function<void()> function)
{
    // An empty function is allowed and does nothing.
    return instant([function = std::move(function)](Node&) {
        if (function)
            function();
    });
}

ActionPtr sequence(std::vector<ActionPtr> steps)
{
    return handOver(new Sequence(std::move(steps)));
}
ActionPtr together(std::vector<ActionPtr> parts)
{
    return handOver(new Together(std::move(parts)));
}
ActionPtr repeat(ActionPtr action, int times)
{
    // A negative count becomes 0, since -1 would mean for ever inside Repeat.
    return handOver(new Repeat(std::move(action), std::max(times, 0)));
}
ActionPtr repeatForever(ActionPtr action)
{
    return handOver(new Repeat(std::move(action), -1));
}

ActionPtr moveTo(float seconds, Vec2 goal)
{
    return change<Vec2>(
        seconds, [](Node& node) { return node.getPosition(); },
        [goal](Node& node, Vec2 from, float t) { node.setPosition(blend(from, goal, t)); });
}

ActionPtr moveBy(float seconds, Vec2 way)
{
    // Adds its own share each frame, so that two of them add up.
    auto done = std::make_shared<float>(0);
    // Both functions share the one number, which is set back at each start so that a repeat moves
    // the whole way again. For a way of 100, shares of 0.25 and then 0.6 move by 25 and then 35.
    // An easing that swings back gives a negative part.
    return change<Vec2>(
        seconds,
        [done](Node&) {
            *done = 0;
            return Vec2{};
        },
        [way, done](Node& node, Vec2, float t) {
            node.setPosition(node.getPosition() + way * (t - std::exchange(*done, t)));
        });
}

ActionPtr place(Vec2 place)
{
    return instant([place](Node& node) { node.setPosition(place); });
}

ActionPtr scaleTo(float seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

ActionPtr scaleTo(float seconds, float x, float y)
{
    return change<Vec2>(
        seconds,
        [](Node& node) {
            return Vec2{node.getScaleX(), node.getScaleY()};
        },
        [x, y](Node& node, Vec2 from, float t) {
            const Vec2 now = blend(from, {x, y}, t);
            node.setScale(now.x, now.y);
        });
}

ActionPtr rotateBy(float seconds, float degrees)
{
    // Sets the angle from the one noted at the start, unlike moveBy(), so two of these on one node
    // overwrite each other instead of adding up.
    return change<float>(
        seconds, [](Node& node) { return node.getRotation(); },
        [degrees](Node& node, float from, float t) { node.setRotation(from + degrees * t); });
}

ActionPtr rotateTo(float seconds, float degrees)
{
    // Goes straight from number to number, not the shorter way round: from 350 to 10 it turns back
    // by 340 degrees.
    return change<float>(
        seconds, [](Node& node) { return node.getRotation(); },
        [degrees](Node& node, float from, float t) {
            node.setRotation(from + (degrees - from) * t);
        });
}

ActionPtr fadeTo(float seconds, int opacity)
{
    return change<float>(
        seconds, [](Node& node) { return float(node.getOpacity()); },
        [opacity](Node& node, float from, float t) {
            // Blends from the noted start and not from the last value, so the rounding does not
            // pile up. From 255 to 0, a share of 0.25 gives 191.
            node.setOpacity(int(std::lround(from + (float(opacity) - from) * t)));
        });
}
ActionPtr fadeIn(float seconds)
{
    return fadeTo(seconds, 255);
}
ActionPtr fadeOut(float seconds)
{
    return fadeTo(seconds, 0);
}

ActionPtr blink(float seconds, int times)
{
    return change<bool>(
        seconds, [](Node& node) { return node.isVisible(); },
        [times](Node& node, bool was, float t) {
            // Each blink is a slot, hidden in its first half and shown in its second. With two
            // blinks, t = 0.1 falls at 0.2 of the first slot and hides, t = 0.3 at 0.6 shows. The
            // end brings back the visibility noted at the start.
            const float slot = t * float(times);
            node.setVisible(t >= 1 ? was : slot - std::floor(slot) > 0.5f);
        });
}

ActionPtr show()
{
    return instant([](Node& node) { node.setVisible(true); });
}
ActionPtr hide()
{
    return instant([](Node& node) { node.setVisible(false); });
}
ActionPtr removeSelf()
{
    return instant([](Node& node) { node.removeFromParent(); });
}

ActionPtr tween(float seconds, float from, float to, std::function<void(float)> apply)
{
    // There is nothing to note from the node, so the state is an unused number. From 0 to 60, half
    // the time calls the function with 30.
    return change<int>(
        seconds, [](Node&) { return 0; },
        [from, to, apply = std::move(apply)](Node&, int, float t) {
            apply(from + (to - from) * t);
        });
}

ActionPtr easeIn(ActionPtr action, float rate)
{
    // A rate above 1 starts slowly: with 2, half the time gives a quarter of the way. A rate below
    // 1 starts fast.
    return eased(action, [rate](float t) { return std::pow(t, rate); });
}
ActionPtr easeSineIn(ActionPtr action)
{
    return eased(action, sineIn);
}
ActionPtr easeSineOut(ActionPtr action)
{
    return eased(action, sineOut);
}
ActionPtr easeSineInOut(ActionPtr action)
{
    return eased(action, sineInOut);
}
ActionPtr easeBackIn(ActionPtr action)
{
    return eased(action, backIn);
}
ActionPtr easeBackOut(ActionPtr action)
{
    return eased(action, backOut);
}
ActionPtr easeElasticOut(ActionPtr action, float period)
{
    // Has a function of its own to carry the period. The table below holds plain function
    // pointers, which cannot, so its elastic curve is fixed at 0.3.
    return eased(action, [period](float t) { return elastic(t, period); });
}

Easing easingNamed(const char* name)
{
    static const struct {
        const char* name;
        Easing curve;
    } curves[] = {
        {"linear", linear},         {"hold", hold},
        {"sine-in", sineIn},        {"sine-out", sineOut},
        {"sine-in-out", sineInOut}, {"quad-in", quadIn},
        {"quad-out", quadOut},      {"quad-in-out", quadInOut},
        {"back-in", backIn},        {"back-out", backOut},
        {"back-in-out", backInOut}, {"elastic-out", elasticOut},
    };
    // Compares the exact spelling, capitals included. The name must not be null.
    for (const auto& entry : curves)
        if (std::strcmp(entry.name, name) == 0)
            return entry.curve;
    return nullptr;
}

} // namespace engine
