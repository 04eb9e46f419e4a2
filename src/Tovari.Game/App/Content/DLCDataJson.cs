using System.Globalization;
using System.Text;

namespace Tovari;

/// <summary>The packs that a server offers, in the order in which they are fetched.</summary>
public class DLCDataJson
{
    /// <summary>What <see cref="DLCComponent.GetMD5FromJSON"/> gives for the whole file.</summary>
    public string? key;

    public List<DLCPackJson>? packs;

    /// <summary>The whole file, as a server offers it.</summary>
    public static byte[] WriteFile(List<DLCPackJson> packs)
    {
        const string Beginning = "{\"key\":";
        var body = EngineJson.Write(new DLCDataJson { packs = packs })[(Beginning + "null").Length..];
        var key = DLCComponent.GetMD5FromJSON(Encoding.UTF8.GetBytes(body));
        return Encoding.UTF8.GetBytes($"{Beginning}\"{key}\"{body}");
    }
}

public class DLCPackJson
{
    /// <summary>From the folder of the list. A pack takes the place of the one that had the same before.</summary>
    public string? url;

    /// <summary>CRC-32 of the file.</summary>
    public uint crc;

    /// <summary>Bytes of the file.</summary>
    public uint size;

    /// <summary>The version as 32 hexadecimal digits.</summary>
    public string? hash;

    /// <summary>0 for what isn't a version.</summary>
    internal UInt128 Version => UInt128.TryParse(hash, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var version) ? version : 0;
}
