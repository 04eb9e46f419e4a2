namespace Tovari;

public class UserSettings : IFlatSerializable<UserSettingsData>, IBaseFlatSerializable
{
    public UserSettings()
    {
    }

    public UserSettings(UserSettingsData? data) => Deserialize(data);

    /// <summary>Whether cards can be deployed by tapping the field, not only by dragging.</summary>
    public bool AllowTapSummon { get; set; } = true;

    /// <summary>Whether units stroll through bases while there is no battle.</summary>
    public bool BuildModeUnit { get; set; } = true;

    public UserSettings Clone() => (UserSettings)MemberwiseClone();

    public Offset<UserSettingsData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var settings = UserSettingsData.CreateUserSettingsData(fbb, AllowTapSummon, BuildModeUnit);
        if (finalize)
            UserSettingsData.FinishUserSettingsDataBuffer(fbb, settings);
        return settings;
    }

    /// <summary>Reads the settings. Null leaves them unchanged.</summary>
    public void Deserialize(UserSettingsData? data)
    {
        if (data != null)
            (AllowTapSummon, BuildModeUnit) = (data.AllowTapSummon, data.BuildModeUnit);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
