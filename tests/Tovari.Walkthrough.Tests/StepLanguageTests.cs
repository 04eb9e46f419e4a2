/*
 * Checks the parser of the step language without a game or a window. One test gives it a faulty
 * line and expects the error to name the place and the reason; the other gives it a line for each
 * kind of step. Since nothing is run, names such as Castle need not belong to an object.
 */
namespace Tovari.Walkthrough.Tests;

public class StepLanguageTests
{
    /// <summary>
    /// The cases cover unknown words, missing or surplus ones, wrong types and numbers out of
    /// range. "soon 1 jump" shows that a step inside another step is checked at parsing too, and
    /// not only when its time comes.
    /// </summary>
    [Theory]
    [InlineData("jump Castle", "There is no step \"jump\"")]
    [InlineData("tap", "is missing")]
    [InlineData("tap \"開始", "A text has no closing quotation mark")]
    [InlineData("tap Castle twice", "\"twice\" is one word too many")]
    [InlineData("drag Row[1] Row[2]", "\"to\" is expected before Row[2]")]
    [InlineData("wait soon", "The time must be a number, not soon")]
    [InlineData("expect 10,20", "not a point")]
    [InlineData("press Control+Any", "There is no key \"Any\"")]
    [InlineData("window 1280", "1000x700")]
    [InlineData("speed 100", "between 0.1 and 6")]
    [InlineData("player 9", "between 1 and 4")]
    [InlineData("give 3 Apples", "There is no gift \"Apples\"")]
    [InlineData("gesture wave 640,360", "There is no wave")]
    [InlineData("soon 1 jump", "There is no step \"jump\"")]
    public void Mistakes_in_a_walk_are_reported_with_their_line_before_it_runs(string line, string reason)
    {
        var error = Assert.Throws<WalkException>(() => Walk.Parse($"# The shop.\n\n{line}\n", "shop.walk"));
        Assert.StartsWith($"shop.walk:3: {line}\n", error.Message);
        Assert.Contains(reason, error.Message);
    }

    [Fact]
    public void Every_kind_of_step_can_be_parsed()
    {
        // The # in "トヴァリ # 1" stands inside quotation marks. If it began a comment there, the text
        // would lose its closing mark and parsing would fail.
        var walk = Walk.Parse("""
            wait for no "お待ち\"ください\"" 30   # a comment
            wait 3 frames
            expect 'Ok Button'
            tap Shop/Row[2]/Buy
            hold 640,360 0.5
            drag "上" to 10,20 1
            pinch 0.5 at Castle
            scroll -3
            type "トヴァリ # 1"
            press Control+A
            effect Effects/Skill/METEOR Castle
            show UI/Prefabs/Shop
            picture shop.png
            list
            window 1000x700
            speed 2
            restart
            later 3
            server 2
            line 5 100
            player 2
            cut 5
            compare
            give 2 EvolutionMaterial 80000101
            memory 500
            newcomer
            roam 7 50
            sleep 20
            reboot killed
            hand Finger trembling
            luck 5
            watch
            soon 0.2 happen message
            gesture zoom-in 640,360 to 10,20 0.3
            happen end
            nothing else
            gallery town
            sheets buildings FieldElements/Levels/ FieldElements/Textures/Buildings
            """, "all.walk");
        // Only the numbers are compared, so the walk above must keep exactly one line for each
        // kind. A new kind in StepKinds.All makes this test fail until a line for it is added.
        Assert.Equal(StepKinds.All.Count, walk.Steps.Count);
    }
}
