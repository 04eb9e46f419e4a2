namespace Tovari.Engine;

/// <summary>The values of a field over time. Several objects on which the clip plays can share them.</summary>
internal abstract class TrackValues
{
    /// <param name="writtenKeyIndex">
    /// Index of the key that is already written, stored by the caller for each owner; -1 before the first key and after a jump.
    /// </param>
    public abstract void Write(EngineObject owner, float time, ref int writtenKeyIndex);
}
