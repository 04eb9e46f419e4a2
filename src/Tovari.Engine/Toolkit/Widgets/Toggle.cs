namespace Tovari.Engine;

/// <summary>A state that is on or off, with looks for both.</summary>
public class Toggle : Component
{
    private bool isOn;
    private SceneObject? onLooks;
    private SceneObject? offLooks;

    /// <summary>Raised after the looks have changed; equal values raise nothing.</summary>
    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            isOn = value;
            Show();
            foreach (var handler in Changed?.GetInvocationList() ?? [])
                Guard.Run(this, toggle => ((Action<bool>)handler)(toggle.IsOn));
        }
    }

    /// <summary>Active while it is on.</summary>
    public SceneObject? OnLooks
    {
        get => onLooks;
        set
        {
            onLooks = value;
            Show();
        }
    }

    /// <summary>Active while it is off.</summary>
    public SceneObject? OffLooks
    {
        get => offLooks;
        set
        {
            offLooks = value;
            Show();
        }
    }

    private void Show()
    {
        if (onLooks.Exists())
            onLooks.SetActive(isOn);
        if (offLooks.Exists())
            offLooks.SetActive(!isOn);
    }
}
