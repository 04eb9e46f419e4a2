namespace Tovari;

/// <summary>Hits the first attacker that it touches, and flies on without harm.</summary>
public class SpearLauncherArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    protected override void Touch(IEnumerable<Unit> touched)
    {
        if (touched.FirstOrDefault(static unit => unit.IsAlive) is not { } first)
            return;
        DamageObservers.Execute(first);
        OnGoal();
    }
}

/// <summary>Pierces: it hits every attacker on its way once.</summary>
public class BallistaArrow(
    Field field, FieldElement unit, VectorFixedPoint3 source, VectorFixedPoint3 destination, int damageRange, FixedPoint speed)
    : SearchingArrow(field, unit, source, destination, damageRange, speed)
{
    private readonly HashSet<FieldElement> dealDamageElements = [];

    protected override void Touch(IEnumerable<Unit> touched)
    {
        // A copy: whoever falls leaves the side's list.
        foreach (var unit in touched.ToList())
        {
            if (dealDamageElements.Add(unit))
                DamageObservers.Execute(unit);
        }
    }
}
