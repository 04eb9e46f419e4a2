using System.Text;
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class CharacterTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-characters").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Every_stage_of_a_card_and_the_general_of_the_same_name_get_pictures()
    {
        Write("Characters/Mira.character", "<Character/>");
        Write("Characters/Places/hill.svg", "<svg/>");
        Write("Masters/CardType/Mira.csv", "Id, 70001, 70002\nSymbol, 700\n");
        Write("Masters/CardType/Undrawn.csv", "Id, 80001\nSymbol, 800\n");
        Write("Masters/GeneralType/Mira.csv", "Id, 1\nPictureSymbol, mira\nThumbnailSymbol, mira\nSquareSymbol, mira\n");
        var names = new CharacterStep().Plan(new ContentTree(folder)).SelectMany(static job => job.Names).ToHashSet();

        foreach (var picture in new[] { "UnitImages/700/700_01_main", "UnitImages/700/700_02_thumb", "GeneralImages/Square/mira_square", "BackgroundImages/UC_hill_main" })
            Assert.Contains($"UI/Textures/{picture}.png", names);
        Assert.DoesNotContain(names, static name => name.Contains("800"));
    }

    [Theory]
    [InlineData("<Character><coat/></Character>", "#010101")]
    [InlineData("<Character cloth=\"020202\"><coat/></Character>", "#020202")]
    [InlineData("<Character cloth=\"020202\"><coat cloth=\"030303\"/></Character>", "#030303")]
    [InlineData("<Character sash=\"040404\"><coat cloth=\"sash\"/></Character>", "#040404")]
    [InlineData("<Character><coat to=\"1\"/><coat from=\"2\" cloth=\"050505\"/></Character>", "#050505")]
    public void The_nearest_paint_counts(string character, string color) => Assert.Contains($"fill=\"{color}\"", Draw(character));

    [Fact]
    public void A_missing_part_is_told_with_its_line()
    {
        var mistake = Assert.Single(Assert.Throws<ContentException>(() => Draw("<Character>\n  <cot/>\n</Character>")).Mistakes);
        Assert.Equal(2, mistake.Place.Line);
        Assert.Contains("coat", mistake.Text);
    }

    private static string Draw(string character)
    {
        var parts = SourceReader.Read("parts", "<svg><g id=\"coat\" cloth=\"010101\"><path fill=\"cloth\"/></g></svg>");
        return Encoding.UTF8.GetString(new PartsDrawing(parts.Children).ToSvg(SourceReader.Read("Mira.character", character), 2, new PartsDrawing.Shot(0, 0, 1, 1, 1)));
    }

    private void Write(string path, string text)
    {
        var file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
