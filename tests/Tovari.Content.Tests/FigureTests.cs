using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class FigureTests
{
    private static readonly AtlasSettings Settings = new() { Density = 1, PixelsPerUnit = 20 };

    [Fact]
    public void Unit_pictures_face_the_direction_of_movement()
    {
        var pictures = Draw("<Ball r=\"0.4\" color=\"ffffff\"><Mark at=\"0,0\" size=\"25,25\" color=\"ff0000\"/></Ball>");
        Assert.Empty(GetRedPixelPositions(pictures["0_1_0"]));
        Assert.Equal(0.5f, GetRedPixelPositions(pictures["0_5_0"]).Average(), 0.05f);
        Assert.InRange(GetRedPixelPositions(pictures["0_3_0"]).Average(), 0.7f, 1);
        Assert.InRange(GetRedPixelPositions(pictures["0_7_0"]).Average(), 0, 0.3f);
    }

    [Fact]
    public void Attack_frames_of_a_unit_extend_in_the_direction_it_faces()
    {
        var pictures = Draw("<Joint hitMove=\"0; 1,0,0\"><Ball r=\"0.2\"/></Joint>");
        // hitMove moves the ball by one cell: 50 pixels to the right (direction 3) or left (7).
        Assert.Equal(50, GetReach(pictures["1_3_1"]) - GetReach(pictures["1_3_0"]), 1f);
        Assert.Equal(-50, GetReach(pictures["1_7_1"]) - GetReach(pictures["1_7_0"]), 1f);

        static float GetReach(DrawnPicture picture) => picture.Width * (1 - picture.Pivot.X);
    }

    [Theory]
    [InlineData("<Joint>\n<Bal/></Joint>", "Ball")]
    [InlineData("<Joint>\n<Ball colour=\"ffffff\"/></Joint>", "color")]
    public void Unknown_parts_and_attributes_of_figures_are_reported_with_their_line(string figure, string expected)
    {
        var mistake = Assert.Single(Assert.Throws<ContentException>(() => Draw(figure)).Mistakes);
        Assert.Equal(2, mistake.Place.Line);
        Assert.Contains(expected, mistake.Text);
    }

    /// <summary>Returns the pictures of a unit. The keys are movement (0: walking, 1: fighting), direction and frame, such as "1_3_0".</summary>
    private static Dictionary<string, DrawnPicture> Draw(string figure)
        => FigureFrames.DrawUnit(new FigureSources([]).Read(SourceReader.Read("Test.figure", figure), "808080", 1), "Test", Settings)
            .ToDictionary(static picture => picture.Name["Test_".Length..]);

    /// <summary>Returns the horizontal position of each red pixel, from 0 for the left edge to 1 for the right one.</summary>
    private static List<float> GetRedPixelPositions(DrawnPicture picture) =>
    [
        .. Enumerable.Range(0, picture.Width * picture.Height)
            .Where(i => picture.Pixels[i * 4] > 150 && picture.Pixels[i * 4 + 1] < 90 && picture.Pixels[i * 4 + 3] == 255)
            .Select(i => (i % picture.Width + 0.5f) / picture.Width),
    ];
}
