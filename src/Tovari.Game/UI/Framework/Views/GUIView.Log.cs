namespace Tovari;

/// <summary>What the client log and the screen statistics hear of a view.</summary>
public abstract partial class GUIView
{
    private string? logName;

    /// <summary>The class and, after commas, what tells this view from others of its class. Empty details vanish.</summary>
    public string LogName
    {
        get => string.IsNullOrEmpty(logName) ? logName = MakeLogName() : logName;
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

    private string MakeLogName()
    {
        string name;
        try
        {
            name = BaseLogName;
        }
        catch (Exception)
        {
            // Details of a half-built view may fail; its class always has a name.
            name = GetType().Name;
        }
        if (name.EndsWith(','))
            name = name[..^1];
        return name.Replace(",...", "").Replace(",,", ",");
    }
}
