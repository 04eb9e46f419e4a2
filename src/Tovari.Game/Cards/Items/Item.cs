/*
 * The common base through which battle rewards and flat serialization handle item stacks of
 * different kinds. Subclasses describe their stack by overriding the virtual members, and
 * SerializeRoot hands the item itself to the shared byte array helper.
 */
using Tovari;

namespace Velmora;

/// <summary>A stack of one item.</summary>
public partial class Item : IBattleRewardElement, IFlatSerializable<ItemData>, IBaseFlatSerializable
{
    /// <summary>Makes the item of the record's kind.</summary>
    public static Item CreateFromData(ItemData data) => throw new NotImplementedException();

    public virtual string DisplayName => throw new NotImplementedException();

    public virtual string TexturePath => throw new NotImplementedException();

    /// <summary>
    /// EvolutionMaterial, for one, answers with the amount given to its constructor.
    /// </summary>
    public virtual int Number => throw new NotImplementedException();

    public virtual bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm) => throw new NotImplementedException();

    public Offset<ItemData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(ItemData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
