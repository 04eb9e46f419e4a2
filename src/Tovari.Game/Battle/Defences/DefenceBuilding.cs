/*
 * Supplies what defence buildings share: their master data, common layouts and the categories by
 * which attackers pick them.
 */
namespace Tovari;

/// <summary>A building that shoots at attackers.</summary>
public abstract partial class DefenceBuilding : Building
{
    /// <summary>
    /// Null until RefreshMaster has run, which derives it anew from Master.
    /// </summary>
    protected DefenceBuildingMaster? defenceMaster;

    public override AbilityEnemyCategory EnemyCategory => AbilityEnemyCategory.DefenceBuilding;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DefenceBuildingMaster;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    /// <summary>
    /// Each favourite is one bit, so these two are added to those of the base class.
    /// </summary>
    public override uint CalculateFavoriteMask() =>
        base.CalculateFavoriteMask() | 1u << (int)CardFavorite.DefenceBuilding | 1u << (int)CardFavorite.OtherSideUnit;

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        defenceMaster = DefenceBuildingMaster.Extract(Master);
    }
}
