namespace Tovari;

public enum NewsType : byte
{
    /// <summary>To all players.</summary>
    Official,

    /// <summary>To this player.</summary>
    User,
}
