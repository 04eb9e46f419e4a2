namespace Tovari;

/// <summary>An event that its owner can switch off for a while; handlers come and go as usual meanwhile.</summary>
public class AvertibleActionWrapper<T> : ActionWrapper<T>
{
    public bool IsEnable { get; set; } = true;

    // Without these a null field of this type would be filled with a list that has no switch.
    public static AvertibleActionWrapper<T> operator +(AvertibleActionWrapper<T>? a, Action<T>? b)
    {
        a ??= new AvertibleActionWrapper<T>();
        a.Add(b);
        return a;
    }

    public static AvertibleActionWrapper<T> operator -(AvertibleActionWrapper<T>? a, Action<T>? b)
    {
        a ??= new AvertibleActionWrapper<T>();
        a.Remove(b);
        return a;
    }

    public void TryExecute(T arg)
    {
        if (IsEnable)
            ExecuteInternal(arg);
    }
}
