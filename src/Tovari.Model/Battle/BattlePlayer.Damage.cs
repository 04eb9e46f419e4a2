namespace Tovari;

/// <summary>
/// Counts the damage that the attacker deals, which is his score, and the damage that he takes, which makes his reinforcements available.
/// </summary>
public partial class BattlePlayer
{
    private const int FULL_PERCENTAGE = 100;

    private int reinforcementRequiredDamage;

    public event Action? ChangedDamagePercentageObservers;

    public event Action<int>? OnUpdateTotalDamageScoreObservers;

    /// <summary>Damage taken by the attacker's headquarters and the units of his cards. Units that skills have summoned don't count.</summary>
    public int TotalDamage { get; set; }

    /// <summary>Progress towards the reinforcements, in percent. They are available at 100.</summary>
    public int DamagePercentage { get; set; }

    /// <param name="damage">The hit points lost.</param>
    public void AddDamageScore(FieldElement? attacker, FieldElement damagedElement, int damage)
    {
        if (damage == 0 || damagedElement is HQ or Unit { BattleSide: BattleSide.Attacker })
            return;
        if (attacker is Unit unit)
            BattleResult.AddTotalDamageScore(unit.Card.Type, damage);
        else
            BattleResult.AddTotalDamageScore(damage);
        OnUpdateTotalDamageScoreObservers?.Invoke(BattleResult.TotalDamageScore);
    }

    public void OnDamage(int damage)
    {
        if (damage < 1)
            return;
        TotalDamage += damage;
        if (DamagePercentage == FULL_PERCENTAGE)
            return;
        var percentage = reinforcementRequiredDamage == 0
            ? 0
            : (int)Math.Min(FULL_PERCENTAGE, (long)TotalDamage * FULL_PERCENTAGE / reinforcementRequiredDamage);
        if (percentage == DamagePercentage)
            return;
        DamagePercentage = percentage;
        ChangedDamagePercentageObservers?.Invoke();
    }

    public void UpdateReinforcementRequiredDamage() =>
        reinforcementRequiredDamage = AttackerPlayer.TutorialData.IsNotOver
            ? AttackerPlayer.GetTutorialReinforcementDamage()
            : AttackerPlayer.GetAvailableReinforcementDamage();
}
