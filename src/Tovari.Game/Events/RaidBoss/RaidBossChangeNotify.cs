/*
 * Puts the change notice behind the common serializer interfaces, with RaidBossChangeNotifyData as
 * its table type; SerializeRoot gives the whole object to Make for a byte array.
 */
using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>Tells that a map has changed.</summary>
public partial class RaidBossChangeNotify : IFlatSerializable<RaidBossChangeNotifyData>, IBaseFlatSerializable
{
    public Offset<RaidBossChangeNotifyData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(RaidBossChangeNotifyData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
