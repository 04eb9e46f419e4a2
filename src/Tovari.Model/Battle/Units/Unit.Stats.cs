namespace Tovari;

/// <summary>The values that skills, spells and other units change, and the rhythm of the unit's ability.</summary>
public partial class Unit
{
    public const int ABILITY_SPEED_VALUE_MAX = 1600;
    public const int VELOCITY_VALUE_MAX = 99;
    public const int ABILITY_RANGE_VALUE_MAX = 31;
    public const int TARGET_RANGE_VALUE_MAX = 99;

    private const int LARGEST_LIMITED_RANGE = 30;

    // Read from the card once: units ask for them in every frame.
    private readonly int abilityWait;
    private readonly int abilityStartup;

    /// <summary>Both at the speed that they were last asked for.</summary>
    private (int Speed, int Wait, int Startup) rhythm;

    /// <summary>Frame of the last ability since the unit last walked; −1 for none.</summary>
    private int lastAbilityTime = -1;

    /// <summary>Frames of winding up before the first ability after a walk.</summary>
    private int remainingAbilityStartup;

    private int beforeAbilitySpeedValue = 100;
    private int beforeAbilityStartup;

    /// <summary>Damage or healing.</summary>
    public RaisableValue AbilityValue { get; }

    /// <summary>Percent of the card's pace.</summary>
    public RaisableValue AbilitySpeedValue { get; }

    /// <summary>1/256 cell a frame.</summary>
    public RaisableValue VelocityValue { get; }

    /// <summary>Reach in cells; 31 is the whole field.</summary>
    public RaisableValue AbilityRangeValue { get; }

    public RaisableValue AbilityDefenceValue { get; }

    /// <summary>Radius of a hit in cells; 0 hits the target alone.</summary>
    public RaisableValue TargetRangeValue { get; }

    public SpecificAttackValue SpecificAttackValue { get; }

    public FixedPoint Velocity => FixedPoint.CreateFromRaw(VelocityValue.Value);

    public int MaxRange => AbilityRangeValue.Value;

    public int MinRange { get; }

    public bool IsGlobalRange => MaxRange > LARGEST_LIMITED_RANGE;

    public int TargetRange => TargetRangeValue.Value;

    public int SubAbilityValue => card.SubAbilityValue;

    public bool IsOnAbilityRageRaiser => AbilityValue.IsBuffed;

    /// <summary>Frames between two abilities.</summary>
    public int AbilityWait => GetRhythm().Wait;

    public int AbilityStartup => GetRhythm().Startup;

    /// <summary>Frames since the last ability; negative while the unit winds up.</summary>
    public int AbilityProgress => remainingAbilityStartup > 0 ? -remainingAbilityStartup : Time - lastAbilityTime;

    /// <summary>Frames until the next ability.</summary>
    public int TimeToAbility => AbilityProgress < 0 ? -AbilityProgress : AbilityWait - AbilityProgress;

    public bool IsReadyAbility => (lastAbilityTime == -1 || lastAbilityTime + AbilityWait < Time) && remainingAbilityStartup < 2;

    /// <summary>The radius that a strong ability reaches around its target.</summary>
    public static int GetAbilityIncreasedTargetRange(CardType type, int abilityValue) => abilityValue / 10 + type.TargetRange;

    public int GetAbilityIncreasedTargetRange() => GetAbilityIncreasedTargetRange(type, AbilityValue.BaseValue);

    public void ForceAbilityUse() => (lastAbilityTime, mustDecide) = (Time, true);

    private (int Speed, int Wait, int Startup) GetRhythm()
    {
        var speed = AbilitySpeedValue.Value;
        if (speed != rhythm.Speed)
            rhythm = (speed, abilityWait * 100 / speed, abilityStartup * 100 / speed);
        return rhythm;
    }

    private void OnRageChange(Raiser.EffectParams effectParams) => CalculateDestination();

    private void OnChangeAbilityValue(bool isInvalid) => isNeedInvalidBuffEffect |= isInvalid;

    private void OnChangeVelocity(bool isInvalid) => isNeedInvalidBuffEffect |= isInvalid;

    private void CalculateDestination(bool isInvalid) => CalculateDestination();

    /// <summary>What has passed of the running wait keeps its share of the whole.</summary>
    private void OnChangeAbilitySpeed(bool isInvalid)
    {
        isNeedInvalidBuffEffect |= isInvalid;
        mustDecide = true;
        var speed = AbilitySpeedValue.Value;
        var startup = AbilityStartup;
        if (remainingAbilityStartup >= 1)
            remainingAbilityStartup = startup - (beforeAbilityStartup - remainingAbilityStartup) * beforeAbilitySpeedValue / speed;
        else if (lastAbilityTime != -1)
            lastAbilityTime = Time - beforeAbilitySpeedValue * (Time - lastAbilityTime) / speed;
        (beforeAbilitySpeedValue, beforeAbilityStartup) = (speed, startup);
    }

    private void OnChangeAbilityRange(bool isInvalid)
    {
        isNeedInvalidBuffEffect |= isInvalid;
        gridPathFinderController!.SetRange(MaxRange);
        TryEnqueueRecalculableAlgorithm();
    }

    private void DestroyStats()
    {
        AbilityValue.BuffEffectObservers -= OnRageChange;
        AbilityValue.ChangeValueObservers -= OnChangeAbilityValue;
        VelocityValue.ChangeValueObservers -= CalculateDestination;
        VelocityValue.ChangeValueObservers -= OnChangeVelocity;
        AbilitySpeedValue.ChangeValueObservers -= OnChangeAbilitySpeed;
        AbilityRangeValue.ChangeValueObservers -= OnChangeAbilityRange;
        AbilityValue.Destroy();
        AbilityDefenceValue.Destroy();
        VelocityValue.Destroy();
        AbilitySpeedValue.Destroy();
        AbilityRangeValue.Destroy();
        TargetRangeValue.Destroy();
        SpecificAttackValue.Destroy();
    }
}
