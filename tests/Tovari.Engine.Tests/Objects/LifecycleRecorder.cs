namespace Tovari.Engine.Tests;

/// <summary>Records the calls of its lifecycle hooks, and lets a test run code inside them.</summary>
public sealed class LifecycleRecorder : Component
{
    [ThreadStatic]
    private static List<string>? entries;

    public static List<string> Entries => entries ??= [];

    /// <summary>Called in each hook with the name of the hook, such as "update".</summary>
    public Action<string>? RunInHook { get; set; }

    /// <summary>Returns the hooks that were recorded on this thread, such as "a.create a.enable", and clears the record.</summary>
    public static string TakeCalls()
    {
        var text = string.Join(" ", Entries);
        Entries.Clear();
        return text;
    }

    protected override void OnCreate() => Record("create");
    protected override void OnEnable() => Record("enable");
    protected override void OnStart() => Record("start");
    protected override void OnFixedUpdate() => Record("fixed");
    protected override void OnUpdate() => Record("update");
    protected override void OnLateUpdate() => Record("late");
    protected override void OnDisable() => Record("disable");
    protected override void OnDestroy() => Record(this.Exists() ? "destroy" : "destroy-gone");

    private void Record(string hook)
    {
        Entries.Add($"{Name}.{hook}");
        RunInHook?.Invoke(hook);
    }
}
