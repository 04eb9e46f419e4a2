namespace Tovari.Engine;

/// <summary>
/// A switch with one object to display while it is on, and another while it is off. With a collider on the switch itself, a click changes it.
/// </summary>
public class Toggle : Component, IClickHandler
{
    private readonly HandlerList<bool> changed = new();
    private bool isOn;
    private SceneObject? shownWhenOn;
    private SceneObject? shownWhenOff;

    /// <summary>Raised after <see cref="IsOn"/> has changed and the matching object is displayed.</summary>
    public event Action<bool> Changed
    {
        add => changed.Add(value);
        remove => changed.Remove(value);
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            isOn = value;
            Show();
            changed.Raise(value);
        }
    }

    /// <summary>The object that is active in the on state.</summary>
    public SceneObject? ShownWhenOn
    {
        get => shownWhenOn;
        set
        {
            shownWhenOn = value;
            Show();
        }
    }

    /// <summary>The object that is active in the off state.</summary>
    public SceneObject? ShownWhenOff
    {
        get => shownWhenOff;
        set
        {
            shownWhenOff = value;
            Show();
        }
    }

    void IClickHandler.OnClick()
    {
        if (IsEnabledInScene)
            IsOn = !IsOn;
    }

    private void Show()
    {
        if (shownWhenOn.Exists())
            shownWhenOn.SetActive(isOn);
        if (shownWhenOff.Exists())
            shownWhenOff.SetActive(!isOn);
    }
}
