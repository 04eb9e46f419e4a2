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

    protected static void Remark(MapElement element) => LogService.LogWarning("未定義の建築中画像呼び出し MapElement:" + element);

    protected static Sprite? Load(string folder, string name) => Resources2.Load<Sprite>($"FieldElements/Textures/{folder}:{name}", allowNull: false);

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
        var (fence, floor) = GetNames(mapElement);
        fenceSpriteRenderer.Sprite = Load("UnderConstruction", "UnderConstructionFence_" + fence);
        floorSpriteRenderer.Sprite = Load("UnderConstruction", "UnderConstruction" + floor);
    }

    private static (string Fence, string Floor) GetNames(MapElement element)
    {
        var isTrap = MapElementExtensions.IsTrap(element);
        switch (element.BuildingType)
        {
            case VKBuildingType.Barrack:
                return ("05_Barrack", "Floor_05_Barrack");
            case VKBuildingType.WheatField:
                return ("05_WheatField", "Floor_05_WheatField");
            case VKBuildingType.Farm:
                return ("05_Farm", "Floor_05_Farm");
        }
        switch (element.Height)
        {
            case 2 when isTrap:
                return ("01", "Shadow_01");
            case 4:
                return ("02", isTrap ? "Shadow_02" : "Floor_02");
            case 6 when !isTrap:
                return ("03", "Floor_03");
            default:
                Remark(element);
                return ("03", "Floor_03");
        }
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
            spriteRenderer.Sprite = Load("Upgrade", "Upgrade_" + GetName(mapElement));
    }

    private static string GetName(MapElement element)
    {
        switch (element.BuildingType)
        {
            case VKBuildingType.Barrack or VKBuildingType.WheatField or VKBuildingType.Farm:
                return "05_" + element.BuildingType;
        }
        if (element.Height is 2 or 4 or 6 or 8)
            return $"0{element.Height / 2}";
        Remark(element);
        return "03";
    }
}
