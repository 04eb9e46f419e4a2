using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a building and, while it is selected at home or on a scouted base, its range on the ground.</summary>
public class AttackRangeSpriteComponent : BaseBuildingSpriteComponent
{
    public override void InitializeBuildMode()
    {
        base.InitializeBuildMode();
        var element = MapElement!;
        var path = GameEnvironment.AttackRangePath + (element is Trap ? "_Trap" : "") + (element is Railgun ? "_Railgun" : "");
        if (Resources2.LoadPrefab(path, allowNull: true) is not { } template || MapElementComponent?.FieldComponent is not { } field)
            return;
        var position = field.GetWorldPositionFromFixedPointPosition(element.GetCenterPosition());
        Scene.Instantiate(template, position, Quaternion.Identity, Transform)
            .GetComponent<AttackRangeUIViewComponent>()?.Initialize(MapElementComponent, position);
    }
}
