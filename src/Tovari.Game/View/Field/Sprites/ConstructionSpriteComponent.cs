using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>What stands over a building while it is worked on. Its pictures go with the ground plan.</summary>
public abstract class ConstructionSpriteComponent : DepthMapElementComponent
{
    /// <summary>Before the pictures of the building, which share their order with these.</summary>
    private const float Nearer = -0.2f;

    protected override bool useFastUpdate => false;

    public abstract void Initialize(MapElement mapElement);

    public sealed override void FastUpdate()
    {
    }

    /// <summary>Traps don't betray themselves in battle.</summary>
    protected static bool IsHidden(MapElement element)
        => MapElementExtensions.IsTrap(element) && TouchSystem.FieldComponent?.GameLogicComponent is not { IsPeacefulMode: true };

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
            picture.LocalPosition = new Vector3(0, GetWayToMiddle(element), Nearer);
    }
}
