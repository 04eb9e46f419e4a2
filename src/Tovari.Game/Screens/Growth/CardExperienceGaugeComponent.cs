using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Animates a bar from a card's old experience to its current one, level by level. Each call of <see cref="Update"/> is one step; 60 steps per second
/// are the normal speed.
/// </summary>
public class CardExperienceGaugeComponent
{
    /// <summary>The experience within the displayed level. Its EffectAmount gradually follows its Amount, and moves the bar.</summary>
    private readonly BaseResource expRes = new(ResourceType.Exp);

    private SceneObject? owner;
    private ProgressBar? slider;
    private Card? card;
    private int oldExp = -1;
    private int oldLevel = -1;

    /// <summary>Raised when the bar starts to show a level, also the first one. The argument is this level.</summary>
    public event Action<int>? ChangedDisplayLevelObservers;

    /// <summary>
    /// Raised when the animation has ended. The argument is whether the card has gained a level; always true if the animation was skipped.
    /// </summary>
    public event Action<bool>? FinishedObservers;

    public event Action<BaseResource>? ValueChangeObservers;
    public event Action? SetLevelEmptyObservers;

    /// <summary>Raised when the bar starts to show a level. The arguments are this level and the card's current maximum level.</summary>
    public event Action<int, int>? SetLevelObservers;

    /// <summary>
    /// Raised for each new level. If the animation is skipped, raised once for all remaining levels. The argument is whether it was skipped.
    /// </summary>
    public event Action<bool>? LevelUpObservers;

    /// <summary>The level that the animation has reached; −1 without a card. Skipping the animation doesn't change it.</summary>
    public int CurrentLevel { get; private set; } = -1;

    /// <summary>Whether the animation has ended. Setting another card doesn't reset this property.</summary>
    public bool IsFinished { get; set; }

    public void AwakeProcess(SceneObject owner, ProgressBar slider)
    {
        (this.owner, this.slider, IsFinished) = (owner, slider, false);
        expRes.AddEffectObserver(OnValueChange);
    }

    /// <param name="hideEmpty">Whether to hide the gauge's owner if there is no card.</param>
    public void SetCard(Card? card, bool hideEmpty) => SetCard(card, card?.Level ?? -1, card?.Exp ?? -1, hideEmpty);

    /// <inheritdoc cref="SetCard(Card, bool)"/>
    public void SetCard(Card? card, int oldLevel, int oldExp, bool hideEmpty)
    {
        owner!.SetActive(card != null || !hideEmpty);
        if (card == null)
        {
            SetEmpty();
            return;
        }
        (this.card, this.oldLevel, this.oldExp) = (card, oldLevel, oldExp);
        SetToLevel(oldLevel, false);
    }

    public void SetEmpty()
    {
        CurrentLevel = -1;
        expRes.Initialize(0, 0);
        slider!.Value = 0;
        SetLevelEmptyObservers?.Invoke();
        IsFinished = true;
    }

    public void Update()
    {
        if (card != null && !TryAdvance(card))
            return;
        expRes.LogicUpdate();
    }

    /// <returns>False if there was nothing to skip.</returns>
    public bool Skip()
    {
        if (IsFinished || card == null)
            return false;
        IsFinished = true;
        ShowFinalValue(card);
        if (CurrentLevel != card.Level)
            LevelUpObservers?.Invoke(true);
        FinishedObservers?.Invoke(true);
        return true;
    }

    public void Destroy()
    {
        expRes.ClearObservers();
        (owner, slider) = (null, null);
        (ChangedDisplayLevelObservers, FinishedObservers, ValueChangeObservers) = (null, null, null);
        (SetLevelEmptyObservers, SetLevelObservers, LevelUpObservers) = (null, null, null);
    }

    private void SetToLevel(int level, bool isRestartGauge)
    {
        CurrentLevel = level;
        if (level <= card!.CurrentMaxLevel + (isRestartGauge ? 1 : 0))
        {
            var start = card.GetNeedExpByLevel(level);
            expRes.Initialize(card.GetNeedExpByLevel(level + 1) - start, isRestartGauge ? 0 : oldExp - start);
            SetLevelObservers?.Invoke(level, card.CurrentMaxLevel);
        }
        ChangedDisplayLevelObservers?.Invoke(level);
    }

    /// <summary>Starts the next level if the bar is full. Ends the animation when it has reached the card's experience.</summary>
    /// <returns>False when the card's highest level is displayed, because the bar no longer moves then.</returns>
    private bool TryAdvance(Card card)
    {
        if (card.IsMaxLevel && CurrentLevel == card.Level)
        {
            Finish(card);
            return false;
        }
        if (expRes.EffectAmount == expRes.MaxAmount)
        {
            SetToLevel(CurrentLevel + 1, true);
            LevelUpObservers?.Invoke(false);
        }
        var target = card.Exp - card.GetNeedExpByLevel(CurrentLevel);
        if (expRes.Amount < target)
            expRes.Add(target - expRes.Amount, ResourceChangeReason.UNKNOWN, logIfMax: false);
        if (target == expRes.EffectAmount)
            Finish(card);
        return true;
    }

    private void Finish(Card card)
    {
        if (IsFinished)
            return;
        // The animation can stop up to half a point of experience too early.
        ShowFinalValue(card);
        FinishedObservers?.Invoke(oldLevel != card.Level);
        IsFinished = true;
    }

    private void ShowFinalValue(Card card) => slider!.Value = card.IsMaxLevel ? 1 : card.GetExpRate();

    private void OnValueChange(BaseResource resource)
    {
        ValueChangeObservers?.Invoke(resource);
        if (slider.Exists())
            slider.Value = CurrentLevel < 0 ? 0 : CurrentLevel >= card!.CurrentMaxLevel ? 1 : resource.GetEffectCurrentRate();
    }
}
