namespace Tovari;

/// <summary>Makes the destroy event of an object a target like an observer list.</summary>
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
