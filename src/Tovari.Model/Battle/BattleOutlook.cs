namespace Tovari;

/// <summary>What the attacker can still expect of a battle. It changes nothing: displays ask it once a second.</summary>
public class BattleOutlook(BattlePlayer battle)
{
    /// <summary>Seconds over which the pace is taken; platoons need about as many to reach a town.</summary>
    private const int Window = 30;

    private readonly Queue<int> damages = new();
    private bool hasFought;

    public enum Prospect
    {
        Open,

        /// <summary>Nobody fights, but cards wait in the bar.</summary>
        NobodyFights,

        /// <summary>Those who are on the field can't win a star in the time that remains.</summary>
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
        // At twice the pace: rather too late than a word against somebody who would have won.
        var expected = 2L * (damage - before) * battle.BattleStatus.FramesLeft / (Window * Scheduler.FIXED_FPS);
        return expected < GetDamageToStar() ? Prospect.TooFew : Prospect.Open;
    }

    /// <summary>The castle, or what is missing to half of the town, with its weakest buildings first.</summary>
    private int GetDamageToStar()
    {
        var field = battle.Field;
        var standing = field.MapElements.Where(element => element.IsAlive && field.RelateBreakPercent(element, false)).Select(static element => element.Hp).Order().ToList();
        var missing = (field.GetBreakableBuildingNumber() * (50 - battle.BattleResult.CurrentValue) + 99) / 100;
        return Math.Min(field.Castle!.Hp, standing.Take(missing).Sum());
    }
}
