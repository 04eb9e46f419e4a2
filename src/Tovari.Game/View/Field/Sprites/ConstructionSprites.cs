using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What stands over a building while it is worked on. Its pictures go with the ground plan.</summary>
public abstract class ConstructionSpriteComponent : DepthMapElementComponent
{
    /// <summary>From the point that elements hang from up to their middle, on the screen.</summary>
    private const float MiddleLift = 2.437f;

    /// <summary>Before the pictures of the building, which share their order with these.</summary>
    private const float Nearer = -0.2f;

    protected override bool useFastUpdate => false;

    public abstract void Initialize(MapElement mapElement);

    public sealed override void FastUpdate()
    {
    }

    /// <summary>Traps don't betray themselves in battle.</summary>
    protected static bool IsHidden(MapElement element)
        => MapElementExtensions.IsTrap(element) && GameEnvironment.GetGameLogicComponent() is not { IsPeacefulMode: true };

    /// <summary>Sites are drawn for 2, 4, 6, 8 and 10 cells. A barrack stands in the middle of its drill ground.</summary>
    protected static Sprite? LoadSite(string kind, MapElement element)
    {
        var name = $"Site_{(element.BuildingType == VKBuildingType.Barrack ? 2 : element.Width / 2):00}_{kind}";
        return Load($"Levels/{name}:{name}");
    }

    protected static Sprite? Load(string name) => Resources2.Load<Sprite>("FieldElements/" + name, allowNull: false);

    protected void Place(MapElement element)
    {
        depthObject ??= Transform.Children is [var first, ..] ? first.SceneObject : null;
        InitializeMapElementConstant(element);
        // The lift is there for the order alone: the pictures stay on the ground, as those of buildings do.
        foreach (var picture in DepthTransform.Children)
            picture.LocalPosition = new Vector3(0, MiddleLift - GetLift(element), Nearer);
    }
}

/// <summary>The scaffolding of a new building.</summary>
public class UnderConstructionSpriteComponent : ConstructionSpriteComponent
{
    [TemplateField]
    private SpriteRenderer fenceSpriteRenderer = null!;

    [TemplateField]
    private SpriteRenderer floorSpriteRenderer = null!;

    public SpriteRenderer FenceSpriteRenderer => fenceSpriteRenderer;

    public SpriteRenderer FloorSpriteRenderer => floorSpriteRenderer;

    public bool Owns(SpriteRenderer it) => it == fenceSpriteRenderer || it == floorSpriteRenderer;

    public override void Initialize(MapElement mapElement)
    {
        Place(mapElement);
        (fenceSpriteRenderer.SortingLayer, floorSpriteRenderer.SortingLayer) = (VKSortingLayers.DEFAULT, VKSortingLayers.FLOOR);
        if (IsHidden(mapElement))
            return;
        fenceSpriteRenderer.Sprite = LoadSite("New", mapElement);
        // Traps lie in the open, without a yard.
        if (!MapElementExtensions.IsTrap(mapElement))
            floorSpriteRenderer.Sprite = Load($"Textures/Stocks:Yard_{mapElement.Width:00}");
    }
}

/// <summary>What an upgrade adds to a building that stands.</summary>
public class UpgradeSpriteComponent : ConstructionSpriteComponent
{
    [TemplateField]
    private SpriteRenderer spriteRenderer = null!;

    public SpriteRenderer SpriteRenderer => spriteRenderer;

    public override void Initialize(MapElement mapElement)
    {
        Place(mapElement);
        (spriteRenderer.SortingLayer, spriteRenderer.SortingOrder) = (VKSortingLayers.DEFAULT, -1);
        if (!IsHidden(mapElement))
            spriteRenderer.Sprite = LoadSite("Upgrade", mapElement);
    }
}
