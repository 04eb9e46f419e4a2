using Tovari.Engine;

namespace Tovari;

/// <summary>Tints all pictures of a building at once while an animator changes its colour. At rest it is switched off.</summary>
public class BuildingColorComponent : UpdatableMonoBehaviour
{
    private SpriteRenderer[] buildingSprites = [];

    /// <summary>Clips write it.</summary>
    public Color BuildingColor { get; set; } = Color.Neutral;

    public IReadOnlyList<SpriteRenderer> BuildingSprites => buildingSprites;

    /// <param name="buildingSpriteRenderer">One of the pictures; the others lie beside it.</param>
    public void Initialize(SpriteRenderer? buildingSpriteRenderer)
    {
        if (buildingSprites.Length == 0 && buildingSpriteRenderer?.Transform.Parent is { } parent)
            buildingSprites = [.. parent.SceneObject.GetComponentsInChildren<SpriteRenderer>(includeInactive: true)];
        SetDefaultColor(false);
    }

    public void SetDefaultColor(bool enabled)
    {
        SetColor(Color.Neutral);
        Enabled = enabled;
    }

    public void SetColor(Color color)
    {
        BuildingColor = color;
        foreach (var sprite in buildingSprites)
            sprite.Color = color;
    }

    public void SetEnabledSpriteRenderer(bool enabled)
    {
        foreach (var sprite in buildingSprites)
            sprite.Enabled = enabled;
        Enabled = enabled;
    }

    public override void FastUpdate() => SetColor(BuildingColor);

    protected override void OnDisable()
    {
        SetColor(Color.Neutral);
        base.OnDisable();
    }
}

/// <summary>Stands in the states of a building's animator that change its colour.</summary>
public class BuildingColorStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateEnter());

    public override void OnStateExit(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateExit());
}

/// <summary>Stands in the state at whose end the building is gone.</summary>
public class BuildingFadeoutStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateEnter());

    public override void OnStateExit(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateExitFadeOut());
}
