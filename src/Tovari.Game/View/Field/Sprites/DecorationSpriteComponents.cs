using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a statue. Its picture depends on the person and the material.</summary>
public class DecorationSpriteComponent : BaseBuildingSpriteComponent
{
    private const string ContainerPath = "FieldElements/Textures/Decoration/Statue.asset";

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        // Set before the call of base.Initialize, which uses the picture to calculate the covered cells.
        buildingSpriteRenderer!.Sprite = GetSprite(((Decoration)mapElementComponent.MapElement!).DecorationType);
        base.Initialize(mapElementComponent);
    }

    public static Sprite? GetSprite(DecorationType type) => Enum.IsDefined(type) && type != DecorationType.Undefined
        ? Resources2.Load<MultiSpriteContainer>(ContainerPath, allowNull: false)!.GetSprite(PictureNames.StatueName(type))
        : throw new InvalidOperationException("Undefined DecorationType at DecorationSpriteComponent: " + type);
}

/// <summary>
/// Shows an obstacle, such as a tree or stone. At first it is drawn in the layer of the rubble. When its drawing order is updated, for example
/// because another picture overlaps it, it is sorted like a building.
/// </summary>
public class ObstacleSpriteComponent : BaseBuildingSpriteComponent
{
    private const float SwayDegrees = 0.9f;

    /// <summary>Number of pictures for each kind of obstacle. The obstacle's position determines which one is used.</summary>
    private const uint PicturesPerKind = 3;

    public override void Initialize(MapElementComponent mapElementComponent)
    {
        var (pictures, obstacle) = (mapElementComponent.FieldComponent!.GetRubbleSpriteContainer(), (Obstacle)mapElementComponent.MapElement!);
        // Set before the call of base.Initialize, which uses the picture to calculate the covered cells.
        buildingSpriteRenderer!.Sprite = pictures.GetSprite(GetPictureName(obstacle));
        base.Initialize(mapElementComponent);
        // Set here, not in the template, because all obstacles share the template and some have a larger ground.
        buildingSpriteRenderer.Transform.Parent!.LocalPosition = Vector3.UnitY * GetOffsetToCenter(obstacle);
        buildingSpriteRenderer.Material = pictures.MaskMaterial;
        buildingSpriteRenderer.SortingLayer = VKSortingLayers.RUBBLE;
    }

    /// <summary>Returns the name of the picture. The first one of a kind has no suffix, the others end in _2 and _3.</summary>
    internal static string GetPictureName(Obstacle obstacle)
    {
        // Doesn't use the random number that determines the gems under the obstacle, because the picture would reveal them.
        var pictureNumber = ((uint)obstacle.MapPosition * 0x9E3779B1 >> 16) % PicturesPerKind;
        return $"Obstacle_{(int)obstacle.ObstacleType:00}{(pictureNumber == 0 ? "" : $"_{pictureNumber + 1}")}";
    }

    protected override void UpdateInternal()
    {
        // Adds the position to the time, so that the trees don't sway in unison.
        if (MapElement is Obstacle { ObstacleType: ObstacleType.MediumTree2 } tree)
            buildingSpriteRenderer!.Transform.LocalEulerAngles = new Vector3(0, 0, SwayDegrees * MathF.Sin(Time.Now + tree.MapPosition));
    }
}

/// <summary>Shows the attacker's headquarters.</summary>
public class HQSpriteComponent : BaseBuildingSpriteComponent;
