namespace Tovari;

/// <summary>Lets units pass the walls in the area.</summary>
public class JumpSpellLogic(BattleSpell battleSpell) : SpellLogic(battleSpell)
{
    protected override BattleSide TargetBattleSide => BattleSide.Defence;

    protected override void StartSpellInternal()
    {
        var opened = SetWallJumpability(true);
        if (opened.Count == 0)
            return;
        Field.DestroyBuildingLogic([.. opened]);
        foreach (var wall in opened)
            Field.ReachableMap!.OnMapElementDestroy(wall);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        var closed = SetWallJumpability(false);
        if (closed.Count == 0)
            return;
        foreach (var wall in closed)
            Field.PutMapElementRoomData(wall);
        Field.OnCreatedBattleBuilding(closed);
        Field.RecreateReachableMap();
    }

    /// <summary>Opens or closes the walls in the area. Returns those that changed, which excludes walls that another spell keeps open.</summary>
    private List<MapElement> SetWallJumpability(bool jumpable) =>
        [.. GetTargetMapElements().Where(element => element is Wall { IsAlive: true } wall && wall.SetJumpability(jumpable))];
}
