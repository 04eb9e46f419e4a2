namespace Tovari;

/// <summary>The view object that shows an element. The simulation never looks into it.</summary>
public interface IFieldComponent;

/// <summary>What has a place over the field.</summary>
public interface IPositioned
{
    /// <summary>Cells in x and z, the height in y.</summary>
    VectorFixedPoint3 Position3d { get; }
}

/// <summary>Names the settings of a shake of the screen.</summary>
public interface IScreenShakeOwner
{
    string ShakeName { get; }
}

/// <summary>What stands on a field and can be fought.</summary>
public abstract partial class FieldElement(int id = 0) : ModelBase(id), IPositioned, IDestroyable
{
    public const int MAX_ATTACK = 9999999;

    protected Field? field;
    protected int hp;
    private uint favoriteMask;

    /// <summary>Null before the element is put on a field.</summary>
    public virtual Field Field
    {
        get => this.field!;
        set => this.field = value;
    }

    /// <summary>A clone shares it with its source.</summary>
    public IFieldComponent? Component { get; set; }

    /// <summary>The owner of the field; −1 for none.</summary>
    public virtual long UserId => this.field?.User?.Id ?? -1;

    public int Hp => hp;

    public bool IsAlive => hp > 0;

    public bool IsDamaged => hp < MaxHp;

    /// <summary>The smallest hit that kills.</summary>
    public int JustKillDamage => hp + GetDefenceValue();

    public abstract int MaxHp { get; }

    public abstract BattleSide BattleSide { get; }

    /// <summary>Sounds of the element are played higher.</summary>
    public abstract bool IsPitchUp { get; }

    public virtual AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.None;

    /// <summary>What the attacker gains for the destruction, before bonuses.</summary>
    public virtual int SkillPowerValue => 0;

    public virtual SkillPowerEffectType SkillPowerEffectType => SkillPowerEffectType.None;

    public int CalculateSkillPower => Field.BattlePlayer!.CalculateSkillPower(SkillPowerValue, EnemyCategory);

    public bool HasSkillPower => CalculateSkillPower > 0;

    public virtual WeakType? AttackType => null;

    public abstract VectorFixedPoint2 Position { get; }

    public abstract VectorFixedPoint3 Position3d { get; }

    public abstract VectorFixedPoint3 CenterPosition3d { get; }

    public abstract int MapPosition { get; }

    /// <summary>How high the element flies.</summary>
    public virtual FixedPoint FixedAltitude => FixedPoint.ZERO;

    public abstract VectorFixedPoint2 GetCenterPosition();

    public abstract int GetCenterPositionInt();

    /// <summary>The cell of the element's body nearest to another cell.</summary>
    public abstract int GetNearestMapPosition(int sourcePosition);

    public abstract int GetFurthestMapPosition(int sourcePosition);

    public abstract VectorFixedPoint2 GetNearestMapPositionFixed(int sourcePosition);

    public abstract VectorFixedPoint2 GetFurthestMapPositionFixed(int sourcePosition);

    public abstract bool CheckWeakTypeTarget(FieldElement target);

    /// <summary>Draws from the battle's generator in units: only the damage itself may ask.</summary>
    public virtual bool IsInvalidDamage() => false;

    public virtual int GetDefenceValue() => 0;

    /// <summary>Damage leaves at least this much.</summary>
    public virtual int GetMinHp() => 0;

    /// <summary>One bit for each <see cref="CardFavorite"/> that takes this element for a favourite.</summary>
    public abstract uint CalculateFavoriteMask();

    public bool IsFavorite(CardFavorite favorite) => (favoriteMask & 1u << (int)favorite) != 0;

    /// <summary>Binds the element to its field and forgets who waited for its destruction.</summary>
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

    /// <summary>What every element needs in a battle, also one that is still being built.</summary>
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

    /// <summary>The cells on the map whose distance to the element's centre lies in the band.</summary>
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
