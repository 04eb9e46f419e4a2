using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Where an effect is seen on a building or unit, for each of its levels or directions.</summary>
[TemplateRecord]
public class Position
{
    public PositionInfo[] positions = [];
}

/// <summary>In units of the world. Effects that hang on a building's picture count from 1: that is no shift.</summary>
[TemplateRecord]
public class PositionInfo
{
    public float X;
    public float Z;

    public Vector3 ToVector3() => new(X, 0, Z);
}

/// <summary>Several copies of one effect on a building, for each of its models.</summary>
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
    /// <summary>0 leaves the effect as it is.</summary>
    public float Scale;

    public bool Hide;
}
