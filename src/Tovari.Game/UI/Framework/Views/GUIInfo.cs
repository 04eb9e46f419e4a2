using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Settings for the objects with a certain name in a view. They also apply to objects whose name has an additional underscore at the end.
/// </summary>
public class GUIInfo
{
    private Func<bool> enabledFunc = static () => true;

    /// <summary>Name of the objects. Must be set.</summary>
    [ObjectName]
    public string? Name { get; set; }

    /// <summary>Whether the objects are visible; null to leave them as they are.</summary>
    public bool? Visible { get; set; }

    public Action<VKUIElementComponent>? ClickEvent { get; set; }
    public Action<VKUIElementComponent>? MouseUpEvent { get; set; }
    public Action<VKUIElementComponent>? MouseDownEvent { get; set; }
    public Action<VKUIElementComponent>? HoldEvent { get; set; }
    public Action<VKUIElementComponent>? HoldEndEvent { get; set; }
    public Action<VKUIElementComponent>? DragEvent { get; set; }
    public Action<VKUIElementComponent>? DestroyEvent { get; set; }

    /// <summary>Whether the elements are enabled. By default, applying the settings enables them.</summary>
    public bool Enabled
    {
        get => enabledFunc();
        set => enabledFunc = () => value;
    }

    /// <summary>A function that returns whether the elements are enabled. It isn't called until the settings are applied.</summary>
    public Func<bool> EnabledFunc
    {
        set => enabledFunc = value;
    }
}

/// <summary>Settings for buttons and other elements that can be touched.</summary>
public class GUIControllerInfo : GUIInfo
{
    public string? Text { get; set; }

    /// <summary>Whether a button plays its sound when clicked.</summary>
    public bool EnabledSE { get; set; } = true;

    /// <summary>Whether a disabled button still raises click events, for screens that explain why it is disabled.</summary>
    public bool CallDisableButtonEvent { get; set; }
}

/// <summary>A picture that can consist of several textures, such as an image and its alpha mask.</summary>
public interface ITextureData
{
    void SetUITextures(TextureWidget widget);
}
