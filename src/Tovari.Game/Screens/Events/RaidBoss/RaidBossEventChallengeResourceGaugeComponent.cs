using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how many raid battles the player can pay for, with a button for getting more.</summary>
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

    /// <summary>Calls back immediately if the player can pay for a battle, otherwise when he has refilled the resource.</summary>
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
