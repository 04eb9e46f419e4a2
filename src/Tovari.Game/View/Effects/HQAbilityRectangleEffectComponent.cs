using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A strip on the ground from what it belongs to, two objects above it, to a target. It points to the headquarters' reach or
/// a platoon's way.
/// </summary>
public class HQAbilityRectangleEffectComponent : Component
{
    public SpriteRenderer? strip;

    private float width;

    public Vector3 ForceTargetPosition { get; set; }

    /// <param name="rangeA">The width in cells.</param>
    /// <param name="rangeB">No use: a strip reaches all the way to its target.</param>
    public void Initialize(int rangeA, int rangeB) => width = rangeA * FieldComponent.TILE_W;

    /// <summary>The strength, from 0 to 1.</summary>
    public void SetValue(float value) => strip!.Color = strip.Color with { A = value };

    protected override void OnLateUpdate()
    {
        if (Transform.Parent?.Parent is not { } owner)
            return;
        Transform.Position = (owner.Position + ForceTargetPosition) / 2;
        Transform.LookAt(ForceTargetPosition);
        strip!.Size = new Vector2(width, Vector3.Distance(owner.Position, ForceTargetPosition));
    }
}
