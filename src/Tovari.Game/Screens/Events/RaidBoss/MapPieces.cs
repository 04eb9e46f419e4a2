using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>A place on the sheet that can be the chosen one.</summary>
public interface IPieceComponent
{
    Difficulty Difficulty { get; }

    SceneObject SceneObject { get; }

    void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty);

    /// <param name="argDifficulty">Of the chosen place.</param>
    void SetActive(Difficulty argDifficulty);
}

/// <summary>Where everybody begins.</summary>
public class StartComponent : Component, IPieceComponent
{
    /// <summary>Shows that it is chosen.</summary>
    public SceneObject? enableParent;

    public Difficulty Difficulty { get; private set; } = Difficulty.Easy;

    public void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty) => Difficulty = argDifficulty;

    public void SetActive(Difficulty argDifficulty) => enableParent!.SetActive(argDifficulty == Difficulty);
}

/// <summary>A fort.</summary>
public class PieceComponent : Component, IPieceComponent
{
    private RaidBossEventMapUIViewComponent sheet = null!;

    /// <inheritdoc cref="StartComponent.enableParent"/>
    public SceneObject? enableParent;

    /// <summary>Shows that it can be attacked.</summary>
    public SceneObject? disableParent;

    public VKUIButtonComponent? buttonComponent;

    public Difficulty Difficulty { get; private set; } = Difficulty.Easy;

    public void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty)
    {
        (sheet, Difficulty) = (parent, argDifficulty);
        buttonComponent!.ClickEvent -= OnClick;
        buttonComponent.ClickEvent += OnClick;
    }

    public void SetActive(Difficulty argDifficulty)
    {
        var (isChosen, isBeaten) = (argDifficulty == Difficulty, argDifficulty == Difficulty.Performance);
        enableParent!.SetActive(isChosen);
        disableParent!.SetActive(!isBeaten && sheet.View.RaidBossEventMap!.CanInteract());
        buttonComponent!.Text = isBeaten ? "story_button_disable" : isChosen ? "story_button_active" : "story_button";
    }

    private void OnClick(VKUIElementComponent element)
    {
        var map = sheet.View.RaidBossEventMap!;
        if (!map.IsAlive())
            return;
        if (map.IsActive())
            sheet.View.OnClickMapStageButton(Difficulty);
        else
            new NotificationLabelUIAction(UIUtils.ConversionRaidBossTargetErrorType(RaidBossRequestResult.ALREADY_OVER), UIUtils.WARNING_COLOR).Perform();
    }
}

/// <summary>The boss at the end of the road.</summary>
public class GoalComponent : Component, IPieceComponent
{
    private RaidBossEventMapUIViewComponent sheet = null!;

    /// <inheritdoc cref="StartComponent.enableParent"/>
    public SceneObject? enableParent;

    public VKUIButtonComponent? buttonComponent;

    public Difficulty Difficulty { get; private set; } = Difficulty.Easy;

    public void Initialize(RaidBossEventMapUIViewComponent parent, Difficulty argDifficulty)
    {
        (sheet, Difficulty) = (parent, argDifficulty);
        buttonComponent!.ClickEvent -= OnClick;
        buttonComponent.ClickEvent += OnClick;
    }

    public void SetActive(Difficulty argDifficulty)
    {
        enableParent!.SetActive(argDifficulty == Difficulty);
        buttonComponent!.Text = argDifficulty == Difficulty ? "story_button_active" : "story_button_disable";
    }

    private void OnClick(VKUIElementComponent element)
    {
        var map = sheet.View.RaidBossEventMap!;
        if (!map.IsAlive())
            return;
        var text = map.IsActive() ? "先に防衛力を0にする必要があります。" : UIUtils.ConversionRaidBossTargetErrorType(RaidBossRequestResult.ALREADY_OVER);
        new NotificationLabelUIAction(text, UIUtils.WARNING_COLOR).Perform();
    }
}
