namespace Tovari.Server;

/// <summary>Writes and reads a player together with his <see cref="LocalPlayerData"/>, which isn't part of the serialized player.</summary>
internal static class SavedRecord
{
    public static byte[] Write(Player player)
    {
        var bytes = new MemoryStream();
        SerializeUtils.Serialize(bytes, player);
        SerializeUtils.Serialize(bytes, new LocalPlayerData(player));
        return bytes.ToArray();
    }

    public static Player Read(byte[] bytes)
    {
        var stream = new MemoryStream(bytes);
        if (!SerializeUtils.DeserializeObject<Player>(stream, out var player) || !SerializeUtils.DeserializeObject<LocalPlayerData>(stream, out var rest))
            throw new InvalidDataException("The data isn't a player's record");
        player!.Field.InitializeCommonContext(player, false, player.MapElementMasterType);
        rest!.CopyTo(player);
        return player!;
    }
}
