using Tovari.Engine;

namespace Tovari;

/// <summary>Marks the units and buildings that a card's skill would affect, while the player holds the card.</summary>
public class SkillTargetMarksComponent : UpdatableMonoBehaviour
{
    private readonly List<SceneObject> marks = [];

    /// <summary>The skill whose targets are marked until it is used; null for none.</summary>
    public Skill? Skill { get; set; }

    public override void FastUpdate()
    {
        if (GameEnvironment.GetFieldComponent() is not { } field)
            return;
        var count = 0;
        foreach (var element in Skill is { IsUsed: false } ? Skill.Logic.FindAffectedElements() : [])
        {
            if (count == marks.Count)
                marks.Add(FXPool.GetInstance(FXPrefabPaths.TARGET_LOOP, ClipWrap.Loop, field.TransCache, false));
            var mark = marks[count++];
            mark.Transform.Position = field.GetWorldPositionFromFixedPointPosition(element.Position);
            TargetMark.SetLayer(mark, element);
        }
        Release(count);
    }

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
