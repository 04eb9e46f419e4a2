using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the range of a building on the ground. At scale 1, a circle has a radius of two cells.</summary>
public class AttackRangeUIViewComponent : UIViewWithMapElementComponent
{
    /// <summary>Scale of the circle around a barrack: the radius is 24 cells. The circle has no effect on when the units come out.</summary>
    private const float ArmyBuildingScale = 12;

    [TemplateField] private SceneObject maxRangeObj;
    [TemplateField] private SceneObject? minRangeObj;

    protected override bool useFastUpdate => false;

    public void Initialize(MapElementComponent mapElementComponent, Vector3 spritePos)
    {
        base.Initialize(mapElementComponent);
        Transform.Position = spritePos;
        SetActiveMaxAttackRange(false);
        SetActiveMinAttackRange(false);
        var element = mapElementComponent.MapElement!;
        var info = element.BuildingInfo;
        float? scale = element switch
        {
            Railgun => 1,
            // Shows the range of the tower into which the trap turns.
            TeslaTrap => info.maxAttackRange * 0.5f,
            DefenceBuilding defence => defence.MaxRange * 0.5f,
            ArmyBuilding => ArmyBuildingScale,
            TrapBall => info.TriggerRadius * 0.5f,
            Trap => info.damageRange * 0.5f,
            _ => null,
        };
        if (scale == null)
            return;
        maxRangeObj.Transform.LocalScale = new Vector3(scale.Value);
        if (element is Railgun railgun)
            InitializeBeam(railgun);
        mapElementComponent.SelectedObserver += SetActiveMaxAttackRange;
        if (info.minAttackRange < 1 || minRangeObj == null)
            return;
        minRangeObj.Transform.LocalScale = new Vector3(info.minAttackRange * 0.5f);
        mapElementComponent.SelectedObserver += SetActiveMinAttackRange;
    }

    public void SetActiveMaxAttackRange(bool enable) => maxRangeObj.SetActive(enable);

    public void SetActiveMinAttackRange(bool enable) => minRangeObj?.SetActive(enable);

    public override void FastUpdate()
    {
    }

    protected override void OnDestroyMapElementComponent()
    {
        if (MapElement is Railgun railgun)
            railgun.RotationObservers -= OnRotation;
        MapElementComponent!.SelectedObserver -= SetActiveMaxAttackRange;
        MapElementComponent.SelectedObserver -= SetActiveMinAttackRange;
    }

    private void InitializeBeam(Railgun railgun)
    {
        if (maxRangeObj.FindInChildren("Sprite", includeInactive: true) is not { } beam)
            return;
        // At scale 1, the picture is one cell wide and four cells (10 world units) long, and its origin is in the middle.
        // The beam is six cells wide and starts a little in front of the building's centre.
        var length = railgun.MaxRange * 0.25f;
        beam.Transform.LocalScale = new Vector3(6, length, 1);
        beam.Transform.LocalPosition = beam.Transform.LocalPosition with { Z = length * 5 + railgun.Height * 0.5625f };
        railgun.RotationObservers += OnRotation;
        if (railgun.GetRotatingEffect() is { } effect)
            OnRotation(effect);
    }

    private void OnRotation(IRotatingEffect effect)
        => maxRangeObj.Transform.LookAt(MapElementComponent!.FieldComponent!.GetWorldPositionFromFixedPointPosition(effect.TargetPosition));
}
