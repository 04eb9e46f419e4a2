namespace Tovari.Engine;

/// <summary>The values of a field over time, ready to be written to any number of owners.</summary>
internal abstract class TrackValues
{
    /// <param name="shown">Kept by the caller for each owner; below 0 when the clip has just begun.</param>
    public abstract void Write(EngineObject owner, float time, ref int shown);
}
