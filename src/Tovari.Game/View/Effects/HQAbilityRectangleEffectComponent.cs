using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A strip on the ground that points from its place to a target.</summary>
public partial class HQAbilityRectangleEffectComponent : Component
{
    public Vector3 ForceTargetPosition { get; set; }

    public void Initialize(int rangeA, int rangeB) => throw new NotImplementedException();

    /// <summary>The strength, from 0 to 1.</summary>
    public void SetValue(float value) => throw new NotImplementedException();
}
