/*
 * Holds flag placements as plain data in two parallel trees, one for the castle itself and one for
 * its UI pictures, which differ only in whether a flag's position has a depth.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The positions of the two flags on the castle.</summary>
[TemplateRecord]
public sealed class FlagsPosition
{
    public List<FlagsPositionInfo> Infos { get; set; } = [];
}

[TemplateRecord]
public sealed class FlagsPositionInfo
{
    public FlagPositionInfo LeftFlag { get; set; } = new();

    public FlagPositionInfo RightFlag { get; set; } = new();

    /// <summary>
    /// Stored once per pair of flags; starts at one because a default vector is zero, which would
    /// shrink them to nothing.
    /// </summary>
    public Vector3 LocalScale { get; set; } = Vector3.One;
}

[TemplateRecord]
public sealed class FlagPositionInfo
{
    /// <summary>
    /// Has no Z, unlike the position in FlagImagePositionInfo, so the two types aren't
    /// interchangeable.
    /// </summary>
    public Vector2 LocalPosition { get; set; }

    public Vector3 LocalEulerAngles { get; set; }
}

/// <summary>The positions of the two flags on pictures of the castle in the UI.</summary>
[TemplateRecord]
public sealed class FlagsImagePosition
{
    public List<FlagsImagePositionInfo> Infos { get; set; } = [];
}

[TemplateRecord]
public sealed class FlagsImagePositionInfo
{
    public FlagImagePositionInfo LeftFlag { get; set; } = new();

    public FlagImagePositionInfo RightFlag { get; set; } = new();

    public Vector3 LocalScale { get; set; } = Vector3.One;
}

[TemplateRecord]
public sealed class FlagImagePositionInfo
{
    public Vector3 LocalPosition { get; set; }

    public Vector3 LocalEulerAngles { get; set; }
}
