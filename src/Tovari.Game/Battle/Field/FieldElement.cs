namespace Tovari;

/// <summary>What stands on a field and can be fought.</summary>
public abstract partial class FieldElement : IDestroyable
{
    protected int hp;

    public event Action DestroyObservers = static () => { };

    public bool IsAlive => hp > 0;

    protected void ExecuteDestroyObservers() => DestroyObservers();
}
