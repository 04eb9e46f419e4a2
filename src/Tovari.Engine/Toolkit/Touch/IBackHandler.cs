namespace Tovari.Engine;

/// <summary>Something that Escape closes or ends while it is in front, see <see cref="BackKey"/>.</summary>
public interface IBackHandler
{
    /// <summary>False leaves the key to whoever is behind.</summary>
    bool OnBack();
}
