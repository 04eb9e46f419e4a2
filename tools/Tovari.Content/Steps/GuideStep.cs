/*
 * Gives each hint file and each of the two navigation tables a job of its own. The job's check
 * yields pairs of line number and message, and Build either throws them all together or packs the
 * file's bytes unchanged. The checks run the game's own readers on the content, then compare it
 * with other content: hints with the town of their stage, hints and texts with the portrait table,
 * and portraits with the pictures in the catalog.
 */
using System.Xml;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Checks and packs the explanations for players: the hints before battles, and the tables with the texts and portraits of the tutorial. Without
/// these checks, mistakes would only be found while playing.
/// </summary>
public sealed class GuideStep : IContentStep, IChecksAssets
{
    private const string HintFolder = "Stories/StageStories/";
    /// <summary>
    /// A hint's path below HintFolder is appended to this folder to find its town:
    /// "Stories/StageStories/A.xml" leads to "Masters/A" plus the extension of towns. Both
    /// constants therefore need their final slash.
    /// </summary>
    private const string TownFolder = "Masters/";

    /// <summary>Includes the version of the game's code, which reads these files.</summary>
    public string Version => $"{typeof(BattleHintSequencer).Module.ModuleVersionId} {GameCode.Version}";

    /// <summary>
    /// ScriptStep packs the XML files under "Stories" that are left over, so this step has to take
    /// the hints before it.
    /// </summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        foreach (var file in pool.TakeFiles(static f => f.Extension == ".xml" && f.Path.StartsWith(HintFolder, StringComparison.Ordinal)))
            yield return new ContentJob([file.Path], [file], output => Build(file, CheckHint(file, output), output));
        foreach (var file in pool.TakeFiles(static f => f.Path == NavigationTexts.NAVIGATION_TEXTS))
            yield return new ContentJob([file.Path], [file], output => Build(file, CheckTexts(file, output), output));
        foreach (var file in pool.TakeFiles(static f => f.Path == NavigationTexts.NAVIGATION_IMAGES))
            yield return new ContentJob([file.Path], [file], output => Build(file, CheckImages(file, output), output));
    }

    private static void Build(ContentFile file, IEnumerable<(int Line, string Text)> found, ContentOutput output)
    {
        // The checks are lazy iterators, and ToArray runs them to the end. This way one build
        // reports all mistakes of a file, and nothing is packed before the last check. Only lines
        // are known, so the column is 1.
        var mistakes = found.Select(mistake => new ContentMistake(new SourcePlace(file.Path, mistake.Line, 1), "GUI01", mistake.Text)).ToArray();
        if (mistakes.Length > 0)
            throw new ContentException(mistakes);
        output.Add(file.Path, file.ReadBytes());
    }

    private static IEnumerable<(int Line, string Text)> CheckHint(ContentFile file, ContentOutput output)
    {
        // Reads the file twice: the game's code needs an XmlDocument, which doesn't contain line numbers.
        var elementsWithLines = file.ReadXml().Children;
        var document = new XmlDocument();
        document.LoadXml(file.ReadText());
        // The hint and the town of a stage have the same file name.
        var town = output.FindDependency(TownFolder + file.PathWithoutExtension[HintFolder.Length..] + StageTownReader.FileExtension);
        var portraits = ReadPortraits(output);
        // Carries the ids of running highlights from one item to the next, so the items must be
        // checked in the order of the file.
        var startedHighlights = new HashSet<string>();
        // Pairs the elements by position. OfType drops comments and other nodes that aren't
        // elements; if only one of the two lists contained them, all later mistakes would get
        // wrong line numbers.
        foreach (var (element, line) in document.DocumentElement!.ChildNodes.OfType<XmlElement>().Zip(elementsWithLines, static (it, source) => (it, source.Place.Line)))
        {
            if (CheckHintItem(element, town, portraits, startedHighlights) is { } mistake)
                yield return (line, mistake);
        }
    }

    /// <summary>Returns a description of the mistake; null for a valid item.</summary>
    private static string? CheckHintItem(
        XmlElement element, ContentFile? town, Dictionary<string, NavigationTexts.ImageInfo> portraits, HashSet<string> startedHighlights)
    {
        try
        {
            switch (BattleHintSequencer.ReadItem(element))
            {
                case null:
                    return $"Hints can't contain <{element.Name}>, only talk, message, scroll, starteffect, starteffects and endeffect";
                case BattleHintSequencer.TalkHintItem { IsTalke: true } talk:
                    return CheckPortrait(talk.Name, talk.Pattern, portraits);
                // The guard itself starts the highlight. A new id is added, which makes the guard
                // false, and the item goes on to the next case. An id that is still running isn't
                // added, and is reported.
                case BattleHintSequencer.StartEffectHintItem effect when !startedHighlights.Add(effect.Id):
                    return $"The highlight {effect.Id} has already started. End it first, or use another id.";
                // Only reached with the highlight already started, so a missing building doesn't
                // cause a second mistake at the matching endeffect. Stages without a town file
                // skip this check.
                case BattleHintSequencer.StartEffectHintItem effect when town != null && !StageTownReader.HasBuildingAt(town, effect.X, effect.Y):
                    return $"{town.Path} has no building at {effect.X},{effect.Y}";
                // Must stay before the general case, which would look for a highlight with the id
                // "all". Afterwards, every id can be started again.
                case BattleHintSequencer.EndEffectHintItem { Id: "all" }:
                    startedHighlights.Clear();
                    return null;
                // Here too the guard does the work: it removes a running id and lets the item fall
                // through to the default case. After starting "a" once, the first end of "a" is
                // valid and a second one is reported.
                case BattleHintSequencer.EndEffectHintItem end when !startedHighlights.Remove(end.Id):
                    return $"The highlight {end.Id} can't end, because it hasn't started";
                default:
                    return null;
            }
        }
        catch (Exception error) when (error is InvalidDataException or ArgumentException)
        {
            // The reader's complaint becomes a mistake at this element, and the check continues
            // with the next one. Exceptions of other types end the job.
            return error.Message;
        }
    }

    private static IEnumerable<(int Line, string Text)> CheckTexts(ContentFile file, ContentOutput output)
    {
        var (texts, portraits) = (new Dictionary<int, NavigationTextInfo>(), ReadPortraits(output));
        foreach (var (line, lineNumber) in ReadLines(file))
        {
            // AddText signals a missing or repeated id only by adding nothing, so the count before
            // the call is needed to notice it.
            var previousCount = texts.Count;
            if (GetParsingError(() => NavigationTexts.AddText(texts, line)) is { } mistake)
                yield return (lineNumber, mistake);
            else if (texts.Count == previousCount)
                yield return (lineNumber, "The id is missing, or another text has the same id");
            else if (texts.Values.Last() is { Position: NavigationUIView.ViewPosition.CHARA } text && CheckPortrait(text.Name, text.Pattern, portraits) is { } unknown)
                yield return (lineNumber, unknown);
        }
        foreach (var id in TutorialScenes.TextIds.Where(id => !texts.ContainsKey(id)))
            yield return (1, $"The tutorial shows the text {id}, which is missing");
    }

    private static IEnumerable<(int Line, string Text)> CheckImages(ContentFile file, ContentOutput output)
    {
        var images = new Dictionary<string, NavigationTexts.ImageInfo>();
        foreach (var (line, lineNumber) in ReadLines(file))
        {
            var previousCount = images.Count;
            // As with texts, a row that is refused leaves the count unchanged. Its picture isn't
            // looked up then, so each row yields at most one mistake.
            NavigationTexts.AddImage(images, line);
            var path = NavigationUIView.IMAGE_ROOT_PATH + line.GetString("FileName");
            if (images.Count == previousCount)
                yield return (lineNumber, "The name is missing, or another portrait has the same name and pattern");
            else if (!output.Catalog.Contains(typeof(Texture), path))
                yield return (lineNumber, $"There is no picture {path}{output.Catalog.FormatSuggestion(typeof(Texture), path)}");
        }
    }

    /// <summary>
    /// Name and pattern are looked up together as one key, so a known name with an unknown pattern
    /// is a mistake too. The suggestion compares names only, without the repetitions that come from
    /// several patterns per name.
    /// </summary>
    private static string? CheckPortrait(string? name, string? pattern, Dictionary<string, NavigationTexts.ImageInfo> portraits)
        => portraits.ContainsKey(NavigationTexts.GetKeyName(name, pattern))
            ? null
            : $"{name} has no portrait \"{pattern}\" in {NavigationTexts.NAVIGATION_IMAGES}{Spelling.FormatSuggestion(name ?? "", [.. portraits.Values.Select(static it => it.Name).Distinct()])}";

    /// <summary>
    /// Without a portrait table the result is empty, and every portrait that is looked up counts as
    /// missing. Rows that add nothing are passed over silently, because CheckImages reports them.
    /// </summary>
    private static Dictionary<string, NavigationTexts.ImageInfo> ReadPortraits(ContentOutput output)
    {
        var images = new Dictionary<string, NavigationTexts.ImageInfo>();
        if (output.FindDependency(NavigationTexts.NAVIGATION_IMAGES) is { } file)
        {
            foreach (var (line, _) in ReadLines(file))
                NavigationTexts.AddImage(images, line);
        }
        return images;
    }

    /// <summary>Returns the lines of a table, numbered from 2, because line 1 contains the names of the columns.</summary>
    private static IEnumerable<(CSVReader.CSVLine Line, int Number)> ReadLines(ContentFile file)
        => new CSVReader(file.Path, file.ReadText(), removeQuotation: false).Lines.Select(static (line, i) => (line, i + 2));

    /// <summary>
    /// Runs the action at once, so its changes are visible to the caller on return. Only a
    /// FormatException counts as a mistake in the table.
    /// </summary>
    private static string? GetParsingError(Action read)
    {
        try
        {
            read();
            return null;
        }
        catch (FormatException error)
        {
            return error.Message;
        }
    }
}
