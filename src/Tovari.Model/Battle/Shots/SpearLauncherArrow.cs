namespace Tovari;

/// <summary>An arrow that hits the first living attacker on its way. After that it flies on without doing damage.</summary>
public class SpearLauncherArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    protected override void HitUnits(IEnumerable<Unit> nearbyUnits)
    {
        if (nearbyUnits.FirstOrDefault(static unit => unit.IsAlive) is not { } first)
            return;
        DamageObservers.Execute(first);
        OnGoal();
    }
}

/// <summary>
/// An arrow that pierces: it hits each attacker on its way once. Not in use: a <see cref="Ballista"/> fires an <see cref="Arrow"/>.
/// </summary>
public class BallistaArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    private readonly HashSet<FieldElement> dealDamageElements = [];

    protected override void HitUnits(IEnumerable<Unit> nearbyUnits)
    {
        // Copied because units that die are removed from the list.
        foreach (var unit in nearbyUnits.ToList())
        {
            if (dealDamageElements.Add(unit))
                DamageObservers.Execute(unit);
        }
    }
}
