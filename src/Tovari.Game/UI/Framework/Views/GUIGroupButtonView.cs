using Tovari.Engine;

namespace Tovari;

/// <summary>The row of buttons for the selected object on the field. Opening a row closes the previous one.</summary>
public abstract class GUIGroupButtonView : GUIViewNGUI
{
    private const string GridPath = "UI/Prefabs/VKUIBase/GroupButtonsGrid";
    private const string FramePath = "UI/Prefabs/VKUIBase/GroupButtons";
    private const float HiddenY = -90;

    protected UISortedGrid? grid;

    /// <summary>Whether the buttons slide up when the row opens, and down when it closes.</summary>
    protected bool enableTweenPosition = true;

    public VKUIWindowComponent? Window { get; private set; }

    /// <summary>By default, hides the buttons, but not the label of the row.</summary>
    public virtual void HideExceptLabel() => SafeCallMethod(() => grid!.SceneObject.SetActive(false));

    public virtual void ShowExceptLabel() => SafeCallMethod(() => grid!.SceneObject.SetActive(true));

    public void Reposition()
    {
        if (grid.Exists())
            grid.Reposition();
    }

    protected override SceneObject[] CreateInternal()
    {
        CloseByType<GUIGroupButtonView>(false);
        var buttons = base.CreateInternal();
        var row = RootObject!;
        grid = AddChild(row, LoadTemplateByOption(GridPath)).GetComponentInChildren<UISortedGrid>()
            ?? throw new InvalidOperationException($"{GridPath} has no {nameof(UISortedGrid)}");
        foreach (var button in buttons.SelectMany(GetButtons).ToArray())
            button.SetParent(grid.Transform, Parenting.KeepLocalTransform);
        grid.Reposition();

        var frame = AddChild(row.Transform.Parent!.SceneObject, LoadTemplateByOption(FramePath));
        frame.Name = frame.Name.Replace("(Clone)", "");
        Window = frame.GetComponent<VKUIWindowComponent>();
        if (Window != null)
            Window.View = this;
        row.Transform.SetParent((Window?.WindowObject ?? frame).Transform, Parenting.KeepLocalTransform);
        RootObject = frame;
        RefreshCaches();
        SetDepth(row, -1);
        SetDepth(frame, -1);
        PerformWindowUIEffect(true, null);
        return buttons;
    }

    protected override void PerformWindowUIEffect(bool isPlayFoward, Action? finishAction)
    {
        PlayWindowClip("GroupButton", isPlayFoward, finishAction);
        if (enableTweenPosition && grid.Exists())
            MoveButtons(grid, isPlayFoward);
    }

    protected override void OnFinishedAnimation(bool isPlayFoward)
    {
    }

    /// <summary>Returns the buttons of a template: either its topmost object, or the children of that object.</summary>
    private static IEnumerable<Transform> GetButtons(SceneObject root)
        => root.GetComponent<VKUIElementComponent>() != null ? [root.Transform] : root.Transform.Children;

    /// <summary>Slides the buttons up or down. Each button takes a little longer than the previous one.</summary>
    private static void MoveButtons(UISortedGrid grid, bool isRising)
    {
        var (seconds, extraSeconds) = (0.135f, 0.0405f);
        foreach (var child in grid.GetChildren())
        {
            seconds += extraSeconds;
            extraSeconds *= 1.1f;
            var finalPosition = child.LocalPosition;
            var hiddenPosition = finalPosition with { Y = HiddenY };
            if (isRising)
                child.LocalPosition = hiddenPosition;
            var tween = TweenPosition.Begin(child.SceneObject, seconds, isRising ? finalPosition : hiddenPosition);
            (tween.Ease, tween.IgnoreTimeScale) = (isRising ? Ease.CubicOut : Ease.CubicIn, true);
        }
    }
}

/// <summary>Has no effect. Neither code nor templates use it.</summary>
public class GroupButtonsEffectComponent : Component;
