/*
 * Checks how building sources become SVG drawings and how their levels are spread over atlases.
 * The drawing tests pass parts to Draw and search the SVG text for the colours of their tops,
 * which serve as markers. The packing test instead writes a source into a temporary folder and
 * runs the content steps on it.
 */
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class BuildingTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance for each test case, so each has its own folder until Dispose
    /// deletes it.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-buildings").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("at=\"1.5,0\"", "at=\"-1.5,0\"")]
    [InlineData("at=\"0,1.5\"", "at=\"0,-1.5\"")]
    [InlineData("at=\"0,0\"", "at=\"0,0,1\"")]
    public void Nearer_parts_of_a_building_are_drawn_after_farther_ones(string far, string near)
    {
        var (first, second) = ($"<Box {far} paint=\"100000\" top=\"110000\"/>", $"<Box {near} paint=\"200000\" top=\"220000\"/>");
        // SVG paints later elements over earlier ones. Both source orders are tried, so the order
        // of writing can't decide. The lower limit 0 also fails if the far part is missing,
        // because IndexOf then returns -1.
        foreach (var drawing in new[] { Draw(first + second), Draw(second + first) })
            Assert.InRange(drawing.IndexOf("\"#110000\"", StringComparison.Ordinal), 0, drawing.IndexOf("\"#220000\"", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(1, "#110000", "#220000")]
    [InlineData(3, "#220000", "#110000")]
    public void Attributes_of_building_parts_can_depend_on_the_level(int level, string shown, string hidden)
    {
        // The value after "3:" replaces the first one from level 3 on. The second box exists at
        // level 2 only, so neither case may show it.
        var drawing = Draw("<Box top=\"110000 3:220000\"/><Box from=\"2\" to=\"2\" top=\"330000\"/>", level);
        Assert.Contains(shown, drawing);
        Assert.DoesNotContain(hidden, drawing);
        Assert.DoesNotContain("#330000", drawing);
    }

    [Fact]
    public void An_unknown_building_part_is_reported_with_line_and_suggestion()
    {
        var mistake = Assert.Single(Assert.Throws<ContentException>(() => Draw("\n<Bix/>")).Mistakes);
        Assert.Equal(2, mistake.Place.Line);
        Assert.Contains("Box", mistake.Text);
    }

    [Fact]
    public void Higher_levels_of_a_building_are_packed_into_separate_atlases()
    {
        var path = Path.Combine(folder, "FieldElements/Textures/Buildings.atlas/Castle.building");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "<Building levels=\"2\"><Box/></Building>");
        var pool = new SourcePool(folder);
        // AtlasStep gets the same pool after BuildingStep has created all its jobs. Level 1 stays
        // in the atlas of its folder, and level 2 gets its own.
        var sprites = new IContentStep[] { new BuildingStep(), new AtlasStep() }.SelectMany(step => step.CreateJobs(pool).ToList()).SelectMany(static job => job.SubAssetNames);
        Assert.Equal(["FieldElements/Levels/Castle_02.atlas:Castle_02", "FieldElements/Textures/Buildings.atlas:Castle_01"], sprites);
    }

    private static string Draw(string parts, int level = 1)
        => BuildingDrawing.ToSvg(SourceReader.Read("Test.building", $"<Building>{parts}</Building>"), level,
            new Dictionary<string, Paint> { ["plaster"] = new(Color.White), ["timber"] = new(Color.White) });
}
