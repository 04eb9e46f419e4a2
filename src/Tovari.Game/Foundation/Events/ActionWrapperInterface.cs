namespace Tovari;

/// <summary>What handlers can be added to and removed from.</summary>
/// <typeparam name="T">The implementing class itself.</typeparam>
/// <typeparam name="U">The kind of handler.</typeparam>
public interface ActionWrapperInterface<out T, in U> where T : ActionWrapperInterface<T, U>
{
    T Add(U b);

    T Remove(U b);
}
