using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Says what the objects of one name in a view show and do. All of them get it, and those with one underscore more at the
/// end of their name too.
/// </summary>
public class GUIInfo
{
    private Func<bool> enabledFunc = static () => true;

    /// <summary>Must be set.</summary>
    [ObjectName]
    public string? Name { get; set; }

    /// <summary>Null leaves the objects as they are.</summary>
    public bool? Visible { get; set; }

    public Action<VKUIElementComponent>? ClickEvent { get; set; }
    public Action<VKUIElementComponent>? MouseUpEvent { get; set; }
    public Action<VKUIElementComponent>? MouseDownEvent { get; set; }
    public Action<VKUIElementComponent>? HoldEvent { get; set; }
    public Action<VKUIElementComponent>? HoldEndEvent { get; set; }
    public Action<VKUIElementComponent>? DragEvent { get; set; }
    public Action<VKUIElementComponent>? DestroyEvent { get; set; }

    /// <summary>True unless it is set: a record enables the elements that it reaches.</summary>
    public bool Enabled
    {
        get => enabledFunc();
        set => enabledFunc = () => value;
    }

    /// <summary>Asked anew whenever the record is applied.</summary>
    public Func<bool> EnabledFunc
    {
        set => enabledFunc = value;
    }
}

/// <summary>What buttons and other touch elements do.</summary>
public class GUIControllerInfo : GUIInfo
{
    public string? Text { get; set; }

    public bool EnabledSE { get; set; } = true;

    /// <summary>Lets a disabled element tell of clicks, for screens that explain why it is disabled.</summary>
    public bool CallDisableButtonEvent { get; set; }
}

/// <summary>Fills a widget with a picture that is more than one texture, such as one with a mask.</summary>
public interface ITextureData
{
    void SetUITextures(TextureWidget widget);
}
