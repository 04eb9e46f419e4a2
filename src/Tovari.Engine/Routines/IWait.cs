namespace Tovari.Engine;

/// <summary>
/// A wait that a routine can yield. One object may be shared by many routines at a time: it keeps no time of its own.
/// </summary>
public interface IWait
{
    /// <summary>Asked once a frame, from the frame after the yield on.</summary>
    /// <param name="since">When the routine began to wait.</param>
    bool IsOver(World world, WaitStart since);
}
