namespace Tovari;

/// <summary>
/// Predicts whether the attacker can still win a star. Call <see cref="Update"/> once a second, because it measures time by the number of calls.
/// </summary>
public class BattleOutlook(BattlePlayer battle)
{
    /// <summary>Period over which the damage is averaged, in seconds. <see cref="Prospect.TooWeak"/> isn't returned before it has passed.</summary>
    private const int AveragingSeconds = 30;

    private readonly Queue<int> pastDamageTotals = new();
    private bool hasFought;

    public enum Prospect
    {
        /// <summary>The attacker has won a star or may still win one, or it is too early for a prediction.</summary>
        Undecided,

        /// <summary>The attacker has no units on the field any more.</summary>
        NoUnits,

        /// <summary>The units on the field are too weak to win a star in the time left.</summary>
        TooWeak,
    }

    public Prospect Update()
    {
        var damage = battle.BattleResult.TotalDamageScore;
        pastDamageTotals.Enqueue(damage);
        var damageBefore = pastDamageTotals.Count > AveragingSeconds ? pastDamageTotals.Dequeue() : -1;
        if (battle.Field.Units[BattleSide.Attacker].Count == 0)
            return hasFought ? Prospect.NoUnits : Prospect.Undecided;
        hasFought = true;
        if (damageBefore < 0 || battle.BattleResult.Won)
            return Prospect.Undecided;
        // Assumes twice the current rate of damage, to avoid warning a player who could still win.
        var expected = 2L * (damage - damageBefore) * battle.BattleStatus.FramesLeft / (AveragingSeconds * Scheduler.FIXED_FPS);
        return expected < GetDamageNeededForStar() ? Prospect.TooWeak : Prospect.Undecided;
    }

    /// <summary>
    /// Returns the damage still needed for the first star: the remaining hit points of the castle, or of the weakest buildings that must fall for 50
    /// percent destruction, whichever is less.
    /// </summary>
    private int GetDamageNeededForStar()
    {
        var field = battle.Field;
        var hitPoints = field.MapElements.Where(element => element.IsAlive && field.RelateBreakPercent(element, false)).Select(static element => element.Hp).Order().ToList();
        var neededCount = (field.GetBreakableBuildingNumber() * (50 - battle.BattleResult.CurrentValue) + 99) / 100;
        return Math.Min(field.Castle!.Hp, hitPoints.Take(neededCount).Sum());
    }
}
