/*
 * Adds a firing mode to a cannon and keeps it in the building's saved data. SwitchMode changes
 * only the value in memory.
 */
namespace Tovari;

/// <summary>Shoots bolts, or fire, as the player chooses.</summary>
public partial class Ballista : Cannon
{
    public BallistaMode Mode { get; private set; }

    public override MapType MapType => MapType.Ballista;

    public void SwitchMode() => Mode = Mode == BallistaMode.Normal ? BallistaMode.Fire : BallistaMode.Normal;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.BallistaMaster;

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // Without saved ballista data the mode falls back to Normal.
        Mode = data.GetSpecialization(new BallistaData())?.Mode ?? BallistaMode.Normal;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        // The kind tells a reader which table the offset points to, so the two must change
        // together.
        kind = MapElemDataSpec.BallistaData;
        offset = BallistaData.CreateBallistaData(fbb, Mode).Value;
    }
}
