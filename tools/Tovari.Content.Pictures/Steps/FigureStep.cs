namespace Tovari.Content;

/// <summary>
/// Builds a sprite sheet for each combination of branch, faction and rarity that units have, with all directions and frames of walking and fighting.
/// The weapons of buildings get separate atlases, so that the game doesn't have to load all of them.
/// </summary>
public sealed class FigureStep : IContentStep
{
    private const string SheetSuffix = "_SpriteData" + AtlasStep.FolderExtension;

    private static readonly Dictionary<CardInfluence, string> FactionColors = new()
    {
        [CardInfluence.Calvane] = "3f74c8", [CardInfluence.Vessa] = "d2483a", [CardInfluence.Meridorn] = "2f9a63", [CardInfluence.Quorr] = "8a55b8",
    };

    private static readonly AtlasSettings Settings = new() { Density = 1.2f, PixelsPerUnit = 20, Padding = 4, FewColors = true };

    /// <summary>
    /// Plans the pictures of buildings' weapons, of the units that the cards need, and of the fighter that replaces missing pictures.
    /// </summary>
    public IEnumerable<ContentJob> CreateJobs(SourcePool pool)
    {
        var appearances = MasterAppearance.FindCards(pool).Select(ReadAppearance).Append(new UnitAppearance("Fighter", CardInfluence.Vessa, 1)).ToHashSet();
        var shared = pool.RemainingFiles.Where(FigureSources.IsShared).ToList();
        var (weapons, common) = (shared.FindAll(FigureSources.IsWeapon), shared.FindAll(static f => f.Extension != FigureSources.FileExtension));
        var sources = new Lazy<FigureSources>(() => new FigureSources(common));
        var units = from file in pool.TakeFiles(FigureSources.IsUnit)
                    from look in appearances
                    where look.Branch == file.NameWithoutExtension
                    let sheet = $"{file.PathWithoutExtension}{UIUtils.GetSymbol(look.Faction)}_{look.Rarity:00}"
                    select new ContentJob([sheet + SheetSuffix, sheet + "_mask.png"], [file, .. common],
                        output => Build(sources.Value.Read(file, FactionColors[look.Faction], look.Rarity), sheet, output));
        return units.Concat(weapons.Select(file => new ContentJob([file.PathWithoutExtension + AtlasStep.FolderExtension], [file, .. common],
            output => AtlasPages.Write(file.PathWithoutExtension + AtlasStep.FolderExtension, sources.Value.Draw(file, Settings), Settings, output))));
    }

    /// <summary>
    /// If a field is invalid, returns the default value, which matches no unit. The mistake is reported when the masters are built.
    /// </summary>
    private static UnitAppearance ReadAppearance(MasterAppearance card)
        => Enum.TryParse<CardBranch>(card["Branch"], out var branch) && Enum.TryParse<CardInfluence>(card["Influence"], out var faction)
            && Enum.TryParse<CardRarity>(card["Rarity"], out var rarity)
            ? new UnitAppearance(UIUtils.GetSymbol(branch), faction, UIUtils.CardRarityWrapper(rarity))
            : default;

    private static void Build(Figure figure, string sheet, ContentOutput output)
    {
        AtlasPages.Write(sheet + SheetSuffix, FigureFrames.DrawUnit(figure, sheet[(sheet.LastIndexOf('/') + 1)..], Settings), Settings, output);
        output.Add(sheet + "_mask.png", MaskStep.Build());
    }

    private readonly record struct UnitAppearance(string Branch, CardInfluence Faction, byte Rarity);
}
