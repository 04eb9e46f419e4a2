namespace Tovari;

/// <summary>The user's credential, given by the server.</summary>
[WireType]
public class UserCertification
{
    public long UserId { get; set; }

    /// <summary>A secret: it belongs into no log.</summary>
    public string? Hash { get; set; }
}
