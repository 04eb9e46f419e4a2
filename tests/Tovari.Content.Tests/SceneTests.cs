/*
 * Checks the messages about mistakes in story scenes. The constructor writes the least content
 * that builds without mistakes, and each test adds a second scene file and builds everything
 * again.
 */
using Tovari.Engine;

namespace Tovari.Content.Tests;

public sealed class SceneTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("tovari-scenes").FullName;

    /// <summary>
    /// Defines two speakers, one piece of music and no sound effects, so other names in a scene are
    /// unknown.
    /// </summary>
    public SceneTests()
    {
        Write("Stories/Speakers.csv", "Name,Picture,Moods\nエルナ,,\nトムレル,,");
        Write("Sounds/ScenarioBGM.csv", "Id,AudioSource,Type,FileName,Volume\ncalm,BASE_BGM,Loop,calm,1");
        Write("Sounds/ScenarioSE.csv", "Id,SE,Volume,AudioSource");
        Write("Stories/Scenes/One.scenes", "[story_1_a]\nエルナ: はい。");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Unknown_names_in_a_scene_are_reported_with_their_line()
    {
        // Shows that the content is valid before the change, so the mistakes below come from the
        // second file.
        Assert.Empty(Build());
        Write("Stories/Scenes/Two.scenes", "[story_2_a]\n@place Habror\nトムレレ: やあ。\n@music clam\n@card Title\n@music calm\nだれ");
        // Expects one mistake for each line after the header, in the order of the lines.
        Assert.Equal([2, 3, 4, 5, 6, 7], Build().Select(static mistake => mistake.Place.Line));
        Assert.Contains("トムレル", Build()[1].Text);
    }

    [Fact]
    public void Defining_a_scene_twice_is_reported()
    {
        Write("Stories/Scenes/Two.scenes", "# Again\n[story_1_a]\nエルナ: はい。");
        Assert.StartsWith("Stories/Scenes/Two.scenes(2,1): error SCN02", Assert.Single(Build()).ToString());
    }

    private void Write(string path, string text)
    {
        var file = Path.Combine(folder, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    private IReadOnlyList<ContentMistake> Build()
        => new ContentBuilder(Path.Combine(folder, "content"), Path.Combine(folder, "packs"), Path.Combine(folder, "cache")).Build();
}
