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

    /// <summary>Walking, then fighting: the attribute that moves the parts, and how far in each frame.</summary>
    private static readonly (string Move, float[] Swings)[] Animations = [("walk", [0, 1, 0, -1]), ("hit", [-0.45f, 1, 0.7f, 0.15f])];

    private static readonly (string Symbol, string Paint)[] Factions = [("C", "4f79c9"), ("V", "d9503f"), ("M", "3f9b6b"), ("Q", "8d5fb8")];
    private static readonly int[] Rarities = [1, 2, 3, 4];
    private static readonly AtlasSettings Settings = new() { Density = 1, PixelsPerUnit = 20, Padding = 4 };

    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => from file in tree.Take(".figure")
           from faction in Factions
           from rarity in Rarities
           let sheet = $"{file.Stem}{faction.Symbol}_{rarity:00}"
           select new ContentJob([sheet + SheetEnding, sheet + "_mask.png"], [file], output => Build(file, sheet, faction.Paint, rarity, output));

    private static void Build(ContentFile file, string sheet, string factionPaint, int rarity, ContentOutput output)
    {
        FigurePaint.TryParse(factionPaint, out var paint);
        var figure = new Figure(file.ReadXml(), paint, rarity);
        var name = sheet[(sheet.LastIndexOf('/') + 1)..];
        var pictures = new List<DrawnPicture>();
        for (var type = 0; type < Animations.Length; type++)
        {
            var (move, swings) = Animations[type];
            for (var direction = 0; direction < Directions; direction++)
            {
                // Units count their directions from z on, to the right.
                var turn = (Directions / 4 - direction) * MathF.Tau / Directions;
                for (var frame = 0; frame < swings.Length; frame++)
                    pictures.Add(figure.Draw($"{name}_{type}_{direction}_{frame}", turn, move, swings[frame], Settings));
            }
        }
        AtlasPages.Write(sheet + SheetEnding, pictures, Settings, output);
        output.Add(sheet + "_mask.png", MaskStep.Build());
    }
}
