/*
 * Ties the laboratory to its master data and saves the one value it adds, the alert id.
 * RefreshMaster fills laboMaster, which MaxSpellNum reads, so the master must be refreshed before
 * anyone asks for the limit. DeserializeSpecialization and SerializeSpecialization are a pair on
 * the MagicLaboratoryData table: a change to one needs the same change in the other.
 */
namespace Tovari;

/// <summary>Spells are made and kept here.</summary>
public partial class MagicLaboratory : Building
{
    private MagicLaboratoryMaster? laboMaster;

    /// <summary>The notification that announces that all spells are ready.</summary>
    public int CompleteAllSpellsAlertId { get; set; }

    public int MaxSpellNum => laboMaster!.MaxSpellNum;

    public override MapType MapType => MapType.MagicLaboratory;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.MagicLaboratoryMaster;

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public List<Spell> SpellList => throw new NotImplementedException();

    public Spell GetSpellBy(SpellLogicType type) => throw new NotImplementedException();

    /// <summary>Takes one spell from the stock.</summary>
    public void SubtractSpell(SpellLogicType logicType) => throw new NotImplementedException();

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // A null result from GetSpecialization sets the id to 0 instead of keeping an earlier one.
        CompleteAllSpellsAlertId = data.GetSpecialization(new MagicLaboratoryData())?.CompleteAllSpellsAlertId ?? 0;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.MagicLaboratoryData;
        // Value strips the type from the FlatBuffers offset, so kind must name the table that was
        // written.
        offset = MagicLaboratoryData.CreateMagicLaboratoryData(fbb, CompleteAllSpellsAlertId).Value;
    }

    protected override void RefreshMaster()
    {
        base.RefreshMaster();
        GetSpecializedMaster(ref laboMaster);
    }
}
