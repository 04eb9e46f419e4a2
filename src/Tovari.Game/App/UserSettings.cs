/*
 * Ties the player's settings to their flat buffer record; SerializeRoot passes the whole object to
 * Make to get its bytes.
 */
namespace Tovari;

/// <summary>The player's settings.</summary>
public partial class UserSettings : IFlatSerializable<UserSettingsData>, IBaseFlatSerializable
{
    public Offset<UserSettingsData> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(UserSettingsData data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
