/*
 * Provides the event to which DestroyableWrapper adds and removes handlers.
 */
namespace Tovari;

public interface IDestroyable
{
    event Action DestroyObservers;
}
