namespace Tovari;

/// <summary>
/// Creates elements from master records, from stored records or as copies. Only InstantiateFromMaster also puts the element on a field.
/// </summary>
public abstract partial class MapElement
{
    protected MapElement()
    {
        DestroyObservers += OnCreationEvent;
    }

    /// <summary>Creates a finished element. <see cref="LoadFromMaster"/> must be called to load its master record.</summary>
    protected MapElement(int level, int subId) : this()
    {
        masterId = GetId(MapType, level, subId);
        Initialize(0, true, false);
    }

    public static MapElement CreateFromMapType(MapType mapType) =>
        BuildingKind.Find(mapType)?.Create() ?? throw new ArgumentException("Unknown MapElement type: " + mapType);

    /// <summary>Creates an element without a field.</summary>
    public static MapElement CreateFromMaster(MapElementMaster master) => CreateFromMaster(master, null);

    /// <summary>Creates the element of a stored record. It refers to the field, but isn't on it yet.</summary>
    public static MapElement CreateFromData(MapElementData data, Field? field)
    {
        var element = CreateFromMapType(GetMapTypeFromId(data.TypeId));
        element.field = field;
        element.Deserialize(data);
        element.LoadFromMaster();
        return element;
    }

    /// <inheritdoc cref="InstantiateFromMaster(Field, int, int, bool, bool, bool, bool)"/>
    public static MapElement? InstantiateFromMaster(Field field, MapType type, int subId, int level, int pos, bool findEmpty = false,
        bool initializeContext = false, bool forceUpgrading = false, bool nullIfNoSpace = false) =>
        InstantiateFromMaster(field, GetId(type, level, subId), pos, findEmpty, initializeContext, forceUpgrading, nullIfNoSpace);

    /// <summary>Creates an element and puts it on the field.</summary>
    /// <param name="findEmpty">Whether to use the free space nearest to the position.</param>
    /// <param name="initializeContext">True for an element that isn't bought yet or is being upgraded, false for a finished one.</param>
    /// <param name="forceUpgrading">Whether an element that isn't finished is being upgraded even if its level is 0.</param>
    /// <param name="nullIfNoSpace">Whether to return null if there is no free space. Otherwise the element is put at the position anyway.</param>
    public static MapElement? InstantiateFromMaster(Field field, int id, int pos, bool findEmpty = false, bool initializeContext = false,
        bool forceUpgrading = false, bool nullIfNoSpace = false)
    {
        if (field.Map.GetEvenPos(pos) is var evenPos && evenPos != pos)
        {
            LogService.LogWarning("Tried to instantiate MapElement at odd position! Only even positions allowed. Auto-displacing, strange "
                + "behaviour may happen");
            pos = evenPos;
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
        element.ObjectId = element.IsAwaitingPurchase() ? GetNextTemporaryId(field) : GetNextIdMapElem(field, field.AliveMapElements, element);
        element.field = field;
        element.OnCreation();
        element.SetField(field);
        if (initializeContext)
            element.InitializeCommonContext();
        return element;
    }

    /// <summary>Creates a finished element that refers to its field and position, but isn't on the field yet.</summary>
    internal static MapElement CreateUnplaced(Field field, int id, int pos)
    {
        var element = CreateFromMaster(MapElementMasterGetter.Get(id, field.MapElementMasterType), field);
        element.Initialize(pos, true, false);
        return element;
    }

    /// <summary>Loads the master record with the id <see cref="MasterId"/>, and updates the values that depend on it.</summary>
    public void LoadFromMaster()
    {
        if (GetMaster(masterId, MapElementMasterType) is not { } record)
        {
            LogService.LogWarning($"Failed to load MapElementMaster with id {masterId}, loading from {this}");
            throw new InvalidDataException("Failed to load master, see log for details");
        }
        Load(record);
    }

    /// <summary>Sets the master record, and updates the values that depend on it.</summary>
    internal void Load(MapElementMaster record)
    {
        if (record != master)
        {
            (masterId, master) = (record.Id, record);
            RefreshMaster();
        }
        OnDeserialized();
    }

    /// <summary>Sets the position and the initial state.</summary>
    public virtual void Initialize(int pos, bool completed, bool forceUpgrading)
    {
        if (completed)
        {
            buildStartTime = TimeService.CommandTime - BuildDurationSpan;
            buildingState = BuildingState.Normal;
        }
        else
        {
            SetBuildStartTimeToNow();
            if (forceUpgrading)
                buildingState = BuildingState.Upgrading;
            else if (buildingState != BuildingState.Upgrading)
                buildingState = Level == 0 || MapType == MapType.HQ ? BuildingState.NotYetPurchased : BuildingState.Upgrading;
        }
        if (MapType == MapType.Obstacle)
            buildingState = BuildingState.Obstacle;
        Reposition(pos);
    }

    /// <summary>Connects the element with its field, and checks whether its construction or upgrade has ended.</summary>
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

    /// <summary>Called in addition to <see cref="InitializeCommonContext"/> when a whole field is prepared, but not for a battle.</summary>
    public virtual void InitializePeacefulContext()
    {
    }

    /// <summary>Prepares an element that a screen shows as the result of an upgrade.</summary>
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

    /// <summary>Returns a copy with the same id, state and position, but without most of the event handlers.</summary>
    public virtual MapElement Clone()
    {
        var clone = (MapElement)MemberwiseClone();
        clone.CopySharedObservers();
        clone.ClearCommonDelegates();
        clone.ClearBattleDelegates();
        return clone;
    }

    /// <summary>Copies the state of the element that this one replaces, except for what depends on the level.</summary>
    public virtual void InheritExceptMaster(MapElement father) =>
        (FieldSequenceId, BuildAlertId) = (father.FieldSequenceId, father.BuildAlertId);

    public void Overwrite(int position, BuildingState state, DateTime buildCompleteTime)
    {
        Move(Field.Map.GetFixedPointPositionFromMapPosition(position));
        buildingState = state;
        buildStartTime = buildCompleteTime - GetCompleteSpan();
    }

    /// <summary>Rounds the position down to even coordinates.</summary>
    public void Sanitize() => Reposition(Field.Map.GetEvenPos(mapPosition));

    public override void Destroy()
    {
        base.Destroy();
        ReturnBuilders();
    }

    /// <summary>Called once for a new element, before it is put on its field.</summary>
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
