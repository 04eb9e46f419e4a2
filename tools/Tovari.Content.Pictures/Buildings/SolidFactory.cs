/*
 * Turns a building part into a solid: the part's name picks the class, and its attributes or
 * defaults give the size. Most cases go through CreateSolid, which reads "size" before asking
 * GetBaseCenter for the position, because the place of a part on a wall depends on its depth.
 * Beams and fences use neither helper and take two end points relative to the origin.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Creates the solid for an element, with default sizes for missing attributes.</summary>
internal static class SolidFactory
{
    /// <summary>
    /// Feeds only the spelling suggestion; the switch in Create decides what is built, so a new
    /// case needs its name here too.
    /// </summary>
    private static readonly string[] PartNames =
    [
        "Group", "Patch", "Box", "Roof", "Tower", "Cone", "Dome", "Ball", "Heap", "Post", "Beam", "Stairs", "Awning", "Fence", "Banner", "Pennant",
        "Leaves", "Crop", "Scaffold", "Lamp", "Crystal", "Picture",
    ];

    /// <param name="wall">The side of <paramref name="below"/> to which the part is attached, such as "left"; null if the part isn't attached to a
    /// wall.</param>
    public static Solid Create(BuildingPart part, Vector3 origin, Solid? below, string? wall)
    {
        // A part without a size covers the top of the solid below, or one cell by one cell if
        // there is none. On a 3 x 2 box with a taper of 0.25, the default is 2.5 x 1.5.
        var (defaultSize, height) = (below?.TopSize ?? Vector2.One, part.Read("height", 1f));
        switch (part.Name)
        {
            case "Patch":
                return new Patch(part, GetBaseCenter(Vector3.Zero), new Vector3(part.Read("size", defaultSize), 0));
            case "Box":
                return CreateSolid((at, size) => new Box(part, at, size), new Vector3(defaultSize, height));
            case "Roof":
                // The default height follows the shorter side: a 3 x 2 base gives 1.4.
                return new Roof(part, GetBaseCenter(Vector3.Zero), new Vector3(part.Read("size", defaultSize), part.Read("height", Math.Min(defaultSize.X, defaultSize.Y) * 0.7f)));
            case "Tower" or "Cone" or "Dome" or "Ball" or "Heap":
                // A ball is as wide as it is high by default, so that it stays round.
                var width = part.Read("width", part.Name == "Ball" ? height : defaultSize.X);
                var round = new Vector3(width, width, height);
                return new Round(part, GetBaseCenter(round), round);
            case "Post":
                var foot = GetBaseCenter(new Vector3(0.1f, 0.1f, height));
                return new Beam(part, foot, foot + new Vector3(0, 0, height), part.Read("thick", 0.1f));
            case "Beam":
                return new Beam(part, origin + part.Read("a", Vector3.Zero), origin + part.Read("b", Vector3.Zero), part.Read("thick", 0.1f));
            case "Fence":
                return new Fence(part, origin + part.Read("a", Vector3.Zero), origin + part.Read("b", Vector3.Zero), part.Read("height", 0.4f));
            case "Stairs":
                return CreateSolid((at, size) => new Stairs(part, at, size), new Vector3(0.8f, 0.7f, 0.5f));
            case "Awning":
                return CreateSolid((at, size) => new Awning(part, at, size), new Vector3(1.2f, 0.6f, 0.3f));
            case "Banner" or "Pennant":
                return CreateSolid((at, size) => new Flag(part, at, size), new Vector3(0.1f, 0.1f, part.Read("height", 1.8f)));
            case "Leaves":
                return CreateSolid((at, size) => new Leaves(part, at, size), new Vector3(0.8f, 0.8f, 0.7f));
            case "Crop":
                return CreateSolid((at, size) => new Crop(part, at, size), new Vector3(defaultSize, 0.6f));
            case "Scaffold":
                return CreateSolid((at, size) => new Scaffold(part, at, size), new Vector3(defaultSize, 2));
            case "Lamp" or "Crystal":
                return CreateSolid((at, size) => new Lamp(part, at, size), part.Name == "Lamp" ? new Vector3(0.26f, 0.26f, 0.34f) : new Vector3(0.4f, 0.4f, 0.9f));
            case "Picture":
                return CreateSolid((at, size) => new Picture(part, at, size), new Vector3(0.5f, 0.5f, 0.5f));
            default:
                throw part.CreateException("", $"There is no part {part.Name}{Spelling.FormatSuggestion(part.Name, [.. PartNames, .. Fitting.Names])}");
        }

        Solid CreateSolid(Func<Vector3, Vector3, Solid> make, Vector3 fallback)
        {
            var size = part.Read("size", fallback);
            // Parts with a side specify the width along it and the depth away from it. On the left side, these are y and x.
            if ((wall ?? part.GetAttribute("side")) == WallPlane.Left)
                (size.X, size.Y) = (size.Y, size.X);
            // The centre is computed after the swap, since GetBaseCenter needs the final extent
            // along x and y.
            return make(GetBaseCenter(size), size);
        }

        Vector3 GetBaseCenter(Vector3 size)
        {
            var at = part.Read("at", Vector3.Zero);
            // On a wall, "at" means along, up and away from the wall, and the origin is ignored;
            // below must not be null then. Half of both depths puts the part's back against the
            // wall: with depths 2 and 0.5 on the left side, x moves by -1.25.
            return wall == null ? origin + at : below!.BaseCenter + (wall == WallPlane.Left
                ? new Vector3(-(below.Size.X + size.X) / 2 - at.Z, -at.X, at.Y)
                : new Vector3(at.X, -(below.Size.Y + size.Y) / 2 - at.Z, at.Y));
        }
    }
}
