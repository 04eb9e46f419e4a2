namespace Tovari;

/// <summary>The unit's stats, which skills, spells and other units can change, and the timing of its ability.</summary>
public partial class Unit
{
    public const int ABILITY_SPEED_VALUE_MAX = 1600;
    public const int VELOCITY_VALUE_MAX = 99;
    public const int ABILITY_RANGE_VALUE_MAX = 31;
    public const int TARGET_RANGE_VALUE_MAX = 99;

    /// <summary>In cells. Units with a longer range reach the whole field.</summary>
    private const int LARGEST_LIMITED_RANGE = 30;

    // Values of AbilityWait and AbilityStartup at normal attack speed, in frames.
    private readonly int cardAbilityWait;
    private readonly int cardAbilityStartup;

    /// <summary>Cache of <see cref="AbilityWait"/> and <see cref="AbilityStartup"/> for the given attack speed.</summary>
    private (int Speed, int Wait, int Startup) abilityTiming;

    /// <summary>
    /// Value of <see cref="Time"/> at the last use of the ability; −1 if the unit hasn't used it yet or has walked since. Adjusted when the attack
    /// speed changes.
    /// </summary>
    private int lastAbilityTime = -1;

    /// <summary>Remaining frames of the windup, which precedes the first use of the ability. Starts again when the unit moves.</summary>
    private int remainingAbilityStartup;

    private int beforeAbilitySpeedValue = 100;
    private int beforeAbilityStartup;

    /// <summary>Damage, healing or the percentage of a buff, depending on the unit's ability.</summary>
    public RaisableValue AbilityValue { get; }

    /// <summary>Attack speed, in percent of the speed that the card defines.</summary>
    public RaisableValue AbilitySpeedValue { get; }

    /// <summary>Walking speed, in 1/256 cell per frame.</summary>
    public RaisableValue VelocityValue { get; }

    /// <summary>Range in cells; 31 stands for the whole field.</summary>
    public RaisableValue AbilityRangeValue { get; }

    public RaisableValue AbilityDefenceValue { get; }

    /// <summary>Radius of a hit in cells; 0 for hits on the target only.</summary>
    public RaisableValue TargetRangeValue { get; }

    public SpecificAttackValue SpecificAttackValue { get; }

    public FixedPoint Velocity => FixedPoint.CreateFromRaw(VelocityValue.Value);

    public int MaxRange => AbilityRangeValue.Value;

    public int MinRange { get; }

    public bool IsGlobalRange => MaxRange > LARGEST_LIMITED_RANGE;

    public int TargetRange => TargetRangeValue.Value;

    public int SubAbilityValue => card.SubAbilityValue;

    public bool IsOnAbilityRageRaiser => AbilityValue.IsBuffed;

    /// <summary>Frames between two uses of the ability.</summary>
    public int AbilityWait => GetAbilityTiming().Wait;

    /// <summary>Length of the windup in frames.</summary>
    public int AbilityStartup => GetAbilityTiming().Startup;

    /// <summary>Frames since <see cref="lastAbilityTime"/>. During the windup the remaining frames, as a negative number.</summary>
    public int AbilityProgress => remainingAbilityStartup > 0 ? -remainingAbilityStartup : Time - lastAbilityTime;

    /// <summary>Remaining wait for the ability, in frames.</summary>
    public int TimeToAbility => AbilityProgress < 0 ? -AbilityProgress : AbilityWait - AbilityProgress;

    public bool IsReadyAbility => (lastAbilityTime == -1 || lastAbilityTime + AbilityWait < Time) && remainingAbilityStartup < 2;

    /// <summary>Returns a radius that grows with the strength of the ability, in cells.</summary>
    public static int GetAbilityIncreasedTargetRange(CardType type, int abilityValue) => abilityValue / 10 + type.TargetRange;

    public int GetAbilityIncreasedTargetRange() => GetAbilityIncreasedTargetRange(type, AbilityValue.BaseValue);

    /// <summary>Starts the wait for the next use of the ability, without using it.</summary>
    public void ForceAbilityUse() => (lastAbilityTime, mustStopResting) = (Time, true);

    private (int Speed, int Wait, int Startup) GetAbilityTiming()
    {
        var speed = AbilitySpeedValue.Value;
        if (speed != abilityTiming.Speed)
            abilityTiming = (speed, cardAbilityWait * 100 / speed, cardAbilityStartup * 100 / speed);
        return abilityTiming;
    }

    private void OnRageChange(Raiser.EffectParams effectParams) => CalculateDestination();

    private void OnChangeAbilityValue(bool isInvalid) => isNeedInvalidBuffEffect |= isInvalid;

    private void OnChangeVelocity(bool isInvalid) => isNeedInvalidBuffEffect |= isInvalid;

    private void CalculateDestination(bool isInvalid) => CalculateDestination();

    /// <summary>Adjusts the wait for the unit's next attack to the new speed. The share that has already passed stays the same.</summary>
    private void OnChangeAbilitySpeed(bool isInvalid)
    {
        isNeedInvalidBuffEffect |= isInvalid;
        mustStopResting = true;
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
