namespace Tovari.Engine.Tests;

/// <summary>Records its hooks, and lets a test run code inside them.</summary>
public sealed class LifecycleRecorder : Component
{
    [ThreadStatic]
    private static List<string>? entries;

    public static List<string> Entries => entries ??= [];

    public Action<string>? During { get; set; }

    public static string Take()
    {
        var text = string.Join(" ", Entries);
        Entries.Clear();
        return text;
    }

    protected override void OnCreate() => Note("create");
    protected override void OnEnable() => Note("enable");
    protected override void OnStart() => Note("start");
    protected override void OnFixedUpdate() => Note("fixed");
    protected override void OnUpdate() => Note("update");
    protected override void OnLateUpdate() => Note("late");
    protected override void OnDisable() => Note("disable");
    protected override void OnDestroy() => Note(this.Exists() ? "destroy" : "destroy-gone");

    private void Note(string hook)
    {
        Entries.Add($"{Name}.{hook}");
        During?.Invoke(hook);
    }
}
