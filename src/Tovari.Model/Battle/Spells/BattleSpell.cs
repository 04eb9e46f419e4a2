namespace Tovari;

/// <summary>A spell that was cast. It works at once, then in a rhythm, until it ends itself or the field goes.</summary>
public class BattleSpell : IDestroyable
{
    public BattleSpell(Field field, Spell spell, VectorFixedPoint2 position)
    {
        (Field, Spell) = (field, spell);
        // The building may have fallen in the frame in which the player chose it.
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
        // Also a spell that ended since the last time is noticed here.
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
