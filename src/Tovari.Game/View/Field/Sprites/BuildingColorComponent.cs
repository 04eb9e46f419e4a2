using Tovari.Engine;

namespace Tovari;

/// <summary>Tints all pictures of a building. Enabled only while an animator changes its colour.</summary>
public class BuildingColorComponent : UpdatableMonoBehaviour
{
    private SpriteRenderer[] buildingSprites = [];

    /// <summary>Also set by animation clips.</summary>
    public Color BuildingColor { get; set; } = Color.Neutral;

    public IReadOnlyList<SpriteRenderer> BuildingSprites => buildingSprites;

    /// <param name="buildingSpriteRenderer">One of the pictures. The others are found through its parent. Null if there are no pictures.</param>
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

/// <summary>Attached to the animator states that brighten a building. Notifies the building when such a state begins or ends.</summary>
public class BuildingColorStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateEnter());

    public override void OnStateExit(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateExit());
}

/// <summary>Attached to the animator state that fades out a building. Notifies the building when the state begins and when it ends.</summary>
public class BuildingFadeoutStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateEnter());

    public override void OnStateExit(Animator animator, AnimatorState state) => animator.Send<IBuildingEventHandler>(static it => it.OnStateExitFadeOut());
}
