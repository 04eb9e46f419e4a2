namespace Tovari;

/// <summary>The values of a map element for the UI, which doesn't show values that are −1 or null.</summary>
public class BuildingInfo
{
    public int hp = -1;
    public int maxLevelHp = -1;
    public int maxMana = -1;

    /// <summary>Damage per second or, for <see cref="AirDefenseTrap"/> and <see cref="TrapBall"/>, per hit.</summary>
    public int attackDamage = -1;

    public int maxLevelAttackDatame = -1;
    public int maxAttackDamage = -1;
    public int resourcePerHour = -1;
    public int resourceAmount = -1;
    public int maxResourceAmount = -1;

    // Ranges are in cells of the map. The UI shows half of each number, because it counts blocks of 2 × 2 cells.
    public int minAttackRange = -1;
    public int maxAttackRange = -1;
    public int damageRange = -1;
    public int TriggerRadius = -1;

    /// <summary>Capacity for units, measured by their mana cost.</summary>
    public int maxCost = -1;

    /// <summary>Part of <see cref="maxCost"/> that is in use. For a spell laboratory, the number of its spells.</summary>
    public int curCost = -1;

    /// <summary>Maximum number of spells.</summary>
    public int maxMagicCost = -1;

    /// <summary>Time after the start of the battle at which the units come out, in seconds.</summary>
    public int launchTime = -1;

    public int summonCount = -1;
    public ResourceType? resourceTypes;
    public CardBranch? branch;
    public DamageType? damageType;
    public AttackTargetMode? targetMode;
    public PriorityTarget? priorityTarget;

    /// <summary>Minimum time between two activations of a fountain, in frames of the simulation.</summary>
    public int fireTime = -1;

    /// <summary>Strength of the reinforcements, in percent.</summary>
    public int parameterPercentage = -1;

    /// <summary>Maximum number of reinforcements in one battle.</summary>
    public int squadNumber = -1;

    /// <summary>Number of stored reinforcements.</summary>
    public int unitCount = -1;
}

public enum DamageType
{
    Single,
    Multi,
}

public enum AttackTargetMode
{
    Ground,
    Air,
    Both,
}

public enum PriorityTarget
{
    All,
}
