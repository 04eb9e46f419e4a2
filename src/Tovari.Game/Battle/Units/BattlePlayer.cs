/*
 * Brings together the two fields, the attacker, the team, the scheduler and the status and result
 * of one battle, and offers the operations on mana, skill power and damage that the battle's logic
 * calls. Mana can only be read from outside, while skill power and the damage figures are plain
 * properties that others may set. Views and other listeners follow the changes through the
 * observer events.
 */
namespace Tovari;

/// <summary>Drives one battle, and keeps what the attacker has to spend in it.</summary>
public partial class BattlePlayer
{
    public BattlePlayer(Scheduler scheduler, EventRecorder? eventRecorder, Field field, Player attackerPlayer, Team team, int rngSeed,
        BattleMode battleMode, BonusCampaignInfo? bonusCampaignInfo, DateTime multiSearchedTime) => throw new NotImplementedException();

    /// <summary>
    /// This event and those below start with an empty handler, so they can be raised with no null
    /// check before anyone has subscribed.
    /// </summary>
    public event Action ManaChangeObservers = static () => { };
    public event Action<Card> SummonCountChangeObservers = static _ => { };
    /// <summary>
    /// Passes a set, so a unit that moved several times is in it once. Listeners receive the set
    /// itself and not a copy, so they shouldn't change it.
    /// </summary>
    public event Action<HashSet<Unit>> UnitsMovedObservers = static _ => { };
    public event Action<int> ChangeSkillPowerObservers = static _ => { };
    public event Action<Card> SummonUnitsObservers = static _ => { };
    public event Action ChangedDamagePercentageObservers = static () => { };
    public event Action<int> OnUpdateTotalDamageScoreObservers = static _ => { };

    /// <summary>The cut-in of a skill ended. Its view fires it.</summary>
    public ActionWrapper EndCutinObservers = new();

    public Field Field => throw new NotImplementedException();
    public Field AttackerField => throw new NotImplementedException();
    public Player AttackerPlayer => throw new NotImplementedException();
    public Team Team => throw new NotImplementedException();
    public BattleMode BattleMode => throw new NotImplementedException();
    public Scheduler Scheduler => throw new NotImplementedException();
    public BattleStatus BattleStatus => throw new NotImplementedException();
    public BattleResult BattleResult => throw new NotImplementedException();
    public EventRecorder EventRecorder => throw new NotImplementedException();
    /// <summary>
    /// Stays −1 until it is set, which keeps stage id 0 distinct from no stage.
    /// </summary>
    public int SingleStageId { get; set; } = -1;
    public int Mana => throw new NotImplementedException();
    public int MaxMana => throw new NotImplementedException();
    /// <summary>
    /// The setter only stores the number. It doesn't raise ChangeSkillPowerObservers and doesn't
    /// hold the value to MaxSkillPower.
    /// </summary>
    public int SkillPower { get; set; }
    public int MaxSkillPower { get; set; }
    /// <summary>
    /// Uses at least and not equals, so 120 of 100 still counts as full. While both values are at
    /// their default of 0 it is true as well, so set MaxSkillPower before relying on it.
    /// </summary>
    public bool IsFullSkillPower => SkillPower >= MaxSkillPower;
    /// <summary>
    /// Setting this or DamagePercentage raises no event by itself; their observers have to be told
    /// separately.
    /// </summary>
    public int TotalDamage { get; set; }
    public int DamagePercentage { get; set; }

    public void LogicUpdate() => throw new NotImplementedException();
    public bool UseMana(int n) => throw new NotImplementedException();
    public void AddMana(int n) => throw new NotImplementedException();
    public bool CanSummon(Card card) => throw new NotImplementedException();
    public int CalculateSkillPower(int value, AbilityEnemyCategory enemyCategory) => throw new NotImplementedException();
    public SkillPowerEffectType CalculateSkillEffectPower(SkillPowerEffectType value, AbilityEnemyCategory enemyCategory) => throw new NotImplementedException();
    public void AddSkillPower(int value, AbilityEnemyCategory enemyCategory) => throw new NotImplementedException();
    /// <summary>
    /// Returns nothing, unlike UseMana with its bool, so a caller that needs to know whether the
    /// cost is covered has to compare it with SkillPower first.
    /// </summary>
    public void UseSkillPower(int cost) => throw new NotImplementedException();
    public void RegisterMovedUnit(Unit unit) => throw new NotImplementedException();
    /// <summary>
    /// The attacker may be null, for damage that no element on the field dealt; the damaged element
    /// is required.
    /// </summary>
    public void AddDamageScore(FieldElement? attacker, FieldElement damagedElement, int damage) => throw new NotImplementedException();
    public void UpdateReinforcementRequiredDamage() => throw new NotImplementedException();
    public void OnDamage(int damage) => throw new NotImplementedException();
}
