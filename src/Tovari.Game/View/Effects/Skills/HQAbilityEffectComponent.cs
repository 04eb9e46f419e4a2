using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows an area on the ground, such as that of a general's ability. The template has a fixed size and is scaled.</summary>
public abstract class HQAbilityEffectComponent : UpdatableMonoBehaviour
{
    // Maximum number of particles, and particles per second, for an area of the template's size.
    private const int areaParticleMaxParticlesDefaultScale = 6;
    private const float areaParticleEmissionRateDefaultScale = 18;

    [TemplateField] protected SceneObject? area;
    [TemplateField] protected ParticleEmitter? areaParticle;

    [TemplateField] protected Vector3 centerOffset;

    /// <summary>The transform of the castle's view; null without a castle.</summary>
    protected static Transform? CastleTransform =>
        (GameEnvironment.GetFieldComponent()?.Field.Castle?.Component as FieldElementComponent)?.TransCache;

    /// <param name="rangeA">Radius of a circle or fan, or half the width of a strip, in cells.</param>
    /// <param name="rangeB">Not used by any shape.</param>
    public abstract void Initialize(int rangeA, int rangeB);

    /// <summary>
    /// Registers for updates before OnStart, which may run in the next frame: until the first update, the area has the wrong size and direction.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        AddUpdatableMonoBehaviour();
    }

    /// <summary>Adjusts the number of particles to the size of the area.</summary>
    /// <param name="size">The area on the ground, relative to that of the template.</param>
    protected void ScaleParticleCount(float size)
    {
        if (!areaParticle.Exists())
            return;
        areaParticle!.Maximum = (int)(size * areaParticleMaxParticlesDefaultScale);
        areaParticle.Rate = size * areaParticleEmissionRateDefaultScale;
    }

    /// <summary>Returns the object with which the tutorial highlights the outline; null if there is none or the tutorial is over.</summary>
    protected SceneObject? FindHighlight(string name) =>
        Player.Instance is { TutorialData.IsNotOver: true } ? SceneObject.FindInChildren(name, includeInactive: true) : null;

    /// <summary>Scales a circle or fan by the same factor in width and length, and moves it by <see cref="centerOffset"/>.</summary>
    protected void SetRangeScale(float scale, params ReadOnlySpan<SceneObject?> outlines)
    {
        Transform.LocalPosition += centerOffset;
        foreach (var part in (ReadOnlySpan<SceneObject?>)[area, areaParticle?.SceneObject, .. outlines])
        {
            if (part.Exists())
                part!.Transform.LocalScale = new Vector3(scale, scale, part.Transform.LocalScale.Z);
        }
        ScaleParticleCount(scale * scale);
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
    /// <summary>The name of the object with which the tutorial highlights the outline, if the template has one.</summary>
    public const string HighlightName = "fan_outline_effect";

    private const float rangeCoefficient = 0.078125f;

    [TemplateField] private SceneObject? outline;

    private Vector3? beforePosition;

    public override void Initialize(int rangeA, int rangeB)
    {
        SetRangeScale(rangeA * rangeCoefficient, outline, FindHighlight(HighlightName));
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
