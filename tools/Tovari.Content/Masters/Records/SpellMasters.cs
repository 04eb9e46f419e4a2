namespace Tovari.Content;

/// <summary>Reads spells. Their type can only be set in the constructor.</summary>
internal sealed class SpellMasters() : MasterReader(nameof(SpellType))
{
    public override void Clear() => Master<SpellType>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
        => registry.Add(entry.Require<int>("Id"), ObjectWriter.Fill(new SpellType(entry.Require<SpellLogicType>("Type")), entry), entry);
}
