/*
 * Represents an unlocked general by id and level. The fixed data, such as the headquarters' hit
 * points, comes from the master record.
 */
namespace Tovari;

/// <summary>A general that the player has unlocked.</summary>
public partial class General : IFlatSerializable<GeneralData>, IBaseFlatSerializable
{
    public General()
    {
    }

    /// <summary>
    /// The level stays at its initial 1.
    /// </summary>
    public General(int id) => Id = id;

    public int Id { get; private set; }

    public int Level { get; private set; } = 1;

    /// <summary>
    /// Looked up by Id at each access, so the master must hold that id.
    /// </summary>
    public GeneralType Type => Master<GeneralType>.Get(Id);

    /// <summary>The hit points that the general gives his headquarters.</summary>
    public int MaxHp(Player player) => Type.HpSeed;

    public GeneralAbility GetUnlockedAbility(int abilityId) => throw new NotImplementedException();

    public Offset<GeneralData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(GeneralData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
