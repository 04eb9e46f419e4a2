using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// A "Name.figure" holds the solids of a unit and how they swing. It becomes the sheets of its branch: one for each faction
/// and rarity, with all directions and frames of walking and fighting.
/// </summary>
public sealed class FigureStep : IContentStep
{
    private const string SheetEnding = "_SpriteData" + AtlasStep.FolderEnding;
    private const int Directions = 8;

    /// <summary>Frames of walking, then of fighting.</summary>
    private static readonly float[][] Swings = [[0, 1, 0, -1], [-0.45f, 1, 0.7f, 0.15f]];

    private static readonly string[] Moves = ["walk", "hit"];
    private static readonly (string Symbol, string Paint)[] Factions = [("C", "4f79c9"), ("V", "d9503f"), ("M", "3f9b6b"), ("Q", "8d5fb8")];
    private static readonly int[] Rarities = [1, 2, 3, 4];
    private static readonly AtlasSettings Settings = new() { Density = 1, PixelsPerUnit = 20, Padding = 4 };

    public IEnumerable<ContentJob> Plan(ContentTree tree)
        => from file in tree.Take(".figure")
           from faction in Factions
           from rarity in Rarities
           let sheet = $"{file.Stem}{faction.Symbol}_{rarity:00}"
           select new ContentJob([sheet + SheetEnding, sheet + "_mask.png"], [file], output => Build(file, sheet, faction.Paint, rarity, output));

    private static void Build(ContentFile file, string sheet, string paint, int rarity, ContentOutput output)
    {
        var figure = file.ReadXml();
        var shapes = figure.Children.FindAll(shape => rarity >= SketchFile.Read(shape, "from", 0) && rarity <= SketchFile.Read(shape, "to", int.MaxValue));
        SketchColor.TryParse(paint, out var faction);
        var name = sheet[(sheet.LastIndexOf('/') + 1)..];
        var pictures = new List<DrawnPicture>();
        for (var type = 0; type < Swings.Length; type++)
        {
            for (var direction = 0; direction < Directions; direction++)
            {
                for (var frame = 0; frame < Swings[type].Length; frame++)
                {
                    var (move, swing) = (Moves[type], Swings[type][frame]);
                    var pen = new SketchPen();
                    new SketchBrush(pen)
                    {
                        // Units count their directions from z on, to the right.
                        Turn = (Directions / 4 - direction) * MathF.Tau / Directions,
                        Pose = shape => SketchFile.Read(shape, move, Vector3.Zero) * swing,
                        Faction = faction,
                    }.Draw(shapes);
                    pictures.Add(SvgDrawing.Draw($"{name}_{type}_{direction}_{frame}", figure.Place, Encoding.UTF8.GetBytes(pen.ToSvg()), Settings));
                }
            }
        }
        AtlasPages.Write(sheet + SheetEnding, pictures, Settings, output);
        output.Add(sheet + "_mask.png", MaskStep.Build());
    }
}
