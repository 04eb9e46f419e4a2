namespace Tovari;

/// <summary>The user's credential, issued by the server.</summary>
[WireType]
public class UserCertification
{
    public long UserId { get; set; }

    /// <summary>A secret that must not be logged.</summary>
    public string? Hash { get; set; }
}
