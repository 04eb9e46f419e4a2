using System.Collections;
using System.Diagnostics;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The view of a base, with one scene object per element. The objects are created over several frames. Elements that are added later get
/// their objects immediately. Only one field view exists at a time.
/// </summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    private static readonly Action DoNothing = static () => { };

    private readonly Dictionary<int, Template?> mapPrefabDictionary = [];

    /// <summary>Compares references: the hash code of an element is its id, which changes when the element is bought.</summary>
    private readonly Dictionary<MapElement, SceneObject> mapElementGameObjectDictionary = new(ReferenceEqualityComparer.Instance);

    private Template? underConstructionPrefab;
    private Template? upgradePrefab;
    private Template? rubblePrefab;
    private MultiSpriteContainer? rubbleSpriteContainer;
    private LandSeasons? seasons;

    /// <summary>Raised once, when all elements have their views.</summary>
    public event Action OnLoadedObservers = DoNothing;

    /// <summary>
    /// Raised with the new cell after a building was placed or moved, so that nearby units can update the building's drawing order.
    /// </summary>
    public event Action<BaseBuildingSpriteComponent, int> OnRefreshDepthObservers = static (_, _) => { };

    /// <summary>Handlers that are called once, when the assault begins.</summary>
    public ActionWrapper OnStartBattleObservers { get; private set; } = new();

    /// <summary>The model of the base. Stays set after this view was destroyed.</summary>
    public virtual Field Field { get; private set; } = null!;

    public IFieldSession GameLogicComponent { get; private set; } = null!;

    public Transform TransCache => Transform;

    public Template HpGaugePrefab { get; private set; } = null!;

    public bool IsLoadingMapElements { get; private set; }

    /// <summary>Share of the elements that already have views, 0 to 1. Stays below 1 until loading has finished.</summary>
    public float Progress
    {
        get
        {
            if (Field == null!)
                return 0;
            var count = Field.AliveMapElementCount;
            var progress = count == 0 ? 1 : (float)mapElementGameObjectDictionary.Count / count;
            return progress >= 1 && IsLoadingMapElements ? 0.9999f : progress;
        }
    }

    public void Initialize(Player player, IFieldSession session)
    {
        GameLogicComponent = session;
        HpGaugePrefab = Resources2.LoadPrefab(GameEnvironment.HpGaugePrefabPath, allowNull: false)!;
        Field = player.Field;
        seasons = SceneObject.GetComponentInChildren<LandSeasons>();
        seasons?.SelectSeason(session.StoryStageId);
        if (!GameLogicComponent.IsBuildMode)
            PreloadHQ();
        Field.InitializedCommonContextObservers += OnMapElementAdded;
        Field.MapElementDestroyObservers += OnMapElementDestroyed;
        Field.MapElementRequiringComponentPlacedObservers += OnMapElementRequiringComponent;
        Field.RevivalSummonObservers += OnRevivalSummon;
        Field.ShakeObservers += OnShake;
    }

    /// <summary>Returns the intended length of a frame during loading, in milliseconds.</summary>
    public static long GetCreateObjectsCoroutineTimeLimit() => 33;

    /// <summary>
    /// Creates the views of the field's elements. Start this coroutine on the session, because a hidden field can't run coroutines. Ends early if the
    /// field is destroyed.
    /// </summary>
    public IEnumerator CreateAllObjectsCoRoutine()
    {
        using var steps = CreateAllObjects();
        while (this.Exists() && steps.MoveNext())
            yield return steps.Current;
    }

    private IEnumerator<object?> CreateAllObjects()
    {
        IsLoadingMapElements = true;
        using var load = Loader.StartLoad(LoadingMode.Normal);
        yield return WaitEndOfFrame.Instance;
        // Waits two frames to spread the work: this frame has created the field, and the next one may open a screen.
        yield return null;
        yield return null;
        var (watch, budget) = (Stopwatch.StartNew(), new FrameBudget(GetCreateObjectsCoroutineTimeLimit()));
        var sprites = new List<BaseBuildingSpriteComponent>(Field.AliveMapElementCount);
        // Continues by id instead of by index, because elements can be added and removed between frames.
        var lastId = int.MinValue;
        while (Field.AliveMapElements.FirstOrDefault(element => element.ObjectId > lastId) is { } next)
        {
            CreateObject(next, sprites);
            lastId = next.ObjectId;
            if (budget.IsSpent)
                yield return null;
        }
        sprites.RemoveAll(static sprite => !sprite.Exists());
        sprites.ForEach(sprite => sprite.CheckOverlappingBuildings(PotentialOverlapMap, -1));
        sprites.ForEach(static sprite => sprite.FloodGroupStanding(false));
        sprites.ForEach(static sprite => sprite.FloodGroup());
        LogService.LogOnClient($"フィールド生成 {watch.ElapsedMilliseconds}ms");
        for (var tiles = CreatePlaceTiles(GetCreateObjectsCoroutineTimeLimit()); tiles.MoveNext();)
            yield return null;
        if (GameLogicComponent.IsPeacefulUnitsMode)
        {
            GameLogicComponent.InitializePeacefulUnitsMode();
            GameLogicComponent.CreateBuildModeUnits();
        }
        else
            GameLogicComponent.DestroyBuildModeUnits();
        IsLoadingMapElements = false;
        // Ends the load explicitly: the using declaration would end it only after the handlers of the event.
        Loader.EndLoad(load);
        OnLoadedObservers();
    }

    /// <summary>Returns the template for the element's kind and level, or null if there is none. The result is cached.</summary>
    public Template? RegisterPrefab(MapElement elem)
    {
        if (mapPrefabDictionary.TryGetValue(elem.GetId(), out var cached))
            return cached;
        Template? found = null;
        // A level without a template uses the one of the nearest lower level.
        for (var level = HasModelLevels(elem) ? elem.GetModelLevel() : 1; level >= 1 && found == null; level--)
            found = Resources2.LoadPrefab(string.Format("FieldElements/Prefabs/{0}/{0}_{1:00}", elem.GetPrefabBaseName(), level), allowNull: true);
        if (found == null)
            LogService.LogWarning($"{elem} has no template in FieldElements/Prefabs");
        return mapPrefabDictionary[elem.GetId()] = found;
    }

    /// <param name="spriteCompList">Receives the picture, if the caller checks all overlaps at the end; null to check them immediately.</param>
    public SceneObject? CreateObject(MapElement mapElement, List<BaseBuildingSpriteComponent>? spriteCompList = null)
    {
        if (GetGameObject(mapElement) is { } existingObject)
        {
            // This view was created earlier, so its overlaps with later ones must be checked, too.
            if (existingObject.GetComponent<BaseBuildingSpriteComponent>() is { } existingSprite)
                spriteCompList?.Add(existingSprite);
            return existingObject;
        }
        if (RegisterPrefab(mapElement) is not { } template)
            return null;
        var sceneObject = Scene.Instantiate(template, GetMapElementWorldPosition(mapElement.GetCenterPosition()), Quaternion.Identity, Transform);
        sceneObject.Name = mapElement.GetPrefabBaseName();
        mapElementGameObjectDictionary[mapElement] = sceneObject;
        var view = sceneObject.GetComponent<MapElementComponent>()
            ?? throw new InvalidDataException($"The template of {mapElement} has no {nameof(MapElementComponent)}");
        view.Initialize(this, mapElement);
        if (sceneObject.GetComponent<BaseBuildingSpriteComponent>() is { } sprite)
        {
            sprite.Initialize(view);
            seasons?.ApplySeason(sprite.BuildingColorComponent.BuildingSprites);
            if (spriteCompList == null)
                sprite.Move(PotentialOverlapMap, -1, mapElement.MapPosition);
            view.SpriteComponent = sprite;
            spriteCompList?.Add(sprite);
            sprite.CalculateDepth();
            if (GameLogicComponent.IsPeacefulMode)
                sprite.InitializeBuildMode();
        }
        if (!GameLogicComponent.IsPeacefulMode)
            PositionComponent.Initialize(this, view);
        return sceneObject;
    }

    public SceneObject? GetGameObject(MapElement mapElement) => mapElementGameObjectDictionary.GetValueOrDefault(mapElement);

    public MapElementComponent? GetMapElementComponent(MapElement mapElement)
    {
        if (GetGameObject(mapElement) is { } sceneObject)
            return sceneObject.GetComponentInChildren<MapElementComponent>(includeInactive: true);
        LogService.LogWarning("MapElementComponent の取得に失敗 ... [MapElement]: " + mapElement);
        return null;
    }

    /// <summary>Puts a new element on the field.</summary>
    /// <param name="findEmpty">Whether to use the free space nearest to the position. The method returns null if there is none.</param>
    public SceneObject? CreateMapElement(int mapPos, int masterId, bool selected, bool findEmpty)
    {
        var element = MapElement.InstantiateFromMaster(Field, masterId, mapPos, findEmpty, initializeContext: true, nullIfNoSpace: true);
        if (element == null)
            return null;
        if (selected)
            ScrollIntoView(element);
        return CreateMapElement(element, selected);
    }

    public SceneObject? CreateMapElement(int mapPos, MapType type, int subId, int level, bool selected, bool findEmpty)
    {
        var element = Field.CreateMapElement(mapPos, type, subId, level, findEmpty, initializeContext: true);
        return element == null ? null : CreateMapElement(element, selected);
    }

    /// <summary>Updates the view of an element that was just added to the field, and selects the element if requested.</summary>
    public SceneObject? CreateMapElement(MapElement elem, bool selected)
    {
        if (GetMapElementComponent(elem) is not { } view)
            return null;
        view.UpdatePosition(true);
        if (selected)
            view.BuildModeSelectInternal(false);
        return view.SceneObject;
    }

    /// <summary>Places a building from the shop on the field, by default near the centre of the screen. Returns false if there is no room.</summary>
    public bool TryBuildMapElement(MapElementMaster elem, VectorFixedPoint2? buildPosition = null)
    {
        if (Field.IsMaxPurchases(elem))
            throw new InvalidOperationException("is max purchases: " + elem);
        var position = Field.Map.GetEvenPosFromFixedPointPosition(buildPosition ?? TouchSystem.GetCurrentCenterPoint());
        // Keeps a free position that the caller has passed, even if a building hides it: such a position continues a row of walls.
        if (buildPosition == null || Field.GetMapElement(position) != null)
            position = FindVisiblePlace(MapElement.CreateFromMaster(elem), position);
        if (CreateMapElement(position, elem.Id, true, true) is not { } sceneObject)
            return false;
        UpdatePlaceTiles(sceneObject.GetComponent<MapElementComponent>()!.MapElement!);
        return true;
    }

    public void SetVisible(bool isVisible) => SceneObject.SetActive(isVisible);

    /// <summary>Removes all units and effects of a finished battle.</summary>
    public void DestroyDynamicContents()
    {
        foreach (var units in Field.Units.Values)
            DestroyAll(units);
        FXPool.Destroy();
    }

    public void ExecuteOnStartBattleObservers()
    {
        var observers = OnStartBattleObservers;
        OnStartBattleObservers = new ActionWrapper();
        observers.Execute();
    }

    public void CreateUIAndEffenctsOnStartPreBattle()
    {
        foreach (var sceneObject in mapElementGameObjectDictionary.Values)
            sceneObject.GetComponent<MapElementComponent>()?.CreateUIAndEffenctsOnStartPreBattle();
    }

    public void DoRefreshDepth(BaseBuildingSpriteComponent sprite, int newPos) => OnRefreshDepthObservers(sprite, newPos);

    /// <summary>Loads the pictures of destroyed buildings, so that the first destruction causes no delay.</summary>
    public void LoadRubblePrefab()
    {
        rubblePrefab ??= Resources2.LoadPrefab(GameEnvironment.RubblePrefabPath, allowNull: false);
        GetRubbleSpriteContainer();
    }

    public MultiSpriteContainer GetRubbleSpriteContainer()
        => rubbleSpriteContainer ??= Resources2.Load<MultiSpriteContainer>(GameEnvironment.OtherBuildingContainerPath, allowNull: false)!;

    public UnderConstructionSpriteComponent CreateUnderConstructionPrefab(Transform target, MapElement mapElement)
    {
        underConstructionPrefab ??= Resources2.LoadPrefab(GameEnvironment.UnderConstructionPrefabPath, allowNull: false)!;
        var component = Scene.Instantiate(underConstructionPrefab, target.Position, Quaternion.Identity, target).GetComponent<UnderConstructionSpriteComponent>()!;
        component.Initialize(mapElement);
        return component;
    }

    public UpgradeSpriteComponent CreateUpgradePrefab(Transform target, MapElement mapElement)
    {
        upgradePrefab ??= Resources2.LoadPrefab(GameEnvironment.UpgradePrefabPath, allowNull: false)!;
        var component = Scene.Instantiate(upgradePrefab, target.Position, Quaternion.Identity, target).GetComponent<UpgradeSpriteComponent>()!;
        component.Initialize(mapElement);
        return component;
    }

    protected override void OnStart() => EffectCreaterManager.Instance?.Initialize();

    protected override void OnUpdate()
    {
        if (isChangedSelectedMapElements)
            RaiseSelectionChanged();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EffectCreaterManager.Instance?.Reset();
        if (Field is { } field)
        {
            field.InitializedCommonContextObservers -= OnMapElementAdded;
            field.MapElementDestroyObservers -= OnMapElementDestroyed;
            field.MapElementRequiringComponentPlacedObservers -= OnMapElementRequiringComponent;
            field.RevivalSummonObservers -= OnRevivalSummon;
            field.ShakeObservers -= OnShake;
            UnitComponent.ClearCache();
            UnitTextureManager.Instance.ClearTextureDictionarys();
            GeneralTextureManager.Instance.ClearTextureDictionarys();
            FXPool.Destroy();
            field.Destroy();
            DestroyPlaceTiles();
        }
        mapElementGameObjectDictionary.Clear();
    }

    private static bool HasModelLevels(MapElement elem)
        => !MapElementExtensions.IsTrap(elem) && elem.MapType is not
            (MapType.EvolutionLaboratory or MapType.BuildersHut or MapType.HQ or MapType.Decoration or MapType.Obstacle);

    /// <summary>Loads the templates of the attacker's headquarters in advance, so that dragging them onto the field causes no delay.</summary>
    private void PreloadHQ()
    {
        foreach (var master in MapElementMasterGetter.GetList(Field.MapElementMasterType))
        {
            if (master.BuildingType == (int)VKBuildingType.HQ)
                RegisterPrefab(MapElement.CreateFromMaster(master));
        }
    }

    private static void DestroyAll(Units units)
    {
        var all = new List<Unit>();
        foreach (var unit in units.All)
            all.Add(unit);
        all.ForEach(static unit => unit.Destroy());
    }

    private void OnMapElementAdded(MapElement element) => CreateObject(element);

    private void OnMapElementDestroyed(MapElement element) => mapElementGameObjectDictionary.Remove(element);

    private void OnMapElementRequiringComponent(MapElement element) => CreateMapElement(element, false);

    private void OnShake(IScreenShakeOwner? owner) => SceneObject.GetOrAddComponent<ScreenShakerComponent>().Shake(owner);

    private void OnRevivalSummon(CardBranch branch, int line)
        => SoundManager.PlayBranchSE(branch, line == 0 ? BranchSEType.Revival_first : BranchSEType.Revival_second, null, null);
}
