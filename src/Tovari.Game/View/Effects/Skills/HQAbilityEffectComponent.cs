using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The area that a camp's ability works in. Its template is drawn for a certain range.</summary>
public abstract class HQAbilityEffectComponent : UpdatableMonoBehaviour
{
    private const int areaParticleMaxParticlesDefaultScale = 6;
    private const float areaParticleEmissionRateDefaultScale = 18;

    [TemplateField] protected SceneObject? area;
    [TemplateField] protected ParticleEmitter? areaParticle;

    /// <summary>From the object that the area hangs on to its middle.</summary>
    [TemplateField] protected Vector3 centerOffset;

    /// <summary>The castle as it is seen.</summary>
    protected static Transform? CastleTransform =>
        (GameEnvironment.GetFieldComponent()?.Field.Castle?.Component as FieldElementComponent)?.TransCache;

    /// <param name="rangeA">Cells: the radius of a circle or fan, half of a strip's width.</param>
    /// <param name="rangeB">No shape has a use for it.</param>
    public abstract void Initialize(int rangeA, int rangeB);

    /// <summary>The larger the area, the more particles are in it.</summary>
    /// <param name="size">In areas of the template.</param>
    protected void SetParticles(float size)
    {
        if (!areaParticle.Exists())
            return;
        areaParticle!.Maximum = (int)(size * areaParticleMaxParticlesDefaultScale);
        areaParticle.Rate = size * areaParticleEmissionRateDefaultScale;
    }

    /// <summary>What the tutorial's templates add to an area, to point at it; null without one, and when the tutorial is over.</summary>
    protected SceneObject? FindHighlight(string name) =>
        Player.Instance is { TutorialData.IsNotOver: true } ? SceneObject.FindInChildren(name, includeInactive: true) : null;

    /// <summary>Circles and fans grow to all sides.</summary>
    protected void SetRangeScale(float scale, params ReadOnlySpan<SceneObject?> outlines)
    {
        Transform.LocalPosition += centerOffset;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[area, areaParticle?.SceneObject, .. outlines])
        {
            if (part.Exists())
                part!.Transform.LocalScale = new Vector3(scale, scale, part.Transform.LocalScale.Z);
        }
        SetParticles(scale * scale);
    }
}

public class HQAbilityCircleEffectComponent : HQAbilityEffectComponent
{
    private const float rangeCoefficient = 0.16f;

    [TemplateField] private SceneObject? outline;

    public override void Initialize(int rangeA, int rangeB) => SetRangeScale(rangeA * rangeCoefficient, outline);

    public override void FastUpdate()
    {
    }
}

/// <summary>A fan that points at the castle.</summary>
public class HQAbilityConeEffectComponent : HQAbilityEffectComponent
{
    /// <summary>What the tutorial points at.</summary>
    public const string Highlight = "fan_outline_effect";

    private const float rangeCoefficient = 0.078125f;

    [TemplateField] private SceneObject? outline;

    private Vector3? beforePosition;

    public override void Initialize(int rangeA, int rangeB)
    {
        SetRangeScale(rangeA * rangeCoefficient, outline, FindHighlight(Highlight));
        beforePosition = null;
    }

    public override void FastUpdate()
    {
        if (Transform.Position == beforePosition || CastleTransform is not { } castle)
            return;
        beforePosition = Transform.Position;
        Transform.LookAt(castle.Position + centerOffset);
    }
}
