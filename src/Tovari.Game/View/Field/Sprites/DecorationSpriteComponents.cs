using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A statue, by whom it shows and of what it is made.</summary>
public class DecorationSpriteComponent : BaseBuildingSpriteComponent
{
    private const string ContainerPath = "FieldElements/Textures/Decoration/Statue.asset";

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        base.Initialize(mapElementComponent);
        buildingSpriteRenderer!.Sprite = GetSprite(((Decoration)MapElement!).DecorationType);
    }

    public static Sprite? GetSprite(DecorationType type) => Enum.IsDefined(type) && type != DecorationType.Undefined
        ? Resources2.Load<MultiSpriteContainer>(ContainerPath, allowNull: false)!.GetSprite(PictureNames.StatueName(type))
        : throw new InvalidOperationException("Undefined DecorationType at DecorationSpriteComponent: " + type);
}

/// <summary>A tree or stone. It lies among the rubble until something comes near.</summary>
public class ObstacleSpriteComponent : BaseBuildingSpriteComponent
{
    private const float SwayDegrees = 0.9f;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        var pictures = mapElementComponent.FieldComponent!.GetRubbleSpriteContainer();
        // Before the rest, which looks at the picture for what it hides.
        buildingSpriteRenderer!.Sprite = pictures.GetSprite($"Obstacle_{(int)((Obstacle)mapElementComponent.MapElement!).ObstacleType:00}");
        base.Initialize(mapElementComponent);
        buildingSpriteRenderer.Material = pictures.MaskMaterial;
        buildingSpriteRenderer.SortingLayer = VKSortingLayers.RUBBLE;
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
