using Tovari.Engine;

namespace Tovari;

/// <summary>Receives the state changes of the animator of a building.</summary>
public interface IBuildingEventHandler
{
    void OnStateEnter();

    void OnStateExit();

    void OnStateExitFadeOut();
}

/// <summary>
/// Shows the pictures of a building, and sorts them among the other buildings. Subclasses add, for example, weapons, stocks and ranges.
/// </summary>
public partial class BaseBuildingSpriteComponent : UIViewWithMapElementComponent, IBuildingEventHandler
{
    private const string ANIMATOR_FADEOUT = "Fadeout";
    private const string ANIMATOR_SELECTED = "Selected";

    /// <summary>Time from the effect of a trap to its fade-out, in seconds.</summary>
    private const float FadeoutDelay = 3;

    /// <summary>Pictures that are hidden until the construction or upgrade ends.</summary>
    private readonly HashSet<SpriteRenderer> beforeEnableRenderers = [];

    /// <summary>Effects that are hidden until the construction or upgrade ends.</summary>
    private readonly HashSet<ParticleEnablePlayComponent> beforeEnableEffects = [];

    [TemplateField] protected SpriteRenderer? buildingSpriteRenderer;
    [TemplateField] protected SpriteRenderer? floorSpriteRenderer;
    [TemplateField] private Animator? animator;

    private UnderConstructionSpriteComponent? underConstructionSprite;
    private UpgradeSpriteComponent? upgradeSprite;
    private int animCount;

    public SpriteRenderer? BuildingSpriteRenderer => buildingSpriteRenderer;

    /// <summary>The visible picture of the building or of its construction site; null if there is none.</summary>
    public SpriteRenderer? VisiblePicture
        => (underConstructionSprite?.FenceSpriteRenderer ?? buildingSpriteRenderer) is { IsEnabledInScene: true } picture ? picture : null;

    public BuildingColorComponent BuildingColorComponent { get; private set; } = null!;

    /// <summary>The objects that make up the picture, without those that were added after the building was created.</summary>
    public SceneObject[] depthChildren { get; set; } = [];

    protected bool IsPeaceful => gameLogicComponent.IsPeacefulMode;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        var element = MapElement!;
        BuildingColorComponent = SceneObject.GetOrAddComponent<BuildingColorComponent>();
        BuildingColorComponent.Initialize(buildingSpriteRenderer);
        InitializeMaterials(element);
        InitializeMapElementConstants();
        HitboxData = HitboxList.Load(element.BuildingType, element.GetDisplayClass());
        // If there is no hitbox file for the building, the covered cells are calculated from the size of the ground and of the picture.
        if (HitboxData.Data == null)
            HitboxData = HitboxList.Calculate(element.Width, element.Height, buildingSpriteRenderer?.Sprite);
        if (animator != null)
        {
            animator.Rebind();
            animator.Enabled = false;
        }
        element.FadeOutObservers += PlayAnimationFadeOut;
        element.DestroyObservers += OnMapElementKilled;
        mapElementComponent.FieldComponent!.RegisterHitboxes(this, element.MapPosition);
    }

    /// <summary>Adds the parts that are shown only outside battles.</summary>
    public virtual void InitializeBuildMode()
    {
    }

    /// <summary>Moves the picture up by a distance that depends on the size of the building. Doesn't change the drawing order.</summary>
    public void CalculateDepth() => UpdateMapElementPosition(MapElement!);

    /// <summary>Shows scaffolding during construction, and additional parts during an upgrade.</summary>
    public void UpdateBuildingStateSprites(BuildingState state)
    {
        if (MapElement is not { } element || element.MapType is MapType.Wall or MapType.HQ || element.IsDecorative)
            return;
        if (state == BuildingState.Upgrading && gameLogicComponent.IsScoutMode)
            return;
        var field = MapElementComponent!.FieldComponent!;
        if (state != BuildingState.UnderConstruction && underConstructionSprite != null)
        {
            Scene.DestroyNow(underConstructionSprite.SceneObject);
            underConstructionSprite = null;
            ShowHiddenParts();
        }
        else if (state == BuildingState.UnderConstruction && underConstructionSprite == null)
        {
            underConstructionSprite = field.CreateUnderConstructionPrefab(Transform, element);
            // Not all pictures in the view: the arrows and the range of a selected building stay visible.
            Hide(BuildingColorComponent.BuildingSprites);
        }
        if (state != BuildingState.Upgrading && upgradeSprite != null)
        {
            Scene.DestroyNow(upgradeSprite.SceneObject);
            upgradeSprite = null;
            ShowHiddenParts();
        }
        else if (state == BuildingState.Upgrading && upgradeSprite == null)
        {
            var hidden = new HashSet<SpriteRenderer>();
            SetHideSpritesDuringUpgrade(hidden);
            upgradeSprite = field.CreateUpgradePrefab(Transform, element);
            Hide(hidden);
        }
        UpdateDepth();
    }

    /// <summary>Shows rubble instead of the pictures of a building that was destroyed in battle.</summary>
    public virtual void SetRubbleSprite()
    {
        foreach (var child in depthChildren)
        {
            if (child.Exists())
                child.SetActive(child == floorSpriteRenderer?.SceneObject);
        }
        underConstructionSprite?.SceneObject.SetActive(false);
        upgradeSprite?.SceneObject.SetActive(false);
        if (animator != null)
            animator.Enabled = false;
        animCount = 0;
        BuildingColorComponent.SetDefaultColor(false);
        if (floorSpriteRenderer == null)
            return;
        var rubble = MapElementComponent!.FieldComponent!.GetRubbleSpriteContainer();
        floorSpriteRenderer.Sprite = rubble.GetSprite(GetRubbleName(MapElement!));
        floorSpriteRenderer.Material = rubble.MaskMaterial;
        floorSpriteRenderer.SortingLayer = VKSortingLayers.RUBBLE;
    }

    public void PlayAnimationFinishBuilding()
    {
        if (animator == null)
            return;
        animator.Enabled = true;
        animator.Play("Building_Finish");
    }

    public void PlayAnimationFadeOut(bool useDelay) => Invoke(FadeOut, useDelay ? FadeoutDelay : 0);

    public void OnSelected(bool select) => SetAnimatorBool(ANIMATOR_SELECTED, select);

    public void OnStateEnter()
    {
        BuildingColorComponent.Enabled = true;
        animCount++;
    }

    public void OnStateExit()
    {
        if (--animCount > 0)
            return;
        BuildingColorComponent.SetDefaultColor(false);
        StopAnimator();
    }

    public void OnStateExitFadeOut()
    {
        BuildingColorComponent.SetEnabledSpriteRenderer(false);
        SetAnimatorBool(ANIMATOR_FADEOUT, false);
        StopAnimator();
    }

    public sealed override void FastUpdate()
    {
        if (MapElement is not { IsAlive: true } || gameLogicComponent.IsBattleMode && gameLogicComponent.LogicSpeed == FixedPoint.ZERO)
            return;
        UpdateInternal();
    }

    /// <summary>Returns how full the building's store is: 0 below half, 1 from half on, 2 if full.</summary>
    protected int GetResourceLevel()
    {
        var resource = (MapElement as ResourceBuilding)?.StoredResources.FirstOrDefault();
        if (resource == null || resource.MaxAmount < 1)
            return 0;
        if (resource.Amount >= resource.MaxAmount)
            return 2;
        return (long)resource.Amount * 100 / resource.MaxAmount > 49 ? 1 : 0;
    }

    protected virtual void InitializeMaterials(MapElement mapElement)
    {
        MapElementComponent!.BlinkObserver += OnSelected;
        ShowModelLevel(mapElement);
        if (floorSpriteRenderer != null)
        {
            floorSpriteRenderer.SortingLayer = mapElement.BuildingType == VKBuildingType.WheatField ? VKSortingLayers.RUBBLE : VKSortingLayers.FLOOR;
            floorSpriteRenderer.SortingOrder = GetSortingOrder(GetTextureHash(floorSpriteRenderer.Sprite));
        }
        buildingTextureHash = GetTextureHash(buildingSpriteRenderer?.Sprite);
        SetBuildingSortingDepth(VKSortingLayers.EARLY_BUILDINGS, GetSortingOrder(buildingTextureHash));
    }

    protected virtual void InitializeMapElementConstants()
    {
        // The last child in the template contains the picture. Effects may already have been added after it, as for headquarters.
        depthObject ??= Transform.Children.LastOrDefault(static child => child.SceneObject.Layer != VKLayers.FX_LAYER)?.SceneObject;
        InitializeMapElementConstant(MapElement!);
    }

    protected virtual void UpdateInternal()
    {
    }

    /// <summary>
    /// Adds to <paramref name="hidden"/> the pictures that aren't shown during an upgrade. For a trap in battle, these are all of its pictures.
    /// </summary>
    protected virtual void SetHideSpritesDuringUpgrade(HashSet<SpriteRenderer> hidden)
    {
        if (!IsPeaceful && MapElementExtensions.IsTrap(MapElement!))
            hidden.UnionWith(SceneObject.GetComponentsInChildren<SpriteRenderer>());
    }

    protected override void OnStart()
    {
        base.OnStart();
        depthChildren = [.. (floorSpriteRenderer?.Transform.Parent ?? DepthTransform).Children.Select(static child => child.SceneObject)];
    }

    protected override void OnDestroyMapElementComponent()
    {
        if (MapElementComponent is not { MapElement: { } element } view)
            return;
        view.BlinkObserver -= OnSelected;
        element.FadeOutObservers -= PlayAnimationFadeOut;
        element.DestroyObservers -= OnMapElementKilled;
        // Needed although OnMapElementKilled does the same: when the element is removed, this method runs first and OnMapElementKilled then does
        // nothing, because MapElementComponent is null.
        RemoveFromOverlappingBuildings(view.TemporaryOrRealPos);
    }

    /// <summary>Returns the name of the rubble, such as "Rubble_02_00" for a building of 4×4 cells. Larger buildings have their own rubble.</summary>
    private static string GetRubbleName(MapElement element) => element.BuildingType switch
    {
        VKBuildingType.Castle => $"Rubble_04_{element.GetLevelZone():00}",
        VKBuildingType.Barrack => "Rubble_05_Barrack",
        VKBuildingType.Farm => "Rubble_05_Farm",
        VKBuildingType.WheatField => "Rubble_05_Wheat",
        _ => $"Rubble_{element.Height / 2:00}_00",
    };

    /// <summary>
    /// Shows the picture for the building's level. Pictures are named kind_01, kind_02 and so on; a level without a picture uses the one of the
    /// level below. Most pictures of higher levels are loaded only when they are needed.
    /// </summary>
    private void ShowModelLevel(MapElement mapElement)
    {
        if (buildingSpriteRenderer?.Sprite is not { Atlas: { } atlas } first || !first.Name.Contains("_01", StringComparison.Ordinal))
            return;
        for (var level = mapElement.GetModelLevel(); level > 1; level--)
        {
            var name = first.Name.Replace("_01", $"_{level:00}");
            if ((atlas.Find(name) ?? Resources2.Load<Sprite>($"FieldElements/Levels/{name}:{name}", allowNull: true)) is not { } picture)
                continue;
            buildingSpriteRenderer.Sprite = picture;
            return;
        }
    }

    private void FadeOut() => SetAnimatorBool(ANIMATOR_FADEOUT, true);

    private void SetAnimatorBool(string name, bool value)
    {
        if (animator == null || !this.Exists())
            return;
        if (value)
            animator.Enabled = true;
        animator.SetBool(name, value);
    }

    private void StopAnimator()
    {
        animCount = 0;
        // Keeps the animator running if its next animation was requested before the last one ended.
        if (animator != null)
            animator.Enabled = animator.GetBool(ANIMATOR_FADEOUT) || animator.GetBool(ANIMATOR_SELECTED);
    }

    private void Hide(IEnumerable<SpriteRenderer> renderers)
    {
        foreach (var renderer in renderers.Where(static it => it.SceneObject.ActiveSelf).ToArray())
        {
            renderer.SceneObject.SetActive(false);
            beforeEnableRenderers.Add(renderer);
        }
        foreach (var effect in SceneObject.GetComponentsInChildren<ParticleEnablePlayComponent>())
        {
            effect.SceneObject.SetActive(false);
            beforeEnableEffects.Add(effect);
        }
    }

    private void ShowHiddenParts()
    {
        foreach (var renderer in beforeEnableRenderers)
        {
            if (renderer.Exists())
                renderer.SceneObject.SetActive(true);
        }
        foreach (var effect in beforeEnableEffects)
        {
            if (effect.Exists())
                effect.SceneObject.SetActive(true);
        }
        beforeEnableRenderers.Clear();
        beforeEnableEffects.Clear();
    }
}
