namespace Tovari;

public static class MulticastDelegateExtensions
{
    /// <summary>A handler added twice counts twice; null has none.</summary>
    public static int GetActionCount(this MulticastDelegate? del) => del?.GetInvocationList().Length ?? 0;

    public static bool HasAction(this MulticastDelegate? del) => del != null;
}
