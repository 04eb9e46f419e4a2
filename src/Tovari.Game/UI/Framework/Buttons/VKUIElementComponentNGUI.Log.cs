using Tovari.Engine;

namespace Tovari;

/// <summary>A component whose picture identifies the touched element in the log, such as a card in a list.</summary>
public interface ITouchLogPicture
{
    string? PictureName { get; }
}

/// <summary>Logs touches, with the names of the touched objects.</summary>
public partial class VKUIElementComponentNGUI
{
    /// <summary>Names that end like this are left out of <see cref="LogName"/>.</summary>
    private static readonly string[] IgnoredSuffixes = ["View", "UI", "Screen", "Page", "Scroll", "Subview"];
    private static readonly string[] IgnoredNames = ["Controller", "VKUIButtonComponent", "BaseUIButton"];

    private string? logName;

    public string LogName
    {
        get => string.IsNullOrEmpty(logName) ? logName = CreateLogName() : logName;
        set => logName = value;
    }

    /// <summary>Whether touches are logged. False for list items (<see cref="VKUIDragPanelContentComponent"/>).</summary>
    protected virtual bool IsNeedLog => true;

    /// <summary>Logs a click. If elements with the same name are clicked several times in a row, only logs the first click.</summary>
    private void LogClick()
    {
        if (!IsNeedLog || LogName == Shared.LastClickLogName)
            return;
        LogService.LogOnClient("タッチ操作 " + LogName);
        MoveSceneKPIManager.Instance.OnOperation(LogName);
        Shared.LastClickLogName = LogName;
    }

    private void LogHold()
    {
        if (!IsNeedLog)
            return;
        LogService.LogOnClient("ホールド操作 " + LogName);
        MoveSceneKPIManager.Instance.OnOperation(LogName);
    }

    private string CreateLogName()
    {
        var root = RootObjectOrSelf;
        var name = AddLogName("", GetType().Name);
        name = AddLogName(name, SceneObject.Name);
        name = AddLogName(name, Transform.Parent?.SceneObject.Name);
        name = AddLogName(name, root.Name);
        if (name.Length == 0)
            name = AddLogName(name, root.Transform.Parent?.SceneObject.Name);
        name = AddLogName(name, root.GetComponentInChildren<ITouchLogPicture>()?.PictureName);
        return name.Length == 0 ? GetType().Name : name;
    }

    private static string AddLogName(string text, string? name)
    {
        if (string.IsNullOrEmpty(name) || IgnoredNames.Contains(name) || IgnoredSuffixes.Any(name.EndsWith) || text.Contains(name))
            return text;
        return text.Length == 0 ? name : text + "," + name;
    }
}
