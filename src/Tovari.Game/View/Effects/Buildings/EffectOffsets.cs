using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The positions of an effect on a building or unit, for each level or direction.</summary>
[TemplateRecord]
public class Position
{
    public PositionInfo[] positions = [];
}

/// <summary>An offset in world units. Some effects subtract 1 from both coordinates, so that 1 means no offset for them.</summary>
[TemplateRecord]
public class PositionInfo
{
    public float X;
    public float Z;

    public Vector3 ToVector3() => new(X, 0, Z);
}

/// <summary>The positions of several copies of an effect on a building, for each look of the building.</summary>
[TemplateRecord]
public class MultiPositionScale
{
    public MultiPositionScaleInfo[] positions = [];
}

[TemplateRecord]
public class MultiPositionScaleInfo
{
    public PositionScaleInfo[] infos = [];
}

[TemplateRecord]
public class PositionScaleInfo : PositionInfo
{
    /// <summary>Scale of the effect; 0 to keep the size of its template.</summary>
    public float Scale;

    public bool Hide;
}
