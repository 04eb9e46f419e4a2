namespace Tovari;

/// <summary>An object that raises an event when it is destroyed.</summary>
public interface IDestroyable
{
    event Action DestroyObservers;
}
