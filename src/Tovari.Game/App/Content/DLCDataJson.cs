using System.Globalization;
using System.Text;

namespace Tovari;

/// <summary>The packs that a server offers, in the order in which their downloads start.</summary>
public class DLCDataJson
{
    /// <summary>The result of <see cref="DLCComponent.GetMD5FromJSON"/> for the whole file.</summary>
    public string? key;

    public List<DLCPackJson>? packs;

    /// <summary>Returns the contents of the file in which a server lists these packs.</summary>
    public static byte[] SerializePackList(List<DLCPackJson> packs)
    {
        // The key is the checksum of the packs. So the list is first written with the key null, which is then replaced.
        const string Start = "{\"key\":";
        var body = PlainJson.Write(new DLCDataJson { packs = packs })[(Start + "null").Length..];
        var key = DLCComponent.GetMD5FromJSON(Encoding.UTF8.GetBytes(body));
        return Encoding.UTF8.GetBytes($"{Start}\"{key}\"{body}");
    }
}

public class DLCPackJson
{
    /// <summary>Address of the pack, relative to the folder of the list.</summary>
    public string? url;

    /// <summary>CRC-32 of the file.</summary>
    public uint crc;

    /// <summary>The size of the file in bytes.</summary>
    public uint size;

    /// <summary>The version as 32 hexadecimal digits.</summary>
    public string? hash;

    /// <summary>The parsed <see cref="hash"/>; 0 if it is invalid.</summary>
    internal UInt128 Version => UInt128.TryParse(hash, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var version) ? version : 0;
}
