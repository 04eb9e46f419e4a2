using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the state of a card's skill: the power that it still needs, whether it is ready, and how long its effect lasts. Unless the skill is passive,
/// the player uses it by flicking the card up or down.
/// </summary>
public class SkillGaugeComponent : FlickedSkillComponent
{
    private const float SKILL_FLASH_SPAN = 0.1f;

    private static readonly Color GRAY_HALF = new(0.25f, 0.25f, 0.25f);

    /// <summary>
    /// Shade over the card: 1 without any power, 0 with enough for the skill. After the skill has been used, it grows while the effect runs out.
    /// </summary>
    [TemplateField] private ProgressBar? slider;

    /// <summary>Remaining time of the skill's effect.</summary>
    [TemplateField] private ProgressBar? brightSlider;
    [TemplateField] private SpriteWidget? maxSprite;

    /// <summary>Upward arrow on a card whose skill is ready.</summary>
    [TemplateField] private SceneObject? readyArrow;
    [TemplateField] private Widget? arrow;
    [TemplateField] private SceneObject? maxLightingRoot;
    [TemplateField] private SpriteWidget? skillPowerIcon;
    [TemplateField] private Label skillPowerLabel;
    [TemplateField] private SpriteWidget flashSprite;

    private List<ISyncronizableTween> maxLightingList = [];
    private BattlePlayer? battlePlayer;
    private Card? card;
    private SkillType? skillType;
    private Skill? skill;
    private bool isMax;
    private bool isSummoned;
    private bool isAliveOwner = true;

    /// <summary>Whether the skill power was sufficient at the last update. Prevents the sound for a ready skill from being repeated.</summary>
    private bool isPlaySkillReadySE;

    /// <summary>
    /// Raised with true when the skill of a deployed card becomes ready, and with false when it has been used or the skill power no longer suffices.
    /// </summary>
    public event Action<bool>? IsEnoughPowerChangedObservers;

    /// <summary>Whether the tutorial has disabled the skills of all cards.</summary>
    public static bool IsDisabledForTutorial
    {
        get => World.Current.State<TutorialState>().IsDisabled;
        set => World.Current.State<TutorialState>().IsDisabled = value;
    }

    public bool IsDisableMode => IsDisabledForTutorial || GameEnvironment.GetGameLogicComponent() is not { IsBattleMode: true };

    private bool IsTriggeredByPlayer => skillType!.SkillKind == SkillKind.SecretPlan;

    /// <param name="deleteObservers">
    /// Whether to remove the handlers of <see cref="IsEnoughPowerChangedObservers"/>. False if the gauge is only reset for the next use.
    /// </param>
    public void Initialize(BattlePlayer battlePlayer, Card card, BattleElementDescriptionComponent? descriptionComponent, bool deleteObservers)
    {
        Unsubscribe();
        if (deleteObservers)
            IsEnoughPowerChangedObservers = null;
        (isPlaySkillReadySE, isMax, isSummoned, isAliveOwner) = (false, false, false, true);
        (this.battlePlayer, this.card, Description) = (battlePlayer, card, descriptionComponent);
        (skill, skillType) = (battlePlayer.GetSkill(card), card.Type.SkillType());
        battlePlayer.ChangeSkillPowerObservers += OnChangeSkillPower;
        battlePlayer.SummonUnitsObservers += OnSummonUnits;

        arrow!.SceneObject.SetActive(false);
        SubscribeToTouches(SceneObject.GetComponent<VKUIElementComponentNGUI>());
        if (maxLightingRoot.Exists())
            maxLightingList = maxLightingRoot.GetComponentsInChildren<ISyncronizableTween>(includeInactive: true);
        skillPowerIcon!.SceneObject.SetActive(false);
        (slider!.Value, brightSlider!.Value) = (1, 0);
        OnSummonUnits(card);
        if (isSummoned)
            SubscribeToSkill();
    }

    public void OnPutHQ()
    {
        skillPowerIcon!.SceneObject.SetActive(true);
        skillPowerIcon.SpriteName = UIUtils.ToSkillPowerIcon(skillType!, false);
        skillPowerIcon.Color = Color.Neutral;
        skillPowerLabel.Text = skillType!.GetCostString();
        OnSummonUnits(card!);
        if (!IsTriggeredByPlayer)
            SubscribeToSkill();
    }

    public void OnAllUnitDead()
    {
        isAliveOwner = false;
        battlePlayer!.ChangeSkillPowerObservers -= OnChangeSkillPower;
        (slider!.Value, brightSlider!.Value) = (0, 0);
        SetVisible(false);
        arrow!.SceneObject.SetActive(false);
        maxSprite!.SceneObject.SetActive(false);
        skillPowerIcon!.SpriteName = UIUtils.ToSkillPowerIcon(skillType!, false);
        skillPowerIcon.Color = GRAY_HALF;
        skillPowerLabel.OutlineColor = GRAY_HALF;
        StopGlow();
    }

    /// <summary>Hides the gauge, for a spell or an empty slot.</summary>
    public void SetVoid()
    {
        SetVisible(false);
        arrow?.SceneObject.SetActive(false);
        maxSprite?.SceneObject.SetActive(false);
        skillPowerIcon?.SceneObject.SetActive(false);
        StopGlow();
    }

    protected override SceneObject? Arrow => arrow?.SceneObject;

    /// <summary>Returns false until the platoon has been deployed: before that, dragging the card deploys it.</summary>
    protected override bool CanFlick(FlickDirection direction)
        => !IsDisableMode && isSummoned && isAliveOwner && direction is FlickDirection.UP or FlickDirection.DOWN && skill is { CanActivate: true };

    protected override void UseSkill() => StartCoroutine(UseSkillAndFlash());

    protected override bool TryBeginHold()
    {
        if (IsDisableMode)
            return false;
        if (isAliveOwner && skill is { CanActivate: true })
            arrow!.SceneObject.SetActive(true);
        SceneObject.GetOrAddComponent<SkillTargetMarksComponent>().Skill = isAliveOwner && isSummoned ? skill : null;
        TutorialScenes.ShowEffects(false);
        if (Description.Exists())
            Description.Show(card!);
        return true;
    }

    protected override void OnHoldEnded()
    {
        SceneObject.GetOrAddComponent<SkillTargetMarksComponent>().Skill = null;
        TutorialScenes.ShowEffects(true);
    }

    protected override SceneObject? GetShakingObject()
        => !IsDisableMode && isAliveOwner && isSummoned && IsTriggeredByPlayer && skill is { CanActivate: false } ? skillPowerIcon!.Transform.Parent!.SceneObject : null;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Hidden while skills can't be used, for example before the assault.
        readyArrow?.SetActive(!IsDisableMode);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Unsubscribe();
        IsEnoughPowerChangedObservers = null;
    }

    private void Unsubscribe()
    {
        if (battlePlayer != null)
        {
            battlePlayer.ChangeSkillPowerObservers -= OnChangeSkillPower;
            battlePlayer.SummonUnitsObservers -= OnSummonUnits;
            battlePlayer.EndCutinObservers -= OnEndCutin;
        }
        if (skill != null)
            skill.ExecutedObservers -= OnExecuted;
        UnsubscribeFromTouches();
    }

    private void SubscribeToSkill()
    {
        if (skill == null)
            return;
        skill.ExecutedObservers -= OnExecuted;
        skill.ExecutedObservers += OnExecuted;
    }

    private void SetVisible(bool isVisible)
    {
        slider?.SceneObject.SetActive(isVisible);
        brightSlider?.SceneObject.SetActive(isVisible);
    }

    private void OnSummonUnits(Card card)
    {
        if (card != this.card)
            return;
        // Not always true: this method is also called to initialize the gauge, before the card is deployed.
        isSummoned = !battlePlayer!.CanSummon(card);
        SetVisible(isSummoned);
        if (isSummoned)
            UpdateSlider();
        else
            UpdateMaxSprite(false);
    }

    private void OnChangeSkillPower(int diff) => UpdateSlider();

    private void UpdateSlider()
    {
        if (skill is { IsUsed: true, Logic: var logic })
        {
            brightSlider!.Value = logic.EffectFrame < 1 ? 0 : logic.IsPermanentEffect ? 1 : (float)logic.RemainingEffectFrame / logic.EffectFrame;
            slider!.Value = 1 - brightSlider.Value;
        }
        else
        {
            var cost = skillType!.CostByGauge * BattlePlayer.SKILL_POWER_VALUE;
            slider!.Value = cost == 0 ? 0 : 1 - Math.Min(1, (float)battlePlayer!.SkillPower / cost);
            UpdateMaxSprite(slider.Value == 0);
        }
        if (isSummoned && (slider.Value == 0 || skill is { IsUsed: true } && brightSlider!.Value > 0))
            maxLightingList.ForEach(static tween => tween.PlaySync());
        else
            StopGlow();
    }

    private void StopGlow() => maxLightingList.ForEach(static tween => tween.Stop());

    private void UpdateMaxSprite(bool isEnabled)
    {
        // Plays the sound once each time the power becomes sufficient, even if the card hasn't been deployed yet.
        if (isEnabled && !isPlaySkillReadySE && IsTriggeredByPlayer)
            SoundManager.PlayCommonSE(SEClips.SkillReady);
        isPlaySkillReadySE = isEnabled;
        isEnabled &= isSummoned;
        if (isEnabled == isMax)
            return;
        isMax = isEnabled;
        if (isSummoned)
            IsEnoughPowerChangedObservers?.Invoke(isEnabled);
        maxSprite!.SceneObject.SetActive(isEnabled);
        skillPowerIcon!.SpriteName = UIUtils.ToSkillPowerIcon(skillType!, isEnabled);
    }

    private IEnumerator UseSkillAndFlash()
    {
        // Subscribes before the skill is used, because a short cut-in may end during the flash.
        if (skill!.IsFirstUse)
            battlePlayer!.EndCutinObservers += OnEndCutin;
        GameEnvironment.GetGameLogicComponent()!.SendAddReplayStep(new SkillEvent(card!.Id, battlePlayer!.Scheduler.GameTime));
        flashSprite.Alpha = 0;
        flashSprite.SceneObject.SetActive(true);
        TweenAlpha.Begin(flashSprite.SceneObject, SKILL_FLASH_SPAN, 1).IgnoreTimeScale = true;
        yield return new WaitRealSeconds(SKILL_FLASH_SPAN);
        TweenAlpha.Begin(flashSprite.SceneObject, SKILL_FLASH_SPAN, 0).IgnoreTimeScale = true;
        yield return new WaitRealSeconds(SKILL_FLASH_SPAN);
        flashSprite.SceneObject.SetActive(false);
    }

    private void OnEndCutin()
    {
        // The event is also raised for the cut-ins of other skills.
        if (skill is { IsUsed: false })
            return;
        battlePlayer!.EndCutinObservers -= OnEndCutin;
        StartCoroutine(ShowRemainingEffect());
    }

    /// <summary>
    /// Shows a use of the skill. The first use of a skill that the player triggers is shown only after its cut-in, by <see cref="OnEndCutin"/>.
    /// </summary>
    private void OnExecuted(Skill executed)
    {
        if (IsTriggeredByPlayer && executed.IsFirstUse)
            return;
        SoundManager.PlayCommonSE(IsTriggeredByPlayer ? SEClips.SkillActiveStart : SEClips.SkillPassiveStart);
        SceneObject.FindInChildren("SkillGauge", includeInactive: true)?.GetComponent<Animator>()?.Play("SkillPassive");
        StartCoroutine(ShowRemainingEffect());
    }

    /// <summary>
    /// Shows the remaining time of the skill's effect. Then greys out the icon or, if the skill can be used again, resets the gauge.
    /// </summary>
    private IEnumerator ShowRemainingEffect()
    {
        UpdateMaxSprite(false);
        // The last unit may die during the wait.
        while (isAliveOwner)
        {
            UpdateSlider();
            if (skill is not { IsUsed: true, Logic.IsPermanentEffect: false } || brightSlider!.Value <= 0)
                break;
            yield return WaitEndOfFrame.Instance;
        }
        if (!isAliveOwner || skill == null || !skillType!.IsReusable)
        {
            skillPowerIcon!.Color = GRAY_HALF;
            yield break;
        }
        while (skill.IsUsed)
            yield return WaitEndOfFrame.Instance;
        // The skill can be used again: resets the gauge.
        Initialize(battlePlayer!, card!, Description, false);
        OnPutHQ();
    }

    private class TutorialState
    {
        public bool IsDisabled { get; set; }
    }
}
