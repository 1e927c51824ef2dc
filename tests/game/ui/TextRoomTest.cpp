#include "engine/interface/Label.h"

#include "tests/Play.h"

namespace
{
constexpr float LEAST_SHARE = 0.79f, LEAST_SIZE = 22;  // texts may shrink by a fifth, or down to this size
constexpr float LINE_HEIGHT = 1.3f;

// What is wrong with a text's place in its room; empty when nothing is.
std::string Trouble(const Label& label, const Box& window)
{
    if (label.Text().empty() || label.style.size <= 0 || label.style.fit == TextFit::None)
        return {};
    Vec2 room = label.Rect().Size() - label.insets.Size();
    TextLayout layout;
    layout.Set(label.Text(), label.style, room);
    Vec2 size = layout.Size();
    float letters = size.y / float(layout.LineCount()) / LINE_HEIGHT;
    if (size.x > room.x + 1 || size.y - letters * (LINE_HEIGHT - 1) > room.y + 1)
        return fmt::format("wants {:.0f} x {:.0f} and has {:.0f} x {:.0f}", size.x, size.y, room.x, room.y);
    if (letters < std::min(label.style.size * LEAST_SHARE, LEAST_SIZE))
        return fmt::format("shrinks from {} to {:.0f}", label.style.size, letters);
    // A ribbon is as wide as its text, and may grow too wide. Other parts of a row may be alternatives that never show
    // together.
    Box box = label.Rect().WorldBox();
    if (label.Rect().GetFit() == Fit::Width && (box.min.x < window.min.x - 1 || box.Max().x > window.Max().x + 1))
        return "leaves its window at the side";
    return {};
}
}

// All texts that content writes into windows, screens, banners and messages, in every language.
TEST(Texts, FitIntoTheirRoomInEveryLanguage)
{
    Play play("object screen\n    Canvas\n");
    int seen = 0;
    for (size_t language = 0; language < Localization::Languages().size(); language++)
    {
        Localization::Select(language);
        for (auto& key : Templates::Keys())
        {
            if (key.ends_with('*'))
                continue;
            // The object stays switched off, so that no component begins to work.
            SceneObject& object = Templates::Instantiate(key, &play.Find("screen"), false);
            if (auto* rect = object.Get<RectTransform>())
            {
                rect->LayOutNow();
                for (auto* label : object.GetAllInChildren<Label>(true))
                {
                    seen += !label->Text().empty();
                    std::string trouble = Trouble(*label, rect->WorldBox());
                    EXPECT_EQ(trouble, "") << Localization::Selected().name << ", " << key << ", "
                                           << label->Object().Name() << ": " << label->Text();
                }
            }
            object.Destroy();
        }
        play.Frames();
    }
    EXPECT_GT(seen, 0);
}
