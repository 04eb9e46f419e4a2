using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The button for an ability of the general, which can be used once per battle with a flick up or down. The button is shaded until the ability is
/// ready. After its use, the shade grows again while the remaining time of its effect decreases.
/// </summary>
public class GeneralAbilityButtonComponent : FlickedSkillComponent
{
    private static readonly Color Gray = new(0.25f, 0.25f, 0.25f);

    [TemplateField] private ProgressBar shadowSlider;
    [TemplateField] private SpriteWidget skillPowerIcon;
    [TemplateField] private Label skillPowerLabel;
    [TemplateField] private SceneObject? arrowRoot;

    /// <summary>Highlights the button while the ability is ready.</summary>
    [TemplateField] private SceneObject? readyRoot;
    [TemplateField] private Label remainingTimeLabel;

    private BattlePlayer? battlePlayer;
    private General? general;
    private GeneralAbility? ability;
    private GeneralCallSkillParamaters? callSkillParam;
    private SkillType? skillType;

    /// <summary>Remaining reload time of the ability when the button was initialized; null if it had reloaded.</summary>
    private TimeSpan? remainingTime;

    /// <summary>Whether the ability is shown as ready.</summary>
    private bool isMax;

    /// <summary>Whether the ability was used, or can't be used in this battle because there are no reinforcements.</summary>
    private bool isUsed;
    private bool isReinforcement;

    /// <param name="ability">Null hides the button.</param>
    public void Initialize(BattlePlayer battlePlayer, General general, GeneralAbility? ability, BattleElementDescriptionComponent? descriptionComponent)
    {
        Unsubscribe();
        (isMax, isUsed, this.ability) = (false, false, ability);
        SceneObject.SetActive(false);
        if (ability == null)
            return;
        if (ability.Type.LogicType != GeneralAbilityLogicType.CallCardSkill)
            throw new ArgumentException("Unexpected GeneralAbilityType.LogicType = " + ability.Type.LogicType);
        (this.battlePlayer, this.general, Description) = (battlePlayer, general, descriptionComponent);
        isReinforcement = ability.Type.Usage == GeneralAbilityUsage.Reinforce;
        callSkillParam = (GeneralCallSkillParamaters)ability.Type.Paramaters!;
        skillType = callSkillParam.GetSkillType();
        arrowRoot?.SetActive(false);
        readyRoot?.SetActive(false);
        skillPowerLabel.Text = skillType.CostByGauge.ToString();
        skillPowerIcon.SpriteName = UIUtils.ToSkillPowerIcon(skillType, false);
        skillPowerIcon.Color = Color.Neutral;
        UpdateAvailability();
        SubscribeToTouches(SceneObject.GetComponentInChildren<VKUIDragPanelContentComponent>(includeInactive: true));
        if (remainingTime != null)
        {
            shadowSlider.Value = 1;
            skillPowerIcon.Color = Gray;
            return;
        }
        if (isReinforcement)
            battlePlayer.ChangedDamagePercentageObservers += UpdateSlider;
        battlePlayer.ChangeSkillPowerObservers += OnChangeSkillPower;
        UpdateSlider();
    }

    public void Show()
    {
        if (ability != null)
            SceneObject.SetActive(true);
    }

    public bool IsDisableFlick(FlickDirection direction) => direction is FlickDirection.LEFT or FlickDirection.RIGHT || !isMax || isUsed;

    protected override SceneObject? Arrow => arrowRoot;

    protected override bool CanFlick(FlickDirection direction) => !IsDisableFlick(direction);

    protected override void UseSkill()
    {
        isUsed = true;
        battlePlayer!.EndCutinObservers += OnEndCutin;
        GameEnvironment.GetGameLogicComponent()!.SendAddReplayStep(
            new GeneralAbilityEvent(general!.TypeId, ability!.TypeId, battlePlayer.Scheduler.GameTime));
    }

    protected override bool TryBeginHold()
    {
        if (isMax)
            arrowRoot?.SetActive(true);
        if (Description.Exists())
            Description.Show(ability!, remainingTime);
        return true;
    }

    protected override SceneObject? GetShakingObject() => !isMax || isUsed ? SceneObject : null;

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Unsubscribe();
    }

    private void UpdateAvailability()
    {
        var now = TimeService.CommandTime;
        remainingTime = ability!.IsReloaded(now) ? null : ability.ReloadedTime - now;
        // Doesn't show the remaining reload time, because players would expect the ability to become ready during this battle. The description shows
        // the time.
        remainingTimeLabel.Text = remainingTime != null ? "休憩中" : (int)(ability.GetChargeRatio(now) * 100) + "%";
        // Reinforcements can't be called if the player has none.
        if (callSkillParam!.GetSkillLogicOwner(battlePlayer!.AttackerPlayer, skillType!) is not SkillLogicOwnerGeneralForReinforce { SummonContents.Count: 0 })
            return;
        isUsed = true;
        remainingTimeLabel.Text = "使用不可";
    }

    private void Unsubscribe()
    {
        if (battlePlayer != null)
        {
            battlePlayer.ChangedDamagePercentageObservers -= UpdateSlider;
            battlePlayer.ChangeSkillPowerObservers -= OnChangeSkillPower;
            battlePlayer.EndCutinObservers -= OnEndCutin;
        }
        UnsubscribeFromTouches();
    }

    private void OnChangeSkillPower(int diff) => UpdateSlider();

    private void UpdateSlider()
    {
        if (isUsed)
        {
            shadowSlider.Value = callSkillParam?.SkillLogic is { EffectFrame: > 0 } logic ? 1 - (float)logic.RemainingEffectFrame / logic.EffectFrame : 1;
            return;
        }
        var cost = skillType!.Cost;
        var missingSkillPower = cost == 0 ? 0 : 1 - Math.Min(1, (float)battlePlayer!.SkillPower / cost);
        var missingCharge = 0f;
        if (isReinforcement)
        {
            missingCharge = 1 - Math.Min(1, battlePlayer!.DamagePercentage / 100f);
            remainingTimeLabel.Text = battlePlayer.DamagePercentage + "%";
        }
        shadowSlider.Value = isReinforcement ? missingCharge : missingSkillPower;
        UpdateMaxSprite(missingSkillPower == 0 && missingCharge == 0);
    }

    private void UpdateMaxSprite(bool isEnabled)
    {
        if (isEnabled == isMax)
            return;
        isMax = isEnabled;
        skillPowerIcon.SpriteName = UIUtils.ToSkillPowerIcon(skillType!, isEnabled);
        readyRoot?.SetActive(isEnabled);
        if (isEnabled)
            SoundManager.PlayCommonSE(SEClips.SkillReady);
    }

    private void OnEndCutin()
    {
        battlePlayer!.EndCutinObservers -= OnEndCutin;
        StartCoroutine(ShowRemainingEffect());
    }

    private IEnumerator ShowRemainingEffect()
    {
        UpdateMaxSprite(false);
        do
        {
            UpdateSlider();
            yield return WaitEndOfFrame.Instance;
        }
        while (shadowSlider.Value < 1);
        skillPowerIcon.Color = Gray;
        remainingTimeLabel.Text = "";
    }
}
