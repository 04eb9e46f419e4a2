using Tovari.Engine;

namespace Tovari;

/// <summary>Marks those on the field whom a card's skill would reach, as long as the player holds the card.</summary>
public class SkillReachComponent : UpdatableMonoBehaviour
{
    private readonly List<SceneObject> marks = [];

    /// <summary>None while no card is held.</summary>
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
            // On its ground a wall would hide its own mark.
            SetLayer(mark, element is MapElement ? VKSortingLayers.EFFECT : VKSortingLayers.BEHIND_EFFECT);
        }
        Release(count);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Release(0);
    }

    /// <summary>Also while the field is hidden: a battle can end in the player's hand.</summary>
    private static void SetLayer(SceneObject mark, int layer) =>
        mark.GetComponentInChildren<SpriteRenderer>(includeInactive: true)!.SortingLayer = layer;

    private void Release(int from)
    {
        for (var i = from; i < marks.Count; i++)
        {
            if (!marks[i].Exists())
                continue;
            SetLayer(marks[i], VKSortingLayers.BEHIND_EFFECT);
            FXPool.ReleaseInstance(marks[i]);
        }
        marks.RemoveRange(from, marks.Count - from);
    }
}
