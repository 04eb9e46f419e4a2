using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A statue, by whom it shows and of what it is made.</summary>
public class DecorationSpriteComponent : BaseBuildingSpriteComponent
{
    private const string ContainerPath = "FieldElements/Textures/Decoration/Statue.asset";

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        // Before the rest, which looks at the picture for what it hides.
        buildingSpriteRenderer!.Sprite = GetSprite(((Decoration)mapElementComponent.MapElement!).DecorationType);
        base.Initialize(mapElementComponent);
    }

    public static Sprite? GetSprite(DecorationType type) => Enum.IsDefined(type) && type != DecorationType.Undefined
        ? Resources2.Load<MultiSpriteContainer>(ContainerPath, allowNull: false)!.GetSprite(PictureNames.StatueName(type))
        : throw new InvalidOperationException("Undefined DecorationType at DecorationSpriteComponent: " + type);
}

/// <summary>A tree or stone. It lies among the rubble until something comes near.</summary>
public class ObstacleSpriteComponent : BaseBuildingSpriteComponent
{
    private const float SwayDegrees = 0.9f;

    /// <summary>Pictures of each kind, among which the place chooses.</summary>
    private const uint Looks = 3;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        var (pictures, obstacle) = (mapElementComponent.FieldComponent!.GetRubbleSpriteContainer(), (Obstacle)mapElementComponent.MapElement!);
        // Before the rest, which looks at the picture for what it hides.
        buildingSpriteRenderer!.Sprite = pictures.GetSprite(GetPictureName(obstacle));
        base.Initialize(mapElementComponent);
        // One template serves all of them, and the high trees take more ground than the others.
        buildingSpriteRenderer.Transform.Parent!.LocalPosition = Vector3.UnitY * GetWayToMiddle(obstacle);
        buildingSpriteRenderer.Material = pictures.MaskMaterial;
        buildingSpriteRenderer.SortingLayer = VKSortingLayers.RUBBLE;
    }

    /// <summary>The first of a kind has no number of its own; the next ones end in _2 and _3.</summary>
    internal static string GetPictureName(Obstacle obstacle)
    {
        // Not the dice that the gems under it are drawn with: looks would give them away.
        var look = ((uint)obstacle.MapPosition * 0x9E3779B1 >> 16) % Looks;
        return $"Obstacle_{(int)obstacle.ObstacleType:00}{(look == 0 ? "" : $"_{look + 1}")}";
    }

    protected override void UpdateInternal()
    {
        // Each tree has its own moment, or the whole wood would nod.
        if (MapElement is Obstacle { ObstacleType: ObstacleType.MediumTree2 } tree)
            buildingSpriteRenderer!.Transform.LocalEulerAngles = new Vector3(0, 0, SwayDegrees * MathF.Sin(Time.Now + tree.MapPosition));
    }
}

/// <summary>The attacker's camp.</summary>
public class HQSpriteComponent : BaseBuildingSpriteComponent;
