namespace Tovari;

/// <summary>An element that occupies a rectangle of cells on a field: a building, wall, trap, obstacle, statue or headquarters.</summary>
public abstract partial class MapElement : FieldElement, IFlatSerializable<MapElementData>, IBaseFlatSerializable, IScreenShakeOwner
{
    /// <summary>Base value of <see cref="GetDisplayClass"/> for elements that aren't bought yet, under construction or being upgraded.</summary>
    private const int UNFINISHED_DISPLAY_CLASS = 500;

    private int masterId;
    private MapElementMaster? master;
    private int mapPosition;

    public event Action? OnSelectObservers;

    /// <summary>Id of the master record, which combines variant, kind and level.</summary>
    public int MasterId => masterId;

    /// <summary>The master record. Elements can share it, so it must not be changed.</summary>
    public MapElementMaster Master => master!;

    public abstract MapType MapType { get; }

    public VKBuildingType BuildingType => (VKBuildingType)Master.BuildingType;

    /// <summary>Counted from 0, while players see levels from 1.</summary>
    public int Level => Master.Level;

    public int Price => Master.Price;

    public ResourceType CostType => Master.CostType;

    public int RequiredCastleLevel => Master.RequiredCastleLevel;

    public string? Flavor => Master.Flavor;

    public int Strength => Master.Strength;

    public MapElementMasterType MapElementMasterType => this.field?.MapElementMasterType ?? MapElementMasterType.Normal;

    /// <summary>The upper left cell of the rectangle.</summary>
    public override int MapPosition => mapPosition;

    /// <summary>
    /// Identifies the element on its field. Assigned in ascending order, except for walls, which derive it from their object ids.
    /// </summary>
    public int FieldSequenceId { get; set; }

    /// <summary>Id of the notification for the end of the construction or upgrade; 0 for none.</summary>
    public int BuildAlertId { get; set; }

    /// <summary>Whether the view shows the element at a temporary cell, for example while the player drags it.</summary>
    public bool IsBeingMoved { get; set; }

    public override int MaxHp => Master.MaxHp;

    public override BattleSide BattleSide => BattleSide.Defence;

    public override bool IsPitchUp => false;

    public override int SkillPowerValue => Master.SkillPowerValue;

    public override SkillPowerEffectType SkillPowerEffectType =>
        Field.BattlePlayer!.CalculateSkillEffectPower(Master.SkillPowerEffectType, EnemyCategory);

    public int SkillPowerPercent => CalculateSkillPower;

    /// <summary>Whether the element is an obstacle or a statue.</summary>
    public virtual bool IsDecorative => false;

    public virtual bool ShowInfoInBattle => false;

    public string ShakeName => GetPrefabBaseName();

    /// <summary>Values of the element that screens show.</summary>
    public virtual BuildingInfo BuildingInfo => new() { hp = Hp, maxLevelHp = GetReleasedMaxLevelMaster().MaxHp };

    public static int GetId(MapType type, int level, int subId) => level + (subId << 16 | (int)type << 8);

    public static MapType GetMapTypeFromId(int id) => (MapType)(byte)(id >> 8);

    public static string IdToString(int id) => $"{GetMapTypeFromId(id)}[lv{id & 0xFF}, subId: {id >> 16}]";

    /// <summary>Returns the id of the master record, not the object id.</summary>
    public int GetId() => masterId;

    public int CalculateId() => GetId(MapType, Level, GetSubId());

    /// <summary>Returns the id without the level.</summary>
    public int GetBaseId() => GetId(MapType, 0, GetSubId());

    public int GetUpgradeId() => GetBaseId() + Level + 1;

    public int GetDowngradeId() => GetBaseId() + Level - 1;

    /// <summary>Returns the number of the variant within its kind.</summary>
    public virtual int GetSubId() => 0;

    /// <summary>Returns the name under which views find the element's pictures and sounds.</summary>
    public virtual string GetPrefabBaseName() => MapType.ToString();

    /// <summary>Returns the number of the element's picture, which several levels can share.</summary>
    public int GetModelLevel() => Level - Master.ModelLevelDiff + 1;

    public int GetLevelZone() => Level switch
    {
        > 6 => 3,
        < 4 => 1,
        _ => 2,
    };

    /// <summary>Returns which variant of the element's hitboxes the view loads; 0 for the standard one.</summary>
    public virtual int GetDisplayClass() =>
        buildingState is BuildingState.Normal or BuildingState.Unexpected or BuildingState.Obstacle ? 0 : UNFINISHED_DISPLAY_CLASS;

    public bool MustLimitPlacement() => MapType == MapType.HQ;

    public bool CanPlaceOutside() => MapType == MapType.HQ;

    public bool CanMove() => MapType != MapType.Obstacle;

    public bool IsUpgradeableType() => MapType is not (MapType.HQ or MapType.Obstacle);

    public virtual void SetSequenceId(Field field) => FieldSequenceId = field.GetAndUpdateMapElementSequence();

    public void SetAlertId(int id) => BuildAlertId = id;

    public void ExecuteOnSelectObservers() => OnSelectObservers?.Invoke();

    public override bool CheckWeakTypeTarget(FieldElement target) => false;

    public override uint CalculateFavoriteMask() => 1u << (int)CardFavorite.Any;

    public override string ToString()
    {
        if (master == null)
            return GetType().Name;
        var name = NameUtils.GetElementDisplayName(this);
        if (field == null)
            return name + "::" + IdToString(masterId);
        var cell = field.Map.GetXY(mapPosition);
        return $"{name}::{BuildingType}::{IdToString(masterId)}(x:{cell.t1},y:{cell.t2})[Hash:{ObjectId}](BuildingState:{buildingState})";
    }
}
