using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Fills a bar from the experience that a card had to what it has now, level by level. Its owner calls <see cref="Update"/>
/// sixty times a second.
/// </summary>
public class CardExperienceGaugeComponent
{
    /// <summary>As large as the shown level; its display runs after its amount, and the bar with it.</summary>
    private readonly BaseResource expRes = new(ResourceType.Exp);

    private SceneObject? owner;
    private ProgressBar? slider;
    private Card? card;
    private int oldExp = -1;
    private int oldLevel = -1;

    /// <summary>Told with the shown level.</summary>
    public event Action<int>? ChangedDisplayLevelObservers;

    /// <summary>Told whether the card has come to another level.</summary>
    public event Action<bool>? FinishedObservers;

    public event Action<BaseResource>? ValueChangeObservers;
    public event Action? SetLevelEmptyObservers;

    /// <summary>The shown level and the highest one.</summary>
    public event Action<int, int>? SetLevelObservers;

    /// <summary>Told whether it was skipped to.</summary>
    public event Action<bool>? LevelUpObservers;

    /// <summary>−1 without a card.</summary>
    public int CurrentLevel { get; private set; } = -1;

    public bool IsFinished { get; set; }

    public void AwakeProcess(SceneObject owner, ProgressBar slider)
    {
        (this.owner, this.slider, IsFinished) = (owner, slider, false);
        expRes.AddEffectObserver(OnValueChange);
    }

    /// <param name="hideEmpty">Hides the owner when there is no card.</param>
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
        if (card != null && !Follow(card))
            return;
        expRes.LogicUpdate();
    }

    /// <returns>False when it was at its end.</returns>
    public bool Skip()
    {
        if (IsFinished || card == null)
            return false;
        IsFinished = true;
        slider!.Value = card.IsMaxLevel ? 1 : card.GetExpRate();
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

    /// <returns>False when there is nothing more to move.</returns>
    private bool Follow(Card card)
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
            expRes.Add(target - expRes.Amount, ResourceChangeReason.UNKNOWN, "", false, -1, "");
        if (target == expRes.EffectAmount)
            Finish(card);
        return true;
    }

    private void Finish(Card card)
    {
        if (IsFinished)
            return;
        FinishedObservers?.Invoke(oldLevel != card.Level);
        IsFinished = true;
    }

    private void OnValueChange(BaseResource resource)
    {
        ValueChangeObservers?.Invoke(resource);
        if (slider.Exists())
            slider.Value = CurrentLevel < 0 ? 0 : CurrentLevel >= card!.CurrentMaxLevel || resource.MaxAmount == 0 ? 1 : (float)resource.EffectAmount / resource.MaxAmount;
    }
}
