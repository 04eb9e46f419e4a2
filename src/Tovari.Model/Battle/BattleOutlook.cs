namespace Tovari;

/// <summary>
/// Predicts whether the attacker can still win a star. Call <see cref="Update"/> once a second, because it measures the damage between calls.
/// </summary>
public class BattleOutlook(BattlePlayer battle)
{
    /// <summary>Period over which the damage is averaged, in seconds: about the time that platoons need to reach a town.</summary>
    private const int Window = 30;

    private readonly Queue<int> damages = new();
    private bool hasFought;

    public enum Prospect
    {
        Open,

        /// <summary>The attacker has no units on the field, but can still get new ones.</summary>
        NobodyFights,

        /// <summary>The units on the field are too weak to win a star in the time left.</summary>
        TooFew,
    }

    public Prospect Update()
    {
        var damage = battle.BattleResult.TotalDamageScore;
        damages.Enqueue(damage);
        var before = damages.Count > Window ? damages.Dequeue() : -1;
        if (battle.Field.Units[BattleSide.Attacker].Count == 0)
            return hasFought ? Prospect.NobodyFights : Prospect.Open;
        hasFought = true;
        if (before < 0 || battle.BattleResult.Won)
            return Prospect.Open;
        // Assumes twice the current rate of damage, to avoid warning a player who could still win.
        var expected = 2L * (damage - before) * battle.BattleStatus.FramesLeft / (Window * Scheduler.FIXED_FPS);
        return expected < GetDamageToStar() ? Prospect.TooFew : Prospect.Open;
    }

    /// <summary>
    /// Returns the damage still needed for the first star: the remaining hit points of the castle, or of the weakest buildings that must fall for 50
    /// percent destruction, whichever is less.
    /// </summary>
    private int GetDamageToStar()
    {
        var field = battle.Field;
        var standing = field.MapElements.Where(element => element.IsAlive && field.RelateBreakPercent(element, false)).Select(static element => element.Hp).Order().ToList();
        var missing = (field.GetBreakableBuildingNumber() * (50 - battle.BattleResult.CurrentValue) + 99) / 100;
        return Math.Min(field.Castle!.Hp, standing.Take(missing).Sum());
    }
}
