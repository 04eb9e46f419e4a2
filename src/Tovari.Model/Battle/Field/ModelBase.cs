namespace Tovari;

/// <summary>An object of the simulation with an id. Ordered sets take equal ids for one object: set the id before adding.</summary>
public abstract class ModelBase(int objectId)
{
    public virtual int ObjectId { get; set; } = objectId;

    public override int GetHashCode() => ObjectId;
}
