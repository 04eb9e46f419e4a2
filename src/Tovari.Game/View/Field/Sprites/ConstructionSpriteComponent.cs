using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Base class for the pictures shown during construction and upgrades. They depend on the size of the building's ground.</summary>
public abstract class ConstructionSpriteComponent : DepthMapElementComponent
{
    /// <summary>Places these pictures in front of the picture of the building, which has the same sorting order.</summary>
    private const float DepthOffset = -0.2f;

    protected override bool useFastUpdate => false;

    public abstract void Initialize(MapElement mapElement);

    public sealed override void FastUpdate()
    {
    }

    /// <summary>Returns whether the pictures must not be shown, because they would reveal a trap in battle.</summary>
    protected static bool IsHidden(MapElement element)
        => MapElementExtensions.IsTrap(element) && TouchSystem.FieldComponent?.GameLogicComponent is not { IsPeacefulMode: true };

    /// <summary>
    /// Returns the picture for the width of the element: 2, 4, 6, 8 or 10 cells. Barracks use the one for 4, because they cover only part of their
    /// ground.
    /// </summary>
    protected static Sprite? LoadConstructionSprite(string kind, MapElement element)
    {
        var name = $"Site_{(element.BuildingType == VKBuildingType.Barrack ? 2 : element.Width / 2):00}_{kind}";
        return Load($"Levels/{name}:{name}");
    }

    protected static Sprite? Load(string name) => Resources2.Load<Sprite>("FieldElements/" + name, allowNull: false);

    protected void PlacePictures(MapElement element)
    {
        depthObject ??= Transform.Children is [var first, ..] ? first.SceneObject : null;
        InitializeMapElementConstant(element);
        // The parent of the pictures was raised. The pictures are moved down again, so that they stay on the ground.
        foreach (var picture in DepthTransform.Children)
            picture.LocalPosition = new Vector3(0, GetOffsetToCenter(element), DepthOffset);
    }
}
