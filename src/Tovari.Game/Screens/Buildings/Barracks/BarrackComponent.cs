namespace Tovari;

/// <summary>A barrack or an ambush on the home field. A bubble shows who guards it, or that nobody does.</summary>
public class BarrackComponent : MapElementHoverButtonComponent
{
    /// <summary>Before a battle a plate with the skill power hangs on the roof.</summary>
    private const float HeightOverSkillPower = 34;

    private IBarrack? barrack;

    /// <summary>What the present bubble tells.</summary>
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
        // Who looks at a base that isn't his sees the guards until the battle begins, but no ambush. Replays begin with the battle.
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
                unit.View.Height = HeightOverSkillPower;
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
