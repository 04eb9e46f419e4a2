using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The ground of the field, under everything else.</summary>
public class FieldPlaneComponent : Component
{
    public const int EXPECTED_W = Field.EXPECTED_WIDTH;
    public const int EXPECTED_H = Field.EXPECTED_WIDTH;

    public static readonly Vector3 FieldPlaneposition = new(-6.15f, 0, -5.64f);

    [TemplateField]
    private Renderer? meshRenderer = null;

    protected override void OnStart()
    {
        if ((meshRenderer ?? SceneObject.GetComponent<Renderer>()) is not { } ground)
            return;
        (ground.SortingLayer, ground.SortingOrder) = (VKSortingLayers.FIELD, -1);
        ground.Transform.Position = FieldPlaneposition;
    }
}

/// <summary>One tile of the outline around what keeps buildings off, where it is an object of its own.</summary>
public class FieldPlaceTileComponent : UniqueMonoBehaviour
{
    [TemplateField]
    private SpriteRenderer spriteRenderer = null!;

    public void UpdateSprite(Sprite sprite) => spriteRenderer.Sprite = sprite;
}
