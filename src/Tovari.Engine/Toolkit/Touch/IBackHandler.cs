namespace Tovari.Engine;

/// <summary>Handles the Escape key, for example by closing a window. See <see cref="BackKey"/>.</summary>
public interface IBackHandler
{
    /// <summary>Handlers with a higher rank are called first, regardless of the order in which they were added.</summary>
    int Rank => 0;

    /// <summary>Returns false to pass the key on to the next handler.</summary>
    bool OnBack();
}
