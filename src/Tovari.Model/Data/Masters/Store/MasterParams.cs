namespace Tovari;

/// <summary>Version and checksum of the master file. There is only one record, with the id 0.</summary>
[WireType]
public class MasterParams
{
    public int Version { get; set; }

    /// <summary>Checksum of the whole master file, calculated while this property was empty.</summary>
    public string Checksum { get; set; } = "";
}
