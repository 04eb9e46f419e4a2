using Tovari.Engine;

namespace Tovari;

/// <summary>Marks the units and buildings that a card's skill would affect, while the player holds the card.</summary>
public class SkillReachComponent : UpdatableMonoBehaviour
{
    private readonly List<SceneObject> marks = [];

    /// <summary>The skill of the held card; null if none is held.</summary>
    public Skill? Skill { get; set; }

    public override void FastUpdate()
    {
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return;
        var count = 0;
        foreach (var element in Skill is { IsUsed: false } ? Skill.Logic.FindReached() : [])
        {
            if (count == marks.Count)
                marks.Add(FXPool.GetInstance(FXPrefabPaths.TARGET_LOOP, ClipWrap.Loop, field.TransCache, false));
            var mark = marks[count++];
            mark.Transform.Position = field.GetWorldPositionFromFixedPointPosition(element.Position);
            SetLayer(mark, element);
        }
        Release(count);
    }

    /// <summary>
    /// Draws the marks of buildings in front of them, because they would hide a mark on the ground. Also works for hidden marks: the battle may end,
    /// and hide the field, while the player holds a card.
    /// </summary>
    internal static void SetLayer(SceneObject mark, FieldElement? element) => mark.GetComponentInChildren<SpriteRenderer>(includeInactive: true)!
        .SortingLayer = element is MapElement ? VKSortingLayers.EFFECT : VKSortingLayers.BEHIND_EFFECT;

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Release(0);
    }

    private void Release(int from)
    {
        for (var i = from; i < marks.Count; i++)
        {
            if (marks[i].Exists())
                FXPool.ReleaseInstance(marks[i]);
        }
        marks.RemoveRange(from, marks.Count - from);
    }
}
