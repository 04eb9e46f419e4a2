using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// A "Name.figure" becomes the sheets of its branch: one for each faction and rarity, with all directions and frames of
/// walking and fighting.
/// </summary>
public sealed class FigureStep : IContentStep
{
    private const string SheetEnding = "_SpriteData" + AtlasStep.FolderEnding;
    private const int Directions = 8;

    /// <summary>
    /// Walking, then fighting: the attribute that moves the parts, and how far in each frame. Walkers rise while their legs
    /// meet, and fighters lean into the blow.
    /// </summary>
    private static readonly (string Move, float[] Swings, Func<float, Vector3> Sway)[] Animations =
    [
        ("walk", [0, 0.7f, 1, -0.7f, -1], static swing => new Vector3(0, 0.07f * (1 - MathF.Abs(swing)), 0)),
        ("hit", [-0.45f, 1, 0.7f, 0.15f], static swing => new Vector3(0.1f * swing, 0, 0)),
    ];

    private static readonly Dictionary<CardInfluence, string> Paints = new()
    {
        [CardInfluence.Calvane] = "4f79c9", [CardInfluence.Vessa] = "d9503f", [CardInfluence.Meridorn] = "3f9b6b", [CardInfluence.Quorr] = "8d5fb8",
    };

    private static readonly AtlasSettings Settings = new() { Density = 1.4f, PixelsPerUnit = 20, Padding = 4 };

    /// <summary>Draws what the cards ask for, and the fighter that stands in for others.</summary>
    public IEnumerable<ContentJob> Plan(ContentTree tree)
    {
        var looks = MasterLooks.Cards(tree).Select(ReadLook).Append(new Look("Fighter", CardInfluence.Vessa, 1)).ToHashSet();
        return from file in tree.Take(".figure")
               from look in looks
               where look.Branch == file.ShortName
               let sheet = $"{file.Stem}{UIUtils.GetSymbol(look.Faction)}_{look.Rarity:00}"
               select new ContentJob([sheet + SheetEnding, sheet + "_mask.png"], [file],
                   output => Build(file, sheet, Paints[look.Faction], look.Rarity, output));
    }

    private static Look ReadLook(MasterLooks card)
        => Enum.TryParse<CardBranch>(card["Branch"], out var branch) && Enum.TryParse<CardInfluence>(card["Influence"], out var faction)
            && Enum.TryParse<CardRarity>(card["Rarity"], out var rarity)
            ? new Look(UIUtils.GetSymbol(branch), faction, UIUtils.CardRarityWrapper(rarity))
            : default;

    private static void Build(ContentFile file, string sheet, string factionPaint, int rarity, ContentOutput output)
    {
        FigurePaint.TryParse(factionPaint, out var paint);
        var figure = new Figure(file.ReadXml(), paint, rarity);
        var name = sheet[(sheet.LastIndexOf('/') + 1)..];
        var pictures = new List<DrawnPicture>();
        for (var type = 0; type < Animations.Length; type++)
        {
            var (move, swings, sway) = Animations[type];
            for (var direction = 0; direction < Directions; direction++)
            {
                // Units count their directions from z on, to the right.
                var turn = (Directions / 4 - direction) * MathF.Tau / Directions;
                for (var frame = 0; frame < swings.Length; frame++)
                    pictures.Add(figure.Draw($"{name}_{type}_{direction}_{frame}", turn, move, swings[frame], sway(swings[frame]), Settings));
            }
        }
        AtlasPages.Write(sheet + SheetEnding, pictures, Settings, output);
        output.Add(sheet + "_mask.png", MaskStep.Build());
    }

    private readonly record struct Look(string Branch, CardInfluence Faction, byte Rarity);
}
