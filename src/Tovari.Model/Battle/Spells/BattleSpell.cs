namespace Tovari;

/// <summary>A spell that was cast. It is updated at regular intervals until it ends or the field's view is closed.</summary>
public class BattleSpell : IDestroyable
{
    public BattleSpell(Field field, Spell spell, VectorFixedPoint2 position)
    {
        (Field, Spell) = (field, spell);
        // The building that the player selected may already have been destroyed.
        Position = SpellType.IsMapElementSpell && field.GetMapElement<MapElement>(position) is { } target
            ? target.GetCenterPosition()
            : new VectorFixedPoint2(position.x.ToInt(), position.y.ToInt());
        SpellLogic = SpellType.CreateSpellLogic(this);
    }

    public event Action? DestroyObservers;

    public event Action<BattleSpell>? EndMagicEffectObservers;

    public ActionWrapper<BattleSpell> StartMagicObservers { get; set; } = new();

    public ActionWrapper<BattleSpell> EndMagicObservers { get; set; } = new();

    public Spell Spell { get; }

    public SpellType SpellType => Spell.SpellType;

    public SpellLogic SpellLogic { get; }

    public Field Field { get; }

    public VectorFixedPoint2 Position { get; }

    public RangeCondition RangeCondition => new() { Position = Position, RangeMax = SpellType.Area };

    public void Execute()
    {
        Field.DestroyObservers += OnDestroy;
        SpellLogic.StartSpell();
        Field.Scheduler!.AddTask(SpellType.ProcessTimeSpan, Process);
        StartMagicObservers.Execute(this);
    }

    private void Process()
    {
        SpellLogic.ProcessLogic();
        // The spell can also have ended before this call, for example because its target was destroyed.
        if (SpellLogic.IsProcessEnd)
            OnDestroy();
    }

    private void OnDestroy()
    {
        Field.DestroyObservers -= OnDestroy;
        Field.SafeRemoveTask(Process);
        SpellLogic.Destroy();
        EndMagicObservers.Execute(this);
        EndMagicEffectObservers?.Invoke(this);
        EndMagicEffectObservers = null;
        DestroyObservers?.Invoke();
    }
}
