namespace Tovari;

/// <summary>The view of the attacker's headquarters. Before a battle the player can drag them, even beyond the edges of the field.</summary>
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

    /// <summary>Also prepares the headquarters for the battle.</summary>
    public override void Initialize(FieldComponent fieldComponent, MapElement mapElement)
    {
        base.Initialize(fieldComponent, mapElement);
        mapElement.InitializeBattleContext();
        InitializeBattleContext();
    }

    /// <summary>Shows the rubble of headquarters that were destroyed in battle. Does nothing outside battles.</summary>
    public override void Destroy()
    {
        if (!Session.IsBattleMode)
            return;
        hpGauge?.SetActive(false);
        SpriteComponent?.SetRubbleSprite();
    }

    /// <summary>Headquarters have no buttons: they are selected only while the player drags them.</summary>
    protected override bool ShouldDisplayGroupButton() => false;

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
