using Tovari.Engine;

namespace Tovari;

/// <summary>How many raid battles the player can still fight, and the way to more.</summary>
public class RaidBossEventChallengeResourceGaugeComponent : Component
{
    private IRaidBossEventUIView view = null!;

    [TemplateField] private ChallengeResourceGaugeComponent? resourceGauge;
    [TemplateField] private VKUIButtonComponent plusButton;

    public void Initialize(IRaidBossEventUIView view)
    {
        this.view = view;
        plusButton.ClickEvent += _ => ConfirmRecoveryResource(null);
        UpdateResourceGauge();
    }

    public void UpdateResourceGauge()
    {
        var isOver = view.RaidBossEventPlayer.Event?.IsEnd() != false;
        if (isOver)
            resourceGauge!.Hide();
        else
            resourceGauge!.Initialize(view.RaidBossEventPlayer.ChallengeResource);
        plusButton.IsEnabled = !isOver && !view.RaidBossEventPlayer.ChallengeResource.IsMax();
    }

    /// <summary>Goes on at once when the player can pay, else as soon as he has filled up.</summary>
    public void ConfirmPlayCourse(Action onSucceeded)
    {
        if (!view.RaidBossEventPlayer.HasEnoughPlayCost())
        {
            ConfirmRecoveryResource(() => ConfirmPlayCourse(onSucceeded));
            return;
        }
        onSucceeded();
        if (resourceGauge.Exists())
            UpdateResourceGauge();
    }

    private void ConfirmRecoveryResource(Action? callback) =>
        ScoreEventSelectUseItemPopupAction.CreateAndPerform(view.RaidBossEventPlayer, UpdateResourceGauge, callback);
}
