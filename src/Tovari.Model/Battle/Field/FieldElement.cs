namespace Tovari;

/// <summary>The view of an element. It has no members, because the simulation doesn't use the view.</summary>
public interface IFieldComponent;

/// <summary>An object with a position on or above the field.</summary>
public interface IPositioned
{
    /// <summary>x and z are in cells, y is the height.</summary>
    VectorFixedPoint3 Position3d { get; }
}

/// <summary>An object that can shake the screen. Its name selects the settings of the shake.</summary>
public interface IScreenShakeOwner
{
    string ShakeName { get; }
}

/// <summary>A unit or map element. Stores the hit points, statuses and events that both have.</summary>
public abstract partial class FieldElement(int id = 0) : ModelBase(id), IPositioned, IDestroyable
{
    public const int MAX_ATTACK = 9999999;

    protected Field? field;
    protected int hp;
    private uint favoriteMask;

    /// <summary>Null if the element doesn't belong to a field.</summary>
    public virtual Field Field
    {
        get => this.field!;
        set => this.field = value;
    }

    /// <summary>The element's view. A clone shares it with the original.</summary>
    public IFieldComponent? Component { get; set; }

    /// <summary>Id of the field's owner; −1 for none.</summary>
    public virtual long UserId => this.field?.User?.Id ?? -1;

    public int Hp => hp;

    public bool IsAlive => hp > 0;

    public bool IsDamaged => hp < MaxHp;

    /// <summary>Damage that a single hit needs to destroy the element: its hit points plus its defence.</summary>
    public int JustKillDamage => hp + GetDefenceValue();

    public abstract int MaxHp { get; }

    public abstract BattleSide BattleSide { get; }

    /// <summary>Whether the element's sounds are played at a higher pitch.</summary>
    public abstract bool IsPitchUp { get; }

    public virtual AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.None;

    /// <summary>Skill power that the attacker gains for the destruction, before bonuses.</summary>
    public virtual int SkillPowerValue => 0;

    public virtual SkillPowerEffectType SkillPowerEffectType => SkillPowerEffectType.None;

    public int CalculateSkillPower => Field.BattlePlayer!.CalculateSkillPower(SkillPowerValue, EnemyCategory);

    public bool HasSkillPower => CalculateSkillPower > 0;

    public virtual WeakType? AttackType => null;

    public abstract VectorFixedPoint2 Position { get; }

    public abstract VectorFixedPoint3 Position3d { get; }

    public abstract VectorFixedPoint3 CenterPosition3d { get; }

    public abstract int MapPosition { get; }

    /// <summary>Height at which the element flies.</summary>
    public virtual FixedPoint FixedAltitude => FixedPoint.ZERO;

    public abstract VectorFixedPoint2 GetCenterPosition();

    public abstract int GetCenterPositionInt();

    /// <summary>Returns the cell of the element's body that is nearest to another cell.</summary>
    public abstract int GetNearestMapPosition(int sourcePosition);

    public abstract int GetFurthestMapPosition(int sourcePosition);

    public abstract VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition);

    public abstract VectorFixedPoint2 GetFurthestMapPositionFixed(int sourcePosition);

    /// <summary>Returns whether the target is weak against this element's attacks.</summary>
    public abstract bool CheckWeakTypeTarget(FieldElement target);

    /// <summary>
    /// Returns whether the element ignores a hit. Must be called only once per hit, because it can take a random number from the battle's generator.
    /// </summary>
    public virtual bool IsInvalidDamage() => false;

    public virtual int GetDefenceValue() => 0;

    /// <summary>Returns the number of hit points that damage always leaves.</summary>
    public virtual int GetMinHp() => 0;

    /// <summary>Returns a bit mask of <see cref="CardFavorite"/> values, for <see cref="IsFavorite"/>.</summary>
    public abstract uint CalculateFavoriteMask();

    public bool IsFavorite(CardFavorite favorite) => (favoriteMask & 1u << (int)favorite) != 0;

    /// <summary>Connects the element with its field, and removes the handlers of its destruction and fade-out.</summary>
    public void InitializeFieldElement(Field? field)
    {
        DestroyObservers = null;
        FadeOutObservers = new();
        if (this.field != null && this.field != field)
            throw new InvalidOperationException("Already initialized field");
        this.field = field;
    }

    public void ResetFieldElement() => field = null;

    public void InitializeHp() => hp = MaxHp;

    /// <summary>Initializes the state that every element needs in a battle, even one under construction.</summary>
    public virtual void InitializeMinimalBattleContext()
    {
        ClearBattleDelegates();
        if (this is not Unit)
            DealtDamageObservers = new();
        isStopped = 0;
        poisonDamage = 0;
        poisonTime = 0;
        invalidAbnormalTypes = [];
        hp = MaxHp;
        IsDefeatedByPoison = false;
        favoriteMask = CalculateFavoriteMask();
    }

    public virtual void InitializeBattleContext() => InitializeMinimalBattleContext();

    /// <summary>Returns the cells in a ring around the element's centre. The radii are in cells.</summary>
    public HashSet<int> CalculateRangePositions(int min, int max)
    {
        var map = Field.Map;
        var centre = map.GetXY(GetCenterPosition());
        var cells = new HashSet<int>();
        foreach (var offset in RangeMatrix.Get(min, max).GetDoubleSizeInRangeXYsArray())
        {
            var (x, y) = (centre.t1 + offset.x, centre.t2 + offset.y);
            if (map.IsOnMap(x, y))
                cells.Add(map.GetPosFromXY(x, y));
        }
        return cells;
    }
}
