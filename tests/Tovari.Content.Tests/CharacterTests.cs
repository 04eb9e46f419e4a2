/*
 * Checks the path from character sources and card tables to finished pictures. Some tests write
 * small sources into a temporary folder and run the content step or a painting on them, while the
 * colour and mistake tests read XML directly through Draw. The last two draw the real characters
 * and paintings that lie beside the test program and look for opaque pixels at the edges. Pixels
 * are stored row by row with four bytes each, the last of which is the alpha value.
 */
using SkiaSharp;
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class CharacterTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance for each test case, so files written by one case are never seen by
    /// another.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-characters").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void All_stages_of_a_drawn_card_and_its_general_get_pictures()
    {
        Write("Characters/Mira.character", "<Character/>");
        Write("Characters/Places/hill.svg", "<svg/>");
        // The table belongs to the character by its file name. Its two ids are two stages, which
        // give 700_01 and 700_02. The table below has no character of its name, so nothing may be
        // drawn for symbol 800.
        Write("Masters/CardType/Mira.csv", "Id, 70001, 70002\nSymbol, 700\n");
        Write("Masters/CardType/Undrawn.csv", "Id, 80001\nSymbol, 800\n");
        Write("Masters/GeneralType/Mira.csv", "Id, 1\nPictureSymbol, mira\nThumbnailSymbol, mira\nSquareSymbol, mira\n");
        var names = new CharacterStep().CreateJobs(new SourcePool(folder)).SelectMany(static job => job.Names).ToHashSet();

        foreach (var picture in new[] { "UnitImages/700/700_01_main", "UnitImages/700/700_02_thumb", "GeneralImages/Square/mira_square", "BackgroundImages/UC_hill_main" })
            Assert.Contains($"UI/Textures/{picture}.png", names);
        Assert.DoesNotContain(names, static name => name.Contains("800"));
    }

    /// <summary>Lists draw a background behind the faces of all lower rarities.</summary>
    [Theory]
    [InlineData("SR", 0)]
    [InlineData("SSR", 255)]
    public void Only_faces_of_the_highest_rarity_contain_a_background(string rarity, int alpha)
    {
        Write("Characters/Mira.character", "<Character/>");
        // The character has no parts, so only this backdrop can make the centre of the face
        // opaque. Its square reaches 400 units from the origin to each side.
        Write("Characters/Parts/Gear.svg", "<svg><g id=\"backdrop\"><path d=\"M-400 -400H400V400H-400Z\" fill=\"red\"/></g></svg>");
        Write("Masters/CardType/Mira.csv", $"Id, 70001\nSymbol, 700\nRarity, {rarity}\n");
        var jobs = new CharacterStep().CreateJobs(new SourcePool(folder)).ToList();
        var output = new ContentOutput(new ContentCatalog(jobs), new Dictionary<string, ContentFile>());
        // Only the job of the face is built. Single fails if there is no such job, or more than
        // one.
        jobs.Single(static job => job.Names[0].EndsWith("_face.png", StringComparison.Ordinal)).Build(output);

        using var face = SKBitmap.Decode(output.Assets.Single(static asset => asset.Name.EndsWith("_face.png", StringComparison.Ordinal)).Bytes);
        Assert.Equal(alpha, face.GetPixel(face.Width / 2, face.Height / 2).Alpha);
    }

    /// <summary>
    /// From weakest to strongest: the colour at the shared part, the one at the character, the one
    /// at the character's own use of the part. A colour may also name another attribute, as "sash"
    /// does. Draw reads stage 2, so the coat that ends at stage 1 is left out, and so is the glad
    /// one. Assert.Single proves that just one of the two coats remains.
    /// </summary>
    [Theory]
    [InlineData("<Character><coat/></Character>", "#010101")]
    [InlineData("<Character cloth=\"020202\"><coat/></Character>", "#020202")]
    [InlineData("<Character cloth=\"020202\"><coat cloth=\"030303\"/></Character>", "#030303")]
    [InlineData("<Character sash=\"040404\"><coat cloth=\"sash\"/></Character>", "#040404")]
    [InlineData("<Character><coat to=\"1\"/><coat from=\"2\" cloth=\"050505\"/></Character>", "#050505")]
    [InlineData("<Character><coat mood=\"glad\"/><coat mood=\"calm worry\" cloth=\"060606\"/></Character>", "#060606")]
    public void Parts_use_the_most_specific_colour_that_is_defined_for_them(string character, string color) => Assert.Equal([SKColor.Parse(color)], Assert.Single(Draw(character)).FillColors);

    [Fact]
    public void An_unknown_character_part_is_reported_with_line_and_suggestion()
    {
        // The misspelt part stands on the second line of the source, and the suggestion must name
        // the part that Draw defines.
        var mistake = Assert.Single(Assert.Throws<ContentException>(() => Draw("<Character>\n  <cot/>\n</Character>")).Mistakes);
        Assert.Equal(2, mistake.Place.Line);
        Assert.Contains("coat", mistake.Text);
    }

    [Fact]
    public void A_painting_depends_only_on_the_characters_that_it_shows()
    {
        Write("Characters/Mira.character", "<Character cloth=\"ff0000\"><coat/></Character>");
        Write("Characters/Tara.character", "<Character/>");
        Write("Characters/Parts/Body.svg", "<svg><g id=\"coat\"><path d=\"M0 0H9V9H0Z\" fill=\"cloth\" stroke=\"none\"/></g></svg>");
        Write("Stories/Places/hill.painting", "<Painting size=\"40 20\"><Mira transform=\"translate(20 5)\"/></Painting>");
        var files = new SourcePool(folder).RemainingFiles;
        // The candidates include Tara, but the painting doesn't show her. Body is found only
        // indirectly, because Mira's coat is drawn there.
        var dependencies = Painting.FindDependencies(files.Single(static f => f.Extension == Painting.FileExtension), files.Where(Painting.IsShared)).ToList();
        Assert.Equal(["Body", "Mira"], dependencies.Select(static f => f.NameWithoutExtension).Order());

        var picture = new Painting(files.Single(static f => f.Extension == Painting.FileExtension), dependencies).Draw(new AtlasSettings { Density = 1 });
        // The coat is 9 units wide and moved to 20, 5, so it covers columns 20 to 28 and rows 5 to
        // 13. In row 10, column 10 must be transparent and column 24 opaque.
        Assert.Equal([0, 255], new[] { 10, 24 }.Select(x => (int)picture.Pixels[(10 * picture.Width + x) * 4 + 3]));
    }

    [Fact]
    public void A_painting_fills_its_last_column_and_row_if_its_size_is_rounded_up()
    {
        // 41 * 0.88 = 36.08 and 21 * 0.88 = 18.48, which round up to 37 and 19 pixels. Drawn at
        // the plain scale, the shape would cover only a small part of the last column and half of
        // the last row.
        Write("Stories/Places/hill.painting", "<Painting size=\"41 21\" density=\"0.88\"><path d=\"M0 0H41V21H0Z\" fill=\"ff0000\" stroke=\"none\"/></Painting>");
        var picture = new Painting(new SourcePool(folder).RemainingFiles.Single(), []).Draw(new AtlasSettings { Density = 1 });
        // The last byte is the alpha value of the lower right pixel, where the last column and row
        // meet.
        Assert.Equal(255, picture.Pixels[^1]);
    }

    /// <summary>Some screens, such as the result of a training, show the pictures without a frame.</summary>
    [Fact]
    public void No_character_is_visibly_cut_off_at_the_sides_or_the_top()
    {
        // In pixels. Players hardly notice shorter cuts, such as those of contours.
        const int maxCutLength = 35;
        var files = new SourcePool(Path.Combine(AppContext.BaseDirectory, "Characters")).RemainingFiles;
        var parts = new DrawingReader(files.Where(static file => file.Folder == "Parts"));
        // Draws each character in stages 1 to 4 and counts the edge pixels that are more than half
        // opaque. The names of failing pictures contain the stage, so the message of the assertion
        // shows what to correct.
        Assert.Empty(
            from file in files.AsParallel()
            where file.Extension == CharacterDrawing.FileExtension
            from stage in Enumerable.Range(1, 4)
            let picture = new CharacterDrawing(file, parts).Draw(file.NameWithoutExtension + stage, stage, new PictureFormat(200, 280))
            where Enumerable.Range(0, picture.Width * picture.Height).Count(i => IsAtEdge(i, picture.Width) && picture.Pixels[i * 4 + 3] > 128) > maxCutLength
            select picture.Name);

        // The lower edge is left out, except for its two corners. With a width of 200, pixel 199
        // is in the top row, 200 at the left edge and 399 at the right. A corner counts once.
        static bool IsAtEdge(int pixel, int width) => pixel < width || pixel % width == 0 || pixel % width == width - 1;
    }

    /// <summary>The tutorial shows the heads in front of its texts, without a frame. Only the lower edge is hidden.</summary>
    [Fact]
    public void No_head_in_the_tutorial_is_cut_off_at_the_top()
    {
        var files = new SourcePool(AppContext.BaseDirectory).RemainingFiles;
        var shared = files.Where(Painting.IsShared).ToList();
        var heads = files.Where(static file => file.Extension == Painting.FileExtension).ToList();
        // Without this, the test would also pass if no painting were found.
        Assert.NotEmpty(heads);
        // The first row of pixels comes first in the array, so x alone is the index. A single
        // pixel that is more than half opaque is enough to fail here.
        Assert.Empty(
            from head in heads.AsParallel()
            let picture = new Painting(head, shared).Draw(new AtlasSettings { Density = 1 })
            where Enumerable.Range(0, picture.Width).Any(x => picture.Pixels[x * 4 + 3] > 128)
            select picture.Name);
    }

    /// <summary>
    /// Reads a character against one shared part, a coat with its own default colour, and returns
    /// the shapes without drawing them.
    /// </summary>
    private static List<DrawnShape> Draw(string character)
    {
        var parts = SourceReader.Read("parts", "<svg><g id=\"coat\" cloth=\"010101\"><path d=\"M0 0H9V9Z\" fill=\"cloth\"/></g></svg>");
        return new DrawingReader(parts.Children).Read(SourceReader.Read("Mira.character", character), 2).Shapes;
    }

    private void Write(string path, string text)
    {
        // Parent folders are created as needed; CreateDirectory does nothing if they exist.
        var file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
