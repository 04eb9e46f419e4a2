using System.Security;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Checks and packs the scenes of the story, several per file, and writes the
/// list by which the game finds them. Everything that scenes refer to must exist.
/// </summary>
public sealed class SceneStep : IContentStep, IChecksAssets
{
    private const string Ending = ".scenes";

    /// <summary>Includes the version of the game's code, which defines the formats of the scenes and the list.</summary>
    public string Version => $"{typeof(ScenarioReader).Module.ModuleVersionId} {GameCode.Version}";

    public IEnumerable<ContentJob> Plan(SourcePool tree)
    {
        var books = tree.Take(Ending);
        foreach (var file in books)
            yield return new ContentJob([file.Stem + ".txt"], [file], output => Build(file, output));
        if (books.Count > 0)
            yield return new ContentJob([StoryManager.SCENARIOS_PATH], books, output => output.Add(StoryManager.SCENARIOS_PATH, List(books)));
    }

    private static void Build(ContentFile file, ContentOutput output)
    {
        var book = ScenarioReader.Read(file.ReadText());
        var stock = new ScenarioAssets(path => output.Consult(path)?.ReadText() ?? "");
        var unknown = from scene in book.Scenes
                      from step in scene.Steps
                      let mistake = Check(step, stock, output.Catalog)
                      where mistake != null
                      select new ScenarioMistake(step.Line, mistake);
        var mistakes = book.Mistakes.Concat(unknown)
            .Select(mistake => new ContentMistake(new SourcePlace(file.Path, mistake.Line, 1), "SCN01", mistake.Text)).ToArray();
        if (mistakes.Length > 0)
            throw new ContentException(mistakes);
        output.Add(file.Stem + ".txt", file.ReadBytes());
    }

    /// <summary>Returns a description of the mistake; null for a valid step.</summary>
    private static string? Check(ScenarioStep step, ScenarioAssets stock, ContentCatalog catalog) => step switch
    {
        ScenarioPage { Speaker.Length: > 0 } page => CheckSpeaker(page.Speaker, page.Mood, stock, catalog),
        ScenarioEntrance entrance => CheckSpeaker(entrance.Speaker, ScenarioMood.Calm, stock, catalog),
        ScenarioExit { Speaker.Length: > 0 } exit => CheckSpeaker(exit.Speaker, ScenarioMood.Calm, stock, catalog),
        ScenarioPlace place => CheckAsset<Texture>(ScenarioStage.GetPlacePath(place.Name), catalog),
        ScenarioPicture card => CheckAsset<Template>(ScenarioStage.GetCardPath(card.Name), catalog),
        ScenarioSound { Label.Length: > 0 } sound => stock.FindSound(sound.Group, sound.Label) is { } file
            ? CheckAsset<AudioClip>(file, catalog)
            : $"{sound.Label} isn't in the table of scene {(sound.Group == ScenarioSoundGroup.Se ? "sounds" : "music")}",
        _ => null,
    };

    private static string? CheckSpeaker(string name, ScenarioMood mood, ScenarioAssets stock, ContentCatalog catalog)
    {
        if (!stock.Speakers.TryGetValue(name, out var speaker))
            return $"{name} isn't in {ScenarioAssets.SPEAKERS_PATH}{Spelling.Suggest(name, [.. stock.Speakers.Keys])}";
        // Speakers without a picture have no moods.
        return speaker.Picture.Length == 0 ? null : CheckAsset<Texture>(speaker.GetFace(mood) ?? speaker.Picture, catalog);
    }

    private static string? CheckAsset<T>(string path, ContentCatalog catalog)
        => catalog.Has(typeof(T), path) ? null : $"There is no {path}{catalog.Suggest(typeof(T), path)}";

    private static byte[] List(List<ContentFile> books)
    {
        var known = new Dictionary<string, string>();
        var xml = new StringBuilder($"<{nameof(AdvImportScenariosBroker)}><scenarios><chapters><item><books>");
        foreach (var file in books)
        {
            var scenes = ScenarioReader.Read(file.ReadText()).Scenes;
            foreach (var scene in scenes)
            {
                if (!known.TryAdd(scene.Label, file.Path))
                    throw new ContentException(new SourcePlace(file.Path, scene.Line, 1), "SCN02", $"{known[scene.Label]} already has a scene {scene.Label}. Rename one of them.");
            }
            xml.Append($"<item name=\"{SecurityElement.Escape(file.Stem)}\" sheets=\"{SecurityElement.Escape(string.Join("; ", scenes.Select(static s => s.Label)))}\"/>");
        }
        xml.Append($"</books></item></chapters></scenarios></{nameof(AdvImportScenariosBroker)}>");
        return SourceSerializer.ToBytes(SourceReader.Read(StoryManager.SCENARIOS_PATH, xml.ToString()));
    }
}
