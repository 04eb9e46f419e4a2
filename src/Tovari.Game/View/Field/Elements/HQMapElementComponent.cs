using Tovari.Engine;

namespace Tovari;

/// <summary>The attacker's camp. Before a battle the player carries it over the field, also past its edges.</summary>
public class HQMapElementComponent : MapElementComponent
{
    public void ShowMovementArrows(VectorFixedPoint2? outOfBoundsPos = null)
    {
        FieldComponent!.AddSelectMapElements(this);
        ToggleMovementArrowsVisible(true, outOfBoundsPos);
    }

    public void HideMovementArrows()
    {
        FieldComponent!.RemoveSelectMapElements(this);
        ToggleMovementArrowsVisible(false);
    }

    public void SetColor(bool isPlaceable)
    {
        if (SpriteComponent is not { BuildingColorComponent: { } color })
            return;
        if (isPlaceable)
            color.SetDefaultColor(color.Enabled);
        else
            color.SetColor(EngineUtils.COLOR_HQ_RED);
    }

    /// <summary>It doesn't wait for the battle: the camp stands before that begins.</summary>
    public override void Initialize(FieldComponent fieldComponent, MapElement mapElement)
    {
        base.Initialize(fieldComponent, mapElement);
        mapElement.InitializeBattleContext();
        InitializeBattleContext();
    }

    /// <summary>It is never taken from the field: of a fallen camp the rubble stays.</summary>
    public override void Destroy()
    {
        if (!Session.IsBattleMode)
            return;
        hpGauge?.SetActive(false);
        SpriteComponent?.SetRubbleSprite();
    }

    protected override void CreateHoverButton()
    {
    }

    protected override void UpdateForBuildMode()
    {
    }

    protected override void OnPlacedComplete() => DestroyMovementUI();

    protected override SEClips GetMoveSe() => SEClips.HQMove;

    protected override bool IsPlayMoveSe() => true;
}
