using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>A position on the raid map that can be selected: the start, a fort or the boss.</summary>
public interface IPieceComponent
{
    Difficulty Difficulty { get; }

    SceneObject SceneObject { get; }

    void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty);

    /// <param name="argDifficulty">The difficulty that identifies the selected position.</param>
    void SetActive(Difficulty argDifficulty);
}

/// <summary>The start of the road. It is selected while neither a fort nor the boss is.</summary>
public class StartComponent : Component, IPieceComponent
{
    /// <summary>Visible while this position is selected.</summary>
    [TemplateField] private SceneObject enableParent;

    public Difficulty Difficulty { get; private set; } = Difficulty.Easy;

    public void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty) => Difficulty = argDifficulty;

    public void SetActive(Difficulty argDifficulty) => enableParent.SetActive(argDifficulty == Difficulty);
}

/// <summary>A position that the player can tap: a fort or the boss. The picture of its button shows its state.</summary>
public abstract class TargetComponent : Component, IPieceComponent
{
    /// <inheritdoc cref="StartComponent.enableParent"/>
    [TemplateField] private SceneObject enableParent;
    [TemplateField] private VKUIButtonComponent buttonComponent;

    public Difficulty Difficulty { get; private set; } = Difficulty.Easy;

    protected RaidBossEventMapUIView View { get; private set; } = null!;

    protected RaidBossEventMap Map => View.RaidBossEventMap!;

    public void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty)
    {
        (View, Difficulty) = (parent.View, argDifficulty);
        buttonComponent.ClickEvent -= OnClick;
        buttonComponent.ClickEvent += OnClick;
    }

    public virtual void SetActive(Difficulty argDifficulty)
    {
        enableParent.SetActive(argDifficulty == Difficulty);
        buttonComponent.Text = argDifficulty == Difficulty ? "story_button_active" : GetUnselectedSpriteName(argDifficulty);
    }

    /// <param name="selected">The difficulty that identifies the selected position.</param>
    protected abstract string GetUnselectedSpriteName(Difficulty selected);

    /// <summary>Called when the position is tapped while forts can still be attacked.</summary>
    protected abstract void HandleTap();

    private void OnClick(VKUIElementComponent element)
    {
        if (!Map.IsAlive())
            return;
        if (Map.IsActive())
            HandleTap();
        else
            new NotificationLabelUIAction(UIUtils.ConversionRaidBossTargetErrorType(RaidBossRequestResult.ALREADY_OVER), UIUtils.WARNING_COLOR).Perform();
    }
}

/// <summary>A fort.</summary>
public class PieceComponent : TargetComponent
{
    /// <summary>Visible while the fort can be attacked.</summary>
    [TemplateField] private SceneObject disableParent;

    public override void SetActive(Difficulty argDifficulty)
    {
        base.SetActive(argDifficulty);
        disableParent.SetActive(argDifficulty != Difficulty.Performance && Map.CanInteract());
    }

    protected override string GetUnselectedSpriteName(Difficulty selected) => selected == Difficulty.Performance ? "story_button_disable" : "story_button";

    protected override void HandleTap() => View.OnClickMapStageButton(Difficulty);
}

/// <summary>The boss at the end of the road.</summary>
public class GoalComponent : TargetComponent
{
    protected override string GetUnselectedSpriteName(Difficulty selected) => "story_button_disable";

    protected override void HandleTap() => new NotificationLabelUIAction("先に防衛力を0にする必要があります。", UIUtils.WARNING_COLOR).Perform();
}
