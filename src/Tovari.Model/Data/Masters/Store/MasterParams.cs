namespace Tovari;

/// <summary>Which data set the masters are. There is one, with the id 0.</summary>
[WireType]
public class MasterParams
{
    public int Version { get; set; }

    /// <summary>Of the whole master file, made while this text was empty.</summary>
    public string Checksum { get; set; } = "";
}
