namespace Tovari.Server;

/// <summary>A user's record as bytes: whole, with what the wire leaves out.</summary>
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
            throw new InvalidDataException("Not a record of a player");
        // Its buildings take the rest only when they know where they stand.
        player!.Field.InitializeCommonContext(player, false, player.MapElementMasterType);
        rest!.GiveTo(player);
        return player!;
    }
}
