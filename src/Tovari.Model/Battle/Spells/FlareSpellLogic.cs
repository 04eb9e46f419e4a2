namespace Tovari;

/// <summary>
/// Makes the attacker's units in the area attack one building until it is destroyed or the spell ends. Only affects units with the role Attacker.
/// </summary>
public class FlareSpellLogic(BattleSpell battleSpell) : SpellLogic(battleSpell)
{
    private readonly List<OverrideAttackerAlgorithm> flareAlgorithms = [];
    private MapElement? target;

    protected override void StartSpellInternal()
    {
        target = Field.GetMapElement<MapElement>(battleSpell.Position);
        if (target is not { Hp: > 0 })
        {
            target = null;
            Destroy();
            return;
        }
        playerRangeUnitsCache.AddUnitObservers += OnEnter;
        foreach (var unit in playerRangeUnitsCache.Units)
            Redirect(unit);
        target.DestroyObservers += Destroy;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (target == null)
            return;
        playerRangeUnitsCache.AddUnitObservers -= OnEnter;
        target.DestroyObservers -= Destroy;
        foreach (var algorithm in flareAlgorithms)
            algorithm.EndOverrideAlgorithm(true);
        flareAlgorithms.Clear();
    }

    /// <summary>
    /// Called when a unit enters the area. Unlike the start of the spell, this doesn't replace a temporary behaviour that the unit already has.
    /// </summary>
    private void OnEnter(Unit unit)
    {
        if (unit.Algorithm is not OverrideAttackerAlgorithm)
            Redirect(unit);
    }

    private void Redirect(Unit unit)
    {
        if (unit.Card.Type.Role == CardRole.Attacker)
            flareAlgorithms.Add(new OverrideAttackerAlgorithm(unit, new FlareAlgorithm(unit, target!)));
    }
}
