namespace Tovari;

/// <summary>The view of a barrack or an ambush. At home, a bubble above the building shows its card, or a notice if there is none.</summary>
public class BarrackComponent : MapElementHoverButtonComponent
{
    /// <summary>Height at which the bubble floats before a battle, above the label with the building's skill power.</summary>
    private const float BubbleHeightBeforeBattle = 34;

    private IBarrack? barrack;

    /// <summary>Whether the building had a card when the bubble was last updated.</summary>
    private bool hasCard;

    public override void Initialize(FieldComponent fieldComponent, MapElement mapElement)
    {
        base.Initialize(fieldComponent, mapElement);
        barrack = (IBarrack)mapElement;
        hasCard = barrack.HasCard;
        mapElement.Field.StartBattleModeObservers += OnStartBattleMode;
    }

    public override void UpdateHoverButton()
    {
        if (hoverView != null && barrack!.HasCard != hasCard)
        {
            hoverView.DestroyOrConfirm(false);
            hoverView = null;
        }
        hasCard = barrack!.HasCard;
        ShowHoverView();
    }

    public override void NormalizeGroupButtons()
    {
        if (!IsGroupButtonUpToDate() && ClearAndCheckIfSelectedForGroupButton())
            OpenGroupButtons(new BarrackGroupButtonUIAction(this));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // On bases that the player visits or is about to attack, barracks show their cards until the battle begins, but ambushes don't. Replays show
        // neither, because they start with the battle.
        if (hasCard && Session is { IsAccessLimited: true, IsReplayMode: false } && !MapElementExtensions.IsTrap(MapElement!))
            SetHoverView();
    }

    protected override void InitializeBuildMode()
    {
        base.InitializeBuildMode();
        barrack!.ChangeUnitObservers += UpdateHoverButton;
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<BarrackGroupButtonUIView>();

    protected override void SetHoverView()
    {
        if (barrack!.HasCard)
        {
            var unit = new BarrackUnitHoverUIAction(this);
            if (Session.IsPrebattleMode)
                unit.View.Height = BubbleHeightBeforeBattle;
            unit.Perform(SceneObject);
            hoverView = unit.View;
            return;
        }
        var notice = new BuildingNotificationUIAction(this, false);
        notice.Perform(SceneObject);
        hoverView = notice.View;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (barrack == null)
            return;
        barrack.Field.StartBattleModeObservers -= OnStartBattleMode;
        barrack.ChangeUnitObservers -= UpdateHoverButton;
        barrack = null;
    }

    private void OnStartBattleMode()
    {
        if (IsHoverButtonPerformed())
            hoverView!.Close();
    }
}
