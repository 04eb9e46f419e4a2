namespace Tovari;

/// <summary>What announces its own destruction.</summary>
public interface IDestroyable
{
    event Action DestroyObservers;
}
