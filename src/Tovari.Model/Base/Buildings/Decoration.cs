/*
 * Describes a statue by its master data, from which the kind and sub-ID are read, so both need
 * RefreshMaster to have run.
 */
namespace Tovari;

/// <summary>A statue.</summary>
public class Decoration : MapElement
{
    private DecorationMaster? decorationMaster;

    public Decoration()
    {
    }

    /// <summary>
    /// The level is 0, and the kind is passed as the sub-ID.
    /// </summary>
    public Decoration(DecorationType kind) : base(0, (int)kind)
    {
    }

    public DecorationType DecorationType => decorationMaster!.DecorationType;

    public override MapType MapType => MapType.Decoration;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.DecorationMaster;

    public override bool IsDecorative => true;

    /// <summary>
    /// All values keep their defaults of −1 or null, so the UI shows none.
    /// </summary>
    public override BuildingInfo BuildingInfo => new();

    public override int GetSubId() => (int)DecorationType;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_4_4;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override MapElementMaster? GetUpgradeMaster() => null;

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref decorationMaster);
    }
}
