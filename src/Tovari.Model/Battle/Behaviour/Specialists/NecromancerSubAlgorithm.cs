namespace Tovari;

/// <summary>Summons a group of units, and fills it up again when only half of them are left.</summary>
public class NecromancerSubAlgorithm : SummonerSubAlgorithm
{
    // Frames before the first new unit of a group appears, and between the following ones. The summoner stands still.
    private const int FRAMES_OF_RITUAL = 75;
    private const int FRAMES_PER_CHILD = 5;

    private static readonly int[] pseudoRandomX = [-1, 2, 1, -2, 1, 1, -2];
    private static readonly int[] pseudoRandomY = [1, -1, 2, -1, -2, 2, -1, 2, 1, -1, -2];

    private readonly HashSet<Unit> children = [];
    private int timer = FRAMES_OF_RITUAL;

    private int UNIT_COUNT => unit.SubAbilityValue;

    public override void Initialize(Algorithm parent, Unit unit)
    {
        base.Initialize(parent, unit);
        RegisterOnUnitDead(OnUnitDead);
    }

    /// <summary>The unit stands still while it summons others.</summary>
    public override SubAlgorithmState LogicUpdate()
    {
        if (timer < 1)
            return SubAlgorithmState.None;
        if (--timer == 0)
            TryCreateChild();
        return SubAlgorithmState.Stop;
    }

    private void TryCreateChild()
    {
        var missing = UNIT_COUNT - children.Count;
        if (missing < 1)
            return;
        children.Add(SummonChild(unit.Field, unit.MapPosition, childCard, unit.BattleSide, ref posCounter, true, pseudoRandomX, pseudoRandomY));
        if (missing > 1)
            timer = FRAMES_PER_CHILD;
    }

    private void OnUnitDead(Unit dead)
    {
        if (children.Remove(dead) && timer <= 0 && children.Count <= UNIT_COUNT / 2)
            timer = FRAMES_OF_RITUAL;
    }
}
