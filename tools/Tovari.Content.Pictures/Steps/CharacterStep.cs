using System.Collections.Concurrent;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// Draws the pictures of cards, generals and the speakers in stories. "Tovari.character" is the picture of the card and the general whose master
/// sheets are called "Tovari.csv". "Places/meadow.svg" is the background of the cards that refer to it.
/// </summary>
public sealed class CharacterStep : IContentStep
{
    private const string SourceFolder = "Characters/";
    private const string CardFolder = "UI/Textures/UnitImages/";
    private const string GeneralsFolder = UIUtils.BASE_PATH_GENERAL_IMAGES + "/";
    private const string BackgroundFolder = "UI/Textures/BackgroundImages/";
    private const string SpeakerFolder = "UI/Textures/Speakers/";
    private const string FaceAtlasName = "Unit_faces";
    private const string FaceAtlasPath = "UI/UIResource/Images/Atlases/" + FaceAtlasName + AtlasStep.FolderExtension;
    private const string AtlasSelectorPath = "UI/UIResource/Settings/AtlasSelector.asset";

    /// <summary>Generals don't evolve. Their pictures show them like a card at this stage of evolution.</summary>
    private const int GeneralStage = 3;

    private static readonly PictureFormat MainFormat = new(600, 840);
    private static readonly PictureFormat BackgroundFormat = new(400, 560);
    private static readonly PictureFormat BackgroundThumbnailFormat = new(300, 420);
    private static readonly PictureFormat FaceFormat = new(160, 160) { ShowsOnlyHead = true };

    /// <summary>Lists draw no background behind the faces of the highest rarity, so these faces contain their own.</summary>
    private static readonly PictureFormat FaceWithBackdropFormat = FaceFormat with { Backdrop = "backdrop" };

    /// <summary>Generals have a round portrait, for example for battles, and a square one for the windows about them.</summary>
    private static readonly PictureFormat RoundPortraitFormat = new(200, 200) { ShowsOnlyHead = true, IsRound = true };
    private static readonly PictureFormat SquarePortraitFormat = new(200, 200) { ShowsOnlyHead = true, Backdrop = "backdrop" };

    /// <summary>
    /// The prefixes in the file names of backgrounds: "C_" and "UC_" for the two lowest rarities of cards, "N_" for all others. The level determines
    /// which elements of the drawing are visible.
    /// </summary>
    private static readonly (string Symbol, int Level)[] BackgroundPrefixes = [("C_", 1), ("UC_", 2), ("N_", 3)];

    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var files = pool.TakeFiles(f => f.Path.StartsWith(SourceFolder, StringComparison.Ordinal) && f.Extension is (CharacterDrawing.FileExtension or ".svg"));
        var parts = files.FindAll(f => f.Folder == SourceFolder + "Parts");
        var characters = files.Where(f => f.Extension == CharacterDrawing.FileExtension).ToDictionary(f => f.NameWithoutExtension);
        var places = files.FindAll(f => f.Folder == SourceFolder + "Places");

        var shared = new Lazy<DrawingReader>(() => new DrawingReader(parts));
        var faces = new CardFaces(shared);
        var cards = MasterAppearance.FindCards(pool).Where(card => characters.ContainsKey(card.Name)).ToList();
        foreach (var card in cards)
        {
            foreach (var stage in card.Stages)
            {
                var path = $"{CardFolder}{card["Symbol"]}/{card["Symbol"]}_{stage:00}";
                var drawing = characters[card.Name];
                yield return PlanCard(drawing, stage, path, parts, shared);
                // A separate job, because only the face depends on the card's sheet, which changes often. The sheet comes first, because errors about
                // duplicate names report the first source.
                yield return new ContentJob([path + "_face.png"], [card.File, drawing, .. parts],
                    output => output.Add(path + "_face.png", ToPng(faces.Draw(card, drawing, stage))));
            }
        }
        if (cards.Count > 0)
        {
            yield return new ContentJob([FaceAtlasPath, AtlasSelectorPath], [.. cards.SelectMany(card => new[] { card.File, characters[card.Name] }), .. parts],
                output => WriteFaceAtlas(cards, characters, faces, output));
        }

        var generals = MasterAppearance.FindGenerals(pool).Where(general => characters.ContainsKey(general.Name)).ToList();
        foreach (var general in generals)
        {
            var (main, thumbnail) = ($"{GeneralsFolder}Main/{general["PictureSymbol"]}", $"{GeneralsFolder}Thumbnail/{general["ThumbnailSymbol"]}");
            yield return PlanJob(characters[general.Name], GeneralStage, (main + "_main.png", MainFormat), (main + "_mask.png", null),
                (thumbnail + "_thumb.png", RoundPortraitFormat), (thumbnail + "_mask.png", null), ($"{GeneralsFolder}Square/{general["SquareSymbol"]}_square.png", SquarePortraitFormat));
        }
        foreach (var (name, file) in characters)
        {
            var isGeneral = generals.Exists(general => general.Name == name);
            var isKnown = isGeneral || cards.Exists(card => card.Name == name);
            if (file.ReadText().Contains(" speaks="))
                yield return PlanMoods(file, isGeneral ? GeneralStage : 1, isKnown, parts, shared);
            else if (!isKnown)
            {
                yield return new ContentJob([file.Path], [file],
                    _ => throw new ContentException(new SourcePlace(file.Path, 1, 1), "CHR04", $"No card or general uses this picture, because there is no sheet {name}.csv. Correct the name of the file, or add speaks=\"yes\" if the character only appears in scenes."));
            }
        }
        foreach (var place in places)
        {
            foreach (var (symbol, level) in BackgroundPrefixes)
            {
                var path = BackgroundFolder + symbol + place.NameWithoutExtension;
                yield return PlanJob(place, level, (path + "_main.png", BackgroundFormat), (path + "_thumb.png", BackgroundThumbnailFormat));
            }
        }

        ContentJob PlanJob(ContentFile drawing, int level, params (string Name, PictureFormat? Format)[] pictures)
            => new([.. pictures.Select(p => p.Name)], [drawing, .. parts], output =>
            {
                var character = new CharacterDrawing(drawing, shared.Value);
                foreach (var (name, format) in pictures)
                    output.Add(name, format == null ? MaskStep.Build() : ToPng(character.Draw(name, level, format)));
            });
    }

    private static ContentJob PlanCard(ContentFile file, int stage, string path, List<ContentFile> parts, Lazy<DrawingReader> shared)
    {
        string[] names = [.. new[] { "main", "thumb", "mask" }.Concat(Mood.CardMoods).Select(kind => $"{path}_{kind}.png")];
        return new ContentJob(names, [file, .. parts], output =>
        {
            var character = new CharacterDrawing(file, shared.Value);
            var picture = character.Draw("", stage, MainFormat);
            // These pictures are empty for drawings without a face.
            var moods = character.DrawMoods(stage, MainFormat, Mood.CardMoods).Select(ToPng);
            byte[][] pictures = [ToPng(picture), ToPng(picture.Halve()), MaskStep.Build(), .. moods];
            foreach (var (name, bytes) in names.Zip(pictures))
                output.Add(name, bytes);
        });
    }

    /// <summary>
    /// Plans the pictures of all moods except the calm one. They are drawn over the large picture and contain only the differences. Characters that
    /// are neither card nor general get their large picture here, too.
    /// </summary>
    private static ContentJob PlanMoods(ContentFile file, int stage, bool hasPicture, List<ContentFile> parts, Lazy<DrawingReader> shared)
    {
        var neutral = $"{SpeakerFolder}{file.NameWithoutExtension}.png";
        return new ContentJob([.. Mood.AllExceptCalm.Select(GetName), .. hasPicture ? [] : new[] { neutral }], [file, .. parts], output =>
        {
            var character = new CharacterDrawing(file, shared.Value);
            foreach (var difference in character.DrawMoods(stage, MainFormat, Mood.AllExceptCalm))
            {
                if (!difference.Pixels.ContainsAnyExcept((byte)0))
                    throw new ContentException(new SourcePlace(file.Path, 1, 1), "CHR05", $"The mood \"{difference.Name}\" looks the same as \"{Mood.Calm}\"");
                output.Add(GetName(difference.Name), ToPng(difference));
            }
            if (!hasPicture)
                output.Add(neutral, ToPng(character.Draw(file.NameWithoutExtension, stage, MainFormat)));
        });

        string GetName(string mood) => $"{SpeakerFolder}{file.NameWithoutExtension}_{mood}.png";
    }

    /// <summary>Writes the atlas of all faces, and the list by which the game finds the atlas of a face.</summary>
    private static void WriteFaceAtlas(List<MasterAppearance> cards, Dictionary<string, ContentFile> characters, CardFaces faces, ContentOutput output)
    {
        var pictures = (from card in cards
                        from stage in card.Stages
                        select faces.Draw(card, characters[card.Name], stage) with { Name = $"{card["Symbol"]}_{stage:00}_face" }).ToList();
        AtlasPages.Write(FaceAtlasPath, pictures, new AtlasSettings(), output);
        var infos = string.Concat(pictures.Select(static face => $"<item spriteName=\"{face.Name}\" atlasName=\"{FaceAtlasName}\"/>"));
        output.Add(AtlasSelectorPath, SourceSerializer.ToBytes(SourceReader.Read(AtlasSelectorPath, $"<AtlasSelector><infos>{infos}</infos></AtlasSelector>")));
    }

    private static byte[] ToPng(DrawnPicture picture)
    {
        var pixels = picture.Pixels.ToArray();
        Pixels.SpreadColors(pixels, picture.Width, picture.Height);
        return PalettePng.Write(pixels, picture.Width, picture.Height);
    }

    /// <summary>Caches the faces of cards, because each is stored twice: in a separate file and in the atlas of all faces.</summary>
    private sealed class CardFaces(Lazy<DrawingReader> parts)
    {
        private readonly ConcurrentDictionary<(ContentFile File, int Stage), Lazy<DrawnPicture>> faces = [];

        public DrawnPicture Draw(MasterAppearance card, ContentFile file, int stage)
        {
            var format = card[nameof(CardType.Rarity)] == nameof(CardRarity.SSR) ? FaceWithBackdropFormat : FaceFormat;
            return faces.GetOrAdd((file, stage), _ => new Lazy<DrawnPicture>(() => new CharacterDrawing(file, parts.Value).Draw("", stage, format))).Value;
        }
    }
}
