namespace Tovari.Engine;

/// <summary>Something that Escape closes or ends while it is in front, see <see cref="BackKey"/>.</summary>
public interface IBackHandler
{
    /// <summary>The key goes to those with a greater one first, whenever they came.</summary>
    int Rank => 0;

    /// <summary>False leaves the key to whoever is behind.</summary>
    bool OnBack();
}
