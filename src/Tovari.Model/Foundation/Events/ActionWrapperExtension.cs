/*
 * Wraps the ExecuteInternal and TryExecute methods of the event classes in extension methods,
 * because those can be called on a null reference, where an instance method would throw. Each
 * overload checks for null and then either reports it or passes the arguments on.
 */
namespace Tovari;

/// <summary>Raises events. If the event is null, logs a serious error and does nothing else.</summary>
public static class ActionWrapperExtension
{
    /// <summary>
    /// Exceptions from handlers aren't caught here and reach the caller.
    /// </summary>
    public static void Execute(this ActionWrapper? inst)
    {
        if (inst == null)
            Report("!!!! Tried to execute null ActionWrapper !!!!!!!");
        else
            inst.ExecuteInternal();
    }

    /// <summary>
    /// Chosen by the static type of the variable, so an AvertibleActionWrapper held as its base
    /// class arrives here and has to be recognized at run time.
    /// </summary>
    public static void Execute<T1>(this ActionWrapper<T1>? inst, T1 arg1)
    {
        // Unlike ExecuteInternal, TryExecute doesn't raise a disabled event.
        if (inst is AvertibleActionWrapper<T1> avertible)
            avertible.TryExecute(arg1);
        else if (inst == null)
            Report($"!!!! Tried to execute null ActionWrapper<{typeof(T1)}> !!!!!!!");
        else
            inst.ExecuteInternal(arg1);
    }

    public static void Execute<T1, T2>(this ActionWrapper<T1, T2>? inst, T1 arg1, T2 arg2)
    {
        if (inst == null)
            Report($"!!!! Tried to execute null ActionWrapper<{typeof(T1)},{typeof(T2)}> !!!!!!!");
        else
            inst.ExecuteInternal(arg1, arg2);
    }

    public static void Execute<T1, T2, T3>(this ActionWrapper<T1, T2, T3>? inst, T1 arg1, T2 arg2, T3 arg3)
    {
        if (inst == null)
            Report($"!!!! Tried to execute null ActionWrapper<{typeof(T1)},{typeof(T2)},{typeof(T3)}> !!!!!!!");
        else
            inst.ExecuteInternal(arg1, arg2, arg3);
    }

    /// <summary>
    /// Preferred by the compiler when the variable itself has the derived type. A disabled event is
    /// skipped silently; only null is logged.
    /// </summary>
    public static void Execute<T1>(this AvertibleActionWrapper<T1>? inst, T1 arg1)
    {
        if (inst == null)
            Report($"!!!! Tried to execute null AvertibleActionWrapper<{typeof(T1)}> !!!!!!!");
        else
            inst.TryExecute(arg1);
    }

    private static void Report(string text) => LogService.LogSerious(text);
}
