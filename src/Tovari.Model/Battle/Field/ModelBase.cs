namespace Tovari;

/// <summary>
/// An object of the simulation with an id. Sorted sets treat objects with the same id as equal, so set the id before adding an object.
/// </summary>
public abstract class ModelBase(int objectId)
{
    public virtual int ObjectId { get; set; } = objectId;

    public override int GetHashCode() => ObjectId;
}
