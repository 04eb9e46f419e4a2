namespace Tovari;

/// <summary>Adapts an object's destroy event to the interface of <see cref="ActionWrapper"/>.</summary>
public class DestroyableWrapper(IDestroyable instance) : ActionWrapperInterface<DestroyableWrapper, Action>
{
    public DestroyableWrapper Add(Action action)
    {
        instance.DestroyObservers += action;
        return this;
    }

    public DestroyableWrapper Remove(Action action)
    {
        instance.DestroyObservers -= action;
        return this;
    }
}
