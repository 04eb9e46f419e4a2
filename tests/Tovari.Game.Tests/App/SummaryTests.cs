/*
 * Checks the paging of the summary window and the size of its pictures. Two picture widgets take
 * turns: during a change one fades out, the text is exchanged, and the other fades in at the same
 * place. The tests step through this in parts to see the states between.
 */
using System.Numerics;

namespace Tovari;

[Collection("Shared state")]
public sealed class SummaryTests : UITest
{
    [Fact]
    public void Summary_pages_wrap_around_and_ignore_input_during_the_transition()
    {
        var action = new SummaryUIAction();
        action.Perform();
        var pages = action.SummaryComp!;
        var place = GetLeftEdge(pages.characterImage[0]);
        Step(1);
        Assert.Equal("～ 1/3 ～", GetText("SlideCounter"));
        var first = GetText("Heading");

        // Going back from page 1 wraps to page 3. If the second call counted too, the counter
        // would show page 2.
        action.ChangeSlide(false);
        action.ChangeSlide(false);
        Assert.Equal("～ 3/3 ～", GetText("SlideCounter"));
        Step(0.6f);
        // Partway through, both pictures are invisible and the old heading is still there,
        // although the counter has already changed.
        Assert.Equal((first, 0, 0), (GetText("Heading"), pages.characterImage[0].Color.A, pages.characterImage[1].Color.A));
        Step(1.2f);
        Assert.NotEqual(first, GetText("Heading"));
        Assert.Equal((false, 0, 1), (pages.IsDuringSlide, pages.characterImage[0].Color.A, pages.characterImage[1].Color.A));
        Assert.Equal(place, GetLeftEdge(pages.characterImage[1]));

        action.ChangeSlide(true);
        Step(1.8f);
        Assert.Equal((first, "～ 1/3 ～"), (GetText("Heading"), GetText("SlideCounter")));
    }

    [Fact]
    public void Summary_pictures_reach_the_top_of_a_high_window()
    {
        // The window is much higher than wide, so a picture fitted only to the width could end
        // below the top edge.
        World.Module<Drawing>().Device = new NullDevice(600, 1080);
        var action = new SummaryUIAction();
        action.Perform();
        Step(0.1f);
        var picture = action.SummaryComp!.characterImage[0];
        Assert.InRange(picture.WorldCorners.Max(static corner => GameEnvironment.GetNGUICamera()!.WorldToScreen(corner).Y), Screen.Height, float.MaxValue);
    }

    private static float GetLeftEdge(Widget picture)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        picture.GetWorldCorners(corners);
        // Rounding keeps tiny floating-point differences from failing the comparison of positions.
        return MathF.Round(corners[0].X, 3);
    }
}
