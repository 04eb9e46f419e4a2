/*
 * Creates one job per scene file, which checks the file and packs its bytes unchanged as .txt, and
 * one more job that builds the list from all scene files together. Build collects the mistakes of
 * the scene reader and those of Check, which looks up the names in each step, and throws them at
 * once. The list is separate because labels must be unique across files, which no single file can
 * show.
 */
using System.Security;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Checks and packs the scenes of the story, several per file, and writes the list by which the game finds them. The speakers, places, pictures and
/// sounds of the scenes must exist.
/// </summary>
public sealed class SceneStep : IContentStep, IChecksAssets
{
    private const string FileExtension = ".scenes";

    /// <summary>Includes the version of the game's code, which defines the formats of the scenes and the list.</summary>
    public string Version => $"{typeof(ScenarioReader).Module.ModuleVersionId} {GameCode.Version}";

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var sceneFiles = pool.TakeFiles(FileExtension);
        foreach (var file in sceneFiles)
            yield return new ContentJob([file.PathWithoutExtension + ".txt"], [file], output => Build(file, output));
        // Depends on every scene file, because a change in any of them can change the list.
        // Without scene files there is no list.
        if (sceneFiles.Count > 0)
            yield return new ContentJob([StoryManager.SCENARIOS_PATH], sceneFiles, output => output.Add(StoryManager.SCENARIOS_PATH, CreateSceneList(sceneFiles)));
    }

    private static void Build(ContentFile file, ContentOutput output)
    {
        var scenes = ScenarioReader.Read(file.ReadText());
        // A table that can't be found is read as empty text.
        var assets = new ScenarioAssets(path => output.FindDependency(path)?.ReadText() ?? "");
        // The query is lazy and runs in ToArray below. Steps that Check doesn't match, such as
        // pages without a speaker, give null and are dropped.
        var unknown = from scene in scenes.Scenes
                      from step in scene.Steps
                      let mistake = Check(step, assets, output.Catalog)
                      where mistake != null
                      select new ScenarioMistake(step.Line, mistake);
        var mistakes = scenes.Mistakes.Concat(unknown)
            .Select(mistake => new ContentMistake(new SourcePlace(file.Path, mistake.Line, 1), "SCN01", mistake.Text)).ToArray();
        if (mistakes.Length > 0)
            throw new ContentException(mistakes);
        output.Add(file.PathWithoutExtension + ".txt", file.ReadBytes());
    }

    /// <summary>Returns a description of the mistake; null for a valid step.</summary>
    private static string? Check(ScenarioStep step, ScenarioAssets assets, ContentCatalog catalog) => step switch
    {
        ScenarioPage { Speaker.Length: > 0 } page => CheckSpeaker(page.Speaker, page.Mood, assets, catalog),
        ScenarioEntrance entrance => CheckSpeaker(entrance.Speaker, ScenarioMood.Calm, assets, catalog),
        ScenarioExit { Speaker.Length: > 0 } exit => CheckSpeaker(exit.Speaker, ScenarioMood.Calm, assets, catalog),
        ScenarioPlace place => CheckAsset<Texture>(ScenarioStage.GetPlacePath(place.Name), catalog),
        ScenarioPicture picture => CheckAsset<Template>(ScenarioStage.GetPicturePath(picture.Name), catalog),
        ScenarioSound { Label.Length: > 0 } sound => assets.FindSoundPath(sound.Group, sound.Label) is { } file
            ? CheckAsset<AudioClip>(file, catalog)
            : $"{sound.Label} isn't in the table of scene {(sound.Group == ScenarioSoundGroup.Se ? "sounds" : "music")}",
        _ => null,
    };

    /// <summary>
    /// The speaker must be in the table, and the face for the mood must exist as a texture. If the
    /// speaker has no face path for that mood, the general picture is checked instead. Entrances
    /// and exits have no mood of their own and are checked with Calm.
    /// </summary>
    private static string? CheckSpeaker(string name, ScenarioMood mood, ScenarioAssets assets, ContentCatalog catalog)
    {
        if (!assets.Speakers.TryGetValue(name, out var speaker))
            return $"{name} isn't in {ScenarioAssets.SPEAKER_TABLE_PATH}{Spelling.FormatSuggestion(name, [.. assets.Speakers.Keys])}";
        // Speakers without a picture need no faces.
        return speaker.PicturePath.Length == 0 ? null : CheckAsset<Texture>(speaker.GetFacePath(mood) ?? speaker.PicturePath, catalog);
    }

    /// <summary>
    /// The type counts as well as the path: a picture must be a template, while a place must be a
    /// texture.
    /// </summary>
    private static string? CheckAsset<T>(string path, ContentCatalog catalog)
        => catalog.Contains(typeof(T), path) ? null : $"There is no {path}{catalog.FormatSuggestion(typeof(T), path)}";

    private static byte[] CreateSceneList(List<ContentFile> sceneFiles)
    {
        // Maps each label to the file that first used it, so that the message about a repeated
        // label can name that file. Repetitions within one file are found too.
        var filesByScene = new Dictionary<string, string>();
        var xml = new StringBuilder($"<{nameof(AdvImportScenariosBroker)}><scenarios><chapters><item><books>");
        foreach (var file in sceneFiles)
        {
            // Mistakes of the reader are ignored here, because the job of the file reports them.
            var scenes = ScenarioReader.Read(file.ReadText()).Scenes;
            foreach (var scene in scenes)
            {
                if (!filesByScene.TryAdd(scene.Label, file.Path))
                    throw new ContentException(new SourcePlace(file.Path, scene.Line, 1), "SCN02", $"{filesByScene[scene.Label]} already has a scene {scene.Label}. Rename one of them.");
            }
            // A file "Stories/A.scenes" with the scenes x and y becomes an item with the name
            // "Stories/A" and the sheets "x; y". The name matches the packed .txt file without its
            // extension. Both values are escaped, since characters such as & would break the XML.
            xml.Append($"<item name=\"{SecurityElement.Escape(file.PathWithoutExtension)}\" sheets=\"{SecurityElement.Escape(string.Join("; ", scenes.Select(static s => s.Label)))}\"/>");
        }
        xml.Append($"</books></item></chapters></scenarios></{nameof(AdvImportScenariosBroker)}>");
        return SourceSerializer.ToBytes(SourceReader.Read(StoryManager.SCENARIOS_PATH, xml.ToString()));
    }
}
