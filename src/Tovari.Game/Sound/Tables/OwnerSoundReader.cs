namespace Tovari;

/// <summary>Reads a table that assigns sounds to the events of their owners, such as units or buildings.</summary>
internal sealed class OwnerSoundReader<TOwner, TType>(Func<string, TOwner> parseOwner) where TType : struct, Enum
{
    /// <summary>Returns the name of an event type in the table; null for a type that the table doesn't contain.</summary>
    public Func<TType, string?> GetName { get; init; } = static type => type.ToString();

    /// <summary>The event types whose files are in the folder for voices. All other files are in the folder for effects.</summary>
    public TType[] VoiceTypes { get; init; } = [];

    /// <summary>Whether to skip rows that contain <c>_mute</c> instead of a file name.</summary>
    public bool SkipsSilentRows { get; init; }

    /// <summary>Called with the name of an unknown event type. Its row is skipped.</summary>
    public required Action<string> OnUnknownType { get; init; }

    /// <param name="kind">Name of the table's records in the log.</param>
    public Dictionary<(TOwner, TType), List<SEInfo>> Read(SoundFiles files, string path, string keyColumn, string kind)
    {
        var types = Enum.GetValues<TType>().ToLookup(GetName);
        var sounds = new Dictionary<(TOwner, TType), List<SEInfo>>();
        var owners = new HashSet<TOwner>();
        foreach (var record in SoundRecord.ReadList(files, path, keyColumn, kind))
        {
            var owner = parseOwner(record.Key);
            if (!owners.Add(owner))
                record.ThrowDuplicateKey();
            foreach (var line in record.Lines)
            {
                if (SkipsSilentRows && SEInfo.IsMute(line))
                    continue;
                var name = line.GetString("Type");
                if (!types.Contains(name))
                {
                    OnUnknownType(name);
                    continue;
                }
                var type = types[name].First();
                if (!sounds.TryGetValue((owner, type), out var infos))
                    sounds[(owner, type)] = infos = [];
                infos.Add(new SEInfo(line, "FileName", VoiceTypes.Contains(type) ? "Sounds/Voice/" : "Sounds/SE/", type is BuildingSEType.Loop));
            }
        }
        return sounds;
    }
}
