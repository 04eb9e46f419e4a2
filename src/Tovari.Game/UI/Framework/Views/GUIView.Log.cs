namespace Tovari;

/// <summary>Reports the view to the client log and the screen statistics.</summary>
public abstract partial class GUIView
{
    private string? logName;

    /// <summary>Name of the class, followed by details such as the window title, separated by commas. Empty details are left out.</summary>
    public string LogName
    {
        get => string.IsNullOrEmpty(logName) ? logName = CreateLogName() : logName;
        set => logName = value;
    }

    protected virtual string BaseLogName => GetType().Name;

    protected virtual void LogCreate()
    {
        LogService.LogOnClient("UI生成 " + LogName);
        MoveSceneKPIManager.Instance.OnCreateView(LogName, LogOption);
    }

    protected virtual void LogDestory()
    {
        LogService.LogOnClient("UI削除 " + logName);
        MoveSceneKPIManager.Instance.OnDeleteView(logName ?? "");
    }

    private string CreateLogName()
    {
        string name;
        try
        {
            name = BaseLogName;
        }
        catch (Exception)
        {
            // Properties of a half-built view may throw exceptions, but the name of the class is always available.
            name = GetType().Name;
        }
        // Removes empty details. Message boxes add "..." to their text, even to an empty one.
        if (name.EndsWith(','))
            name = name[..^1];
        return name.Replace(",...", "").Replace(",,", ",");
    }
}
