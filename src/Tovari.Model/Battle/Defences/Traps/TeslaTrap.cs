namespace Tovari;

/// <summary>A hidden tower that rises when attackers come near, or when they have destroyed 51 % of the buildings.</summary>
public class TeslaTrap : RangeTrap
{
    private const int MAX_DESTRUCTION_WHILE_HIDDEN = 50;

    public override bool ToGround => true;

    public override bool ToAir => true;

    public override MapType MapType => MapType.TeslaTrap;

    /// <summary>The data of the hidden tower.</summary>
    public override BuildingInfo BuildingInfo => CreateFromMaster(GetDefenceMaster()).BuildingInfo;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_4_4;

    public override bool[,] GetMatrix() => Matrix.HQ;

    /// <summary>Returns the master record of the hidden tower.</summary>
    public MapElementMaster GetDefenceMaster() => GetMaster(GetId(MapType.TeslaTower, Level, 0), MapElementMasterType)!;

    public override void InitializeMinimalBattleContext()
    {
        base.InitializeMinimalBattleContext();
        if (IsCompleted())
            return;
        Destroy();
        CreateTower().InitializeMinimalBattleContext();
    }

    public override void InitializeBattleContext()
    {
        // The upgrade may have just ended. InitializeMinimalBattleContext would replace the trap by a tower that doesn't attack.
        SetBuildingStateNormal();
        base.InitializeBattleContext();
        Field.BattlePlayer!.BattleResult.ProgressChangeObservers += OnProgressChange;
    }

    public override void Destroy()
    {
        base.Destroy();
        UnsubscribeFromProgress();
    }

    protected override void Start(Unit? steppedUnit, int newMapPos)
    {
        base.Start(steppedUnit, newMapPos);
        UnsubscribeFromProgress();
    }

    protected override void EffectLate()
    {
        base.EffectLate();
        CreateTower().InitializeBattleContext();
    }

    private MapElement CreateTower() => Field.CreateBuildingOnBattle(MapPosition, MapType.TeslaTower, Level, GetBuildingState());

    private void UnsubscribeFromProgress()
    {
        if (field?.BattlePlayer is { } battle)
            battle.BattleResult.ProgressChangeObservers -= OnProgressChange;
    }

    private void OnProgressChange()
    {
        if (Field.BattlePlayer!.BattleResult.CurrentValue > MAX_DESTRUCTION_WHILE_HIDDEN)
            Start(null, -1);
    }
}
