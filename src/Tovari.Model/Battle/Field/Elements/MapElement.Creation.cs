namespace Tovari;

/// <summary>
/// How elements come into being: from a master record, from a stored record, or as a copy. Only some of the ways also put
/// the element on a field.
/// </summary>
public abstract partial class MapElement
{
    protected MapElement()
    {
        DestroyObservers += OnCreationEvent;
    }

    /// <summary>A finished element, whose master record <see cref="LoadFromMaster"/> has yet to bring.</summary>
    protected MapElement(int level, int subId) : this()
    {
        masterId = GetId(MapType, level, subId);
        Initialize(0, true, false);
    }

    public static MapElement CreateFromMapType(MapType mapType) =>
        BuildingKind.Find(mapType)?.Create() ?? throw new ArgumentException("Unknown MapElement type: " + mapType);

    /// <summary>An element that stands on no field.</summary>
    public static MapElement CreateFromMaster(MapElementMaster master) => CreateFromMaster(master, null);

    /// <summary>The element of a record. It knows the field, but doesn't stand on it yet.</summary>
    public static MapElement CreateFromData(MapElementData data, Field? field)
    {
        var element = CreateFromMapType(GetMapTypeFromId(data.TypeId));
        element.field = field;
        element.Deserialize(data);
        element.LoadFromMaster();
        return element;
    }

    /// <inheritdoc cref="InstantiateFromMaster(Field, int, int, bool, bool, bool, bool)"/>
    public static MapElement? InstantiateFromMaster(Field field, MapType type, int subId, int level, int pos, bool findEmpty,
        bool initializeContext, bool forceUpgrading, bool nullIfNoSpace) =>
        InstantiateFromMaster(field, GetId(type, level, subId), pos, findEmpty, initializeContext, forceUpgrading, nullIfNoSpace);

    /// <summary>Makes an element and puts it on the field.</summary>
    /// <param name="findEmpty">Looks for the free place nearest to the position.</param>
    /// <param name="initializeContext">The element comes unfinished, waiting for its purchase or its upgrade; else it is completed.</param>
    /// <param name="nullIfNoSpace">Without a free place there is no element; else it is put where it was wanted.</param>
    public static MapElement? InstantiateFromMaster(Field field, int id, int pos, bool findEmpty, bool initializeContext,
        bool forceUpgrading, bool nullIfNoSpace)
    {
        if (field.Map.GetEvenPos(pos) is var even && even != pos)
        {
            LogService.LogWarning("Tried to instantiate MapElement at odd position! Only even positions allowed. Auto-displacing, strange "
                + "behaviour may happen");
            pos = even;
        }
        var element = CreateFromMaster(MapElementMasterGetter.Get(id, field.MapElementMasterType));
        if (findEmpty)
        {
            var free = field.FindEmptySpace(element.Width, element.Height, pos,
                element.MapType == MapType.HQ ? field.CheckEmptySpaceHQ : field.CheckEmptySpace);
            if (free < 0 && nullIfNoSpace)
                return null;
            pos = free < 0 ? pos : free;
        }

        element.Initialize(pos, !initializeContext, forceUpgrading);
        element.ObjectId = element.IsInHand() ? GetNextIdInHand(field) : GetNextIdMapElem(field, field.AliveMapElements, element);
        element.field = field;
        element.OnCreation();
        element.SetField(field);
        if (initializeContext)
            element.InitializeCommonContext();
        return element;
    }

    /// <summary>A finished element that knows its field and its place, but doesn't stand there yet.</summary>
    internal static MapElement CreateUnplaced(Field field, int id, int pos)
    {
        var element = CreateFromMaster(MapElementMasterGetter.Get(id, field.MapElementMasterType), field);
        element.Initialize(pos, true, false);
        return element;
    }

    /// <summary>Takes the master record that belongs to the id, and what follows from it.</summary>
    public void LoadFromMaster()
    {
        if (GetMaster(masterId, MapElementMasterType) is not { } record)
        {
            LogService.LogWarning($"Failed to load MapElementMaster with id {masterId}, loading from {this}");
            throw new InvalidDataException("Failed to load master, see log for details");
        }
        Load(record);
    }

    /// <summary>Takes a master record, and what follows from it.</summary>
    internal void Load(MapElementMaster record)
    {
        if (record != master)
        {
            (masterId, master) = (record.Id, record);
            RefreshMaster();
        }
        OnDeserialized();
    }

    /// <summary>Sets the place, and the state in which the element begins.</summary>
    public virtual void Initialize(int pos, bool completed, bool forceUpgrading)
    {
        if (completed)
        {
            buildStartTime = TimeService.CommandTime - BuildDurationSpan;
            buildingState = BuildingState.Normal;
        }
        else
        {
            StartBuildTime();
            if (forceUpgrading)
                buildingState = BuildingState.Upgrading;
            else if (buildingState != BuildingState.Upgrading)
                buildingState = Level == 0 || MapType == MapType.HQ ? BuildingState.NotYetPurchased : BuildingState.Upgrading;
        }
        if (MapType == MapType.Obstacle)
            buildingState = BuildingState.Obstacle;
        Reposition(pos);
    }

    /// <summary>Connects the element to its field, after the field was connected to its owner.</summary>
    public virtual void InitializeCommonContext()
    {
        ClearCommonDelegates();
        if (field != null)
        {
            DestroyObservers -= DestroyEvent;
            DestroyObservers += DestroyEvent;
        }
        if (buildingState == BuildingState.Normal)
            ReturnBuilders();
        CheckCompletion();
        field?.OnInitializeCommonContext(this);
    }

    /// <summary>What the element does at home only.</summary>
    public virtual void InitializePeacefulContext()
    {
    }

    /// <summary>Runs before an element is shown as what an upgrade makes of it.</summary>
    public virtual void InitializeForUpgradePage()
    {
    }

    /// <summary>Puts the element on a field.</summary>
    public void SetField(Field field)
    {
        InitializeFieldElement(field);
        field.AddMapElement(this);
        DestroyObservers -= OnCreationEvent;
        DestroyObservers += OnCreationEvent;
    }

    /// <summary>Has the same id, state and place, but nobody who follows it.</summary>
    public virtual MapElement Clone()
    {
        var clone = (MapElement)MemberwiseClone();
        clone.SeparateObservers();
        clone.ClearCommonDelegates();
        clone.ClearBattleDelegates();
        return clone;
    }

    /// <summary>Takes over what the element that it replaces has learned, whatever their levels.</summary>
    public virtual void InheritExceptMaster(MapElement father) =>
        (FieldSequenceId, BuildAlertId) = (father.FieldSequenceId, father.BuildAlertId);

    /// <summary>Repairs place and state after another layout.</summary>
    public void Overwrite(int position, BuildingState state, DateTime buildCompleteTime)
    {
        Move(Field.Map.GetFixedPointPositionFromMapPosition(position));
        buildingState = state;
        buildStartTime = buildCompleteTime - GetCompleteSpan();
    }

    /// <summary>Moves the anchor to the even cell at or before it.</summary>
    public void Sanitize() => Reposition(Field.Map.GetEvenPos(mapPosition));

    public override void Destroy()
    {
        base.Destroy();
        ReturnBuilders();
    }

    /// <summary>Runs once for a new element, before it stands on its field.</summary>
    protected virtual void OnCreation()
    {
        DestroyObservers -= OnCreationEvent;
        DestroyObservers += OnCreationEvent;
    }

    protected virtual void OnDeserialized()
    {
        BuildDurationSpan = MapElementExtensions.GetTotalBuildTime(Master);
        InitializeHp();
        if (buildingState == BuildingState.Normal)
            ReturnBuilders();
    }

    protected virtual void ClearCommonDelegates()
    {
        OnPurchaseObservers = null;
        OnSelectObservers = null;
        finishUpgradeObservers = null;
    }

    private static MapElement CreateFromMaster(MapElementMaster master, Field? field)
    {
        var element = CreateFromMapType(MapElementExtensions.CalculateMapType(master));
        element.field = field;
        (element.masterId, element.master) = (master.Id, master);
        element.Initialize(0, false, false);
        element.RefreshMaster();
        element.OnDeserialized();
        return element;
    }

    private void OnCreationEvent()
    {
        DestroyObservers -= OnCreationEvent;
        ReturnBuilders();
    }

    private void DestroyEvent()
    {
        finishUpgradeObservers = null;
        ReturnBuilders();
        Field.DestroyBuilding(this);
    }
}
