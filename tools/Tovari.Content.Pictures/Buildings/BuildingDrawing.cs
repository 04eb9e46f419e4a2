using System.Globalization;
using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Draws one level of a building as SVG. The pivot is the centre of the footprint.</summary>
internal sealed class BuildingDrawing
{
    private const float ContourWidth = 2;
    private const float Margin = 5;

    private readonly List<Solid> solids = [];
    private readonly List<Solid> solidsOnGround = [];

    private BuildingDrawing(BuildingPart building) => AddSolids(building, Vector3.Zero, null);

    /// <param name="source">The building, with its shared parts already inserted.</param>
    public static string ToSvg(SourceElement source, int level, Dictionary<string, Paint> paints, bool isWinter = false)
        => new BuildingDrawing(new BuildingPart(source, level, paints, isWinter)).Draw();

    /// <param name="origin">The origin for the positions of parts that aren't on a wall, such as the centre of the owner's top.</param>
    /// <param name="below">The solid that the parts stand on or are fixed to; null for parts on the ground.</param>
    private void AddSolids(BuildingPart owner, Vector3 origin, Solid? below)
    {
        foreach (var part in owner.Children)
        {
            if (part.Name == "Group")
                AddSolids(part, origin + part.Read("at", Vector3.Zero), below);
            else if (Fitting.Names.Contains(part.Name))
                (below ?? throw part.CreateException("", $"A {part.Name} must be inside a part with walls, such as a Box")).Fittings.Add(part);
            else
                Add(part, origin, below);
        }
    }

    private void Add(BuildingPart part, Vector3 origin, Solid? below)
    {
        var wall = below != null && part.GetAttribute("side") is { } side && part.Name is not ("Roof" or "Group") ? side : null;
        var ground = wall == null ? below : below!.Ground;
        var solid = SolidFactory.Create(part, origin, below, wall);
        solid.Ground = ground;
        solids.Add(solid);
        (ground?.SolidsOnTop ?? solidsOnGround).Add(solid);
        if (wall == null && below != null)
            below.EavesShadeHeight = Math.Max(below.EavesShadeHeight, solid.EavesWidth);
        if (solid is not Picture)
            AddSolids(part, solid.BaseCenter + new Vector3(0, 0, solid.Size.Z), solid);
    }

    private string Draw()
    {
        var drawn = solids.Select(static (solid, i) => (Solid: solid, Pen: new SolidSvgWriter($"s{i}_"))).ToList();
        foreach (var (solid, pen) in drawn)
            solid.Draw(pen);
        var shadows = solidsOnGround.ConvertAll(Shadow.Create);
        var points = shadows.SelectMany(static s => s).Concat(drawn.SelectMany(static d => new[] { d.Pen.Min, d.Pen.Max })).ToList();
        var min = Round(points.Aggregate(Vector2.Min) - new Vector2(Margin), MathF.Floor);
        var size = Round(points.Aggregate(Vector2.Max) + new Vector2(Margin), MathF.Ceiling) - min;

        // The pivot is given as shares of the width and height, from the lower left corner.
        var svg = new StringBuilder()
            .Append(CultureInfo.InvariantCulture, $"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{size.X}\" height=\"{size.Y}\" viewBox=\"{min.X} {min.Y} {size.X} {size.Y}\" ")
            .Append(CultureInfo.InvariantCulture, $"data-pivot=\"{-min.X / size.X:0.####},{1 + min.Y / size.Y:0.####}\"><defs>")
            .AppendJoin("", drawn.Select(static d => d.Pen.Definitions))
            .Append("</defs><g stroke-linejoin=\"round\" stroke-linecap=\"round\">");
        foreach (var (_, pen) in drawn.Where(static d => d.Solid is Patch))
            svg.Append(pen.Shapes);
        svg.Append($"<g opacity=\".27\" fill=\"{Paint.ShadowColor}\" stroke=\"{Paint.ShadowColor}\" stroke-opacity=\".45\" stroke-width=\"5\">");
        foreach (var shadow in shadows)
            svg.Append($"<polygon points=\"{SolidSvgWriter.ToPoints(shadow)}\"/>");
        svg.Append("</g>");
        var raisedSolids = drawn.FindAll(static d => d.Solid is not Patch);
        // The thick outlines first: the solids then cover them, except around the whole building.
        foreach (var (_, pen) in raisedSolids)
            pen.AppendOutline(svg, Paint.ContourColor, ContourWidth);
        foreach (var (solid, pen) in SolidSorter.Sort(raisedSolids))
        {
            pen.AppendOutline(svg, solid.Paint.Line.Hex, SolidSvgWriter.InnerLineWidth);
            svg.Append(pen.Shapes);
        }
        return svg.Append("</g></svg>").ToString();
    }

    private static Vector2 Round(Vector2 at, Func<float, float> round) => new(round(at.X), round(at.Y));
}
