namespace Tovari;

/// <summary>Reads the table of those who sound, each in its own way, when something happens to them.</summary>
internal sealed class OwnerSoundReader<TOwner, TType>(Func<string, TOwner> parseOwner) where TType : struct, Enum
{
    /// <summary>What the table calls a type; null for those that it doesn't have.</summary>
    public Func<TType, string?> GetName { get; init; } = static type => type.ToString();

    /// <summary>The others are effects.</summary>
    public TType[] Voices { get; init; } = [];

    public bool SkipsMute { get; init; }

    /// <summary>Told the name of a type that nobody knows. Such a row is left out.</summary>
    public required Action<string> Warn { get; init; }

    /// <param name="kind">What the log calls the table's records.</param>
    public Dictionary<(TOwner, TType), List<SEInfo>> Read(SoundFiles files, string path, string keyColumn, string kind)
    {
        var types = Enum.GetValues<TType>().ToLookup(GetName);
        var sounds = new Dictionary<(TOwner, TType), List<SEInfo>>();
        var owners = new HashSet<TOwner>();
        foreach (var record in SoundRecord.ReadList(files, path, keyColumn, kind))
        {
            var owner = parseOwner(record.Key);
            if (!owners.Add(owner))
                record.RefuseKey();
            foreach (var line in record.Lines)
            {
                if (SkipsMute && SEInfo.IsMute(line))
                    continue;
                var name = line.GetString("Type");
                if (!types.Contains(name))
                {
                    Warn(name);
                    continue;
                }
                var type = types[name].First();
                if (!sounds.TryGetValue((owner, type), out var infos))
                    sounds[(owner, type)] = infos = [];
                infos.Add(new SEInfo(line, "FileName", Voices.Contains(type) ? "Sounds/Voice/" : "Sounds/SE/", type is BuildingSEType.Loop));
            }
        }
        return sounds;
    }
}
