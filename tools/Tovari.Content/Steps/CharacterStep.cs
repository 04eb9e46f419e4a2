/*
 * Plans and draws the pictures of cards, generals and backgrounds from the drawings under
 * "Characters/". Plan matches character files by name with the looks that MasterLooks reads, and
 * yields jobs whose result paths come from the symbols in those looks. The jobs read the drawing
 * and the shared parts only when they run, and render each picture through PartsDrawing and
 * SvgDrawing. Card faces are drawn twice: as single files, and together in one atlas with a
 * selector that lists them.
 */
using Tovari.Engine;
using Shot = Tovari.Content.PartsDrawing.Shot;

namespace Tovari.Content;

/// <summary>
/// Draws the pictures of cards and generals. "Tomrel.character" is the face of the card and of the general whose master sheets
/// have that name, and "Places/meadow.svg" lies behind the cards that ask for it.
/// </summary>
public sealed class CharacterStep : IContentStep
{
    private const string Folder = "Characters/";
    private const string Cards = "UI/Textures/UnitImages/";
    private const string Generals = UIUtils.BASE_PATH_GENERAL_IMAGES + "/";
    private const string Backgrounds = "UI/Textures/BackgroundImages/";
    private const string Faces = "Unit_faces";
    /// <summary>
    /// The folder ending belongs to the name of the result here, while the selector refers to the
    /// atlas by the bare name in Faces.
    /// </summary>
    private const string FaceAtlas = "UI/UIResource/Images/Atlases/" + Faces + AtlasStep.FolderEnding;
    private const string FaceSelector = "UI/UIResource/Settings/AtlasSelector.asset";

    private static readonly Shot Main = new(0, 0, 400, 560, 2);
    private static readonly Shot Thumbnail = new(50, 40, 300, 420, 1.2f);
    private static readonly Shot Face = new(94, 62, 212, 212, 1);

    /// <summary>Generals look out of a round frame in battles, and of a square one in lists.</summary>
    private static readonly Shot Bust = new(70, 40, 260, 260, 1.2f) { IsRound = true };
    /// <summary>
    /// A copy of Bust, so a change to Bust's numbers moves both pictures of a general.
    /// </summary>
    private static readonly Shot Square = Bust with { IsRound = false, Backdrop = "backdrop" };

    /// <summary>The masters name a place once, and the game puts these before it.</summary>
    private static readonly (string Symbol, int Level)[] Rarities = [("C_", 1), ("UC_", 2), ("N_", 3)];

    /// <summary>
    /// An iterator: nothing here runs, and no file is taken from the tree, until the jobs are
    /// enumerated.
    /// </summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
    {
        var files = tree.Take(f => f.Path.StartsWith(Folder, StringComparison.Ordinal) && f.Ending is (".character" or ".svg"));
        var parts = files.FindAll(f => f.Folder == Folder + "Parts");
        // Names are compared without their folders, so two character files with the same short
        // name throw here, even in different folders.
        var characters = files.Where(f => f.Ending == ".character").ToDictionary(f => f.ShortName);
        var places = files.FindAll(f => f.Folder == Folder + "Places");

        // Cards without a character file are passed over without a mistake; the reverse case, a
        // character without a master, is reported further down.
        var cards = MasterLooks.Cards(tree).Where(card => characters.ContainsKey(card.Name)).ToList();
        foreach (var card in cards)
        {
            foreach (var stage in card.Stages)
            {
                // Stage 2 of a card with the symbol "X" gives "X/X_02_main.png" and its siblings
                // below the cards' folder.
                var path = $"{Cards}{card["Symbol"]}/{card["Symbol"]}_{stage:00}";
                yield return Plan(characters[card.Name], stage,
                    (path + "_main.png", Main), (path + "_thumb.png", Thumbnail), (path + "_face.png", Face), (path + "_mask.png", null));
            }
        }
        // With no drawn cards there would be no faces to pack, so neither the atlas nor the
        // selector is planned.
        if (cards.Count > 0)
        {
            // One job makes both results, since the selector must list exactly the sprites that
            // the atlas holds. The master files are inputs too, because symbols and stages come
            // from them.
            yield return new ContentJob([FaceAtlas, FaceSelector], [.. cards.SelectMany(card => new[] { card.File, characters[card.Name] }), .. parts],
                output => DrawFaces(cards, characters, parts, output));
        }

        var generals = MasterLooks.Generals(tree).Where(general => characters.ContainsKey(general.Name)).ToList();
        foreach (var general in generals)
        {
            var (main, thumbnail) = ($"{Generals}Main/{general["PictureSymbol"]}", $"{Generals}Thumbnail/{general["ThumbnailSymbol"]}");
            // Generals don't evolve: they are grown up from the start.
            yield return Plan(characters[general.Name], 3, (main + "_main.png", Main), (main + "_mask.png", null),
                (thumbnail + "_thumb.png", Bust), (thumbnail + "_mask.png", null), ($"{Generals}Square/{general["SquareSymbol"]}_square.png", Square));
        }
        // Characters that serve neither a card nor a general get a job that only throws. That way
        // the mistake is raised when this job runs, and planning goes on for the others.
        foreach (var file in characters.Values.ExceptBy(cards.Concat(generals).Select(static master => master.Name), static f => f.ShortName))
        {
            yield return new ContentJob([file.Path], [file],
                _ => throw new ContentException(new SourcePlace(file.Path, 1, 1), "CHR04", $"No card and no general has a sheet called {file.ShortName}.csv"));
        }
        foreach (var place in places)
        {
            // Each place is drawn once for each rarity, with its level handed to the drawing:
            // "meadow" gives "C_meadow", "UC_meadow" and "N_meadow".
            foreach (var (symbol, level) in Rarities)
            {
                var path = Backgrounds + symbol + place.ShortName;
                yield return Plan(place, level, (path + "_main.png", Main), (path + "_thumb.png", Thumbnail));
            }
        }

        // Pictures without a shot become masks. All parts count as inputs of each job, because any
        // drawing may use them.
        ContentJob Plan(ContentFile drawing, int level, params (string Name, Shot? Shot)[] pictures)
            => new([.. pictures.Select(p => p.Name)], [drawing, .. parts], output =>
            {
                // Read once and shared by all pictures of the job.
                var (source, drawer) = (drawing.ReadXml(), ReadParts(parts));
                foreach (var (name, shot) in pictures)
                    output.Add(name, shot == null ? MaskStep.Build() : ToPng(Draw(drawer, name, source, level, shot)));
            });
    }

    /// <summary>Lists show cards among other things, so the game has to be told which of its sprites are faces.</summary>
    private static void DrawFaces(List<MasterLooks> cards, Dictionary<string, ContentFile> characters, List<ContentFile> parts, ContentOutput output)
    {
        var drawer = ReadParts(parts);
        // The query reads a card's drawing once and then draws a face for each stage. The sprite
        // names built here are the ones the selector repeats below.
        var faces = (from card in cards
                     let source = characters[card.Name].ReadXml()
                     from stage in card.Stages
                     select Draw(drawer, $"{card["Symbol"]}_{stage:00}_face", source, stage, Face)).ToList();
        AtlasPages.Write(FaceAtlas, faces, new AtlasSettings(), output);
        var infos = string.Concat(faces.Select(static face => $"<item spriteName=\"{face.Name}\" atlasName=\"{Faces}\"/>"));
        output.Add(FaceSelector, SourceFormat.ToBytes(SourceReader.Read(FaceSelector, $"<AtlasSelector><infos>{infos}</infos></AtlasSelector>")));
    }

    private static PartsDrawing ReadParts(List<ContentFile> files) => new(files.SelectMany(static f => f.ReadXml().Children));

    private static byte[] ToPng(DrawnPicture picture)
    {
        // Bleed works on the pixel array in place, so it has to come before the encoding.
        Pixels.Bleed(picture.Pixels, picture.Width, picture.Height);
        return Pixels.ToPng(picture.Pixels, picture.Width, picture.Height);
    }

    /// <summary>
    /// The shot's density is passed on in fresh settings, so pictures of one job can differ in
    /// resolution.
    /// </summary>
    private static DrawnPicture Draw(PartsDrawing drawer, string name, SourceElement source, int level, Shot shot)
        => SvgDrawing.Draw(name, source.Place, drawer.ToSvg(source, level, shot), new AtlasSettings { Density = shot.Density });
}
