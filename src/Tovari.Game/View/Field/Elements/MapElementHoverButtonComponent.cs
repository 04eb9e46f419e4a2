using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A building with something floating over it, such as a button to collect its stock. That hides while the player chooses or
/// carries things.
/// </summary>
public abstract class MapElementHoverButtonComponent : MapElementComponent
{
    protected GUIHoverView? hoverView;

    /// <summary>Hidden for the moment only.</summary>
    private bool backgroundMode;

    public bool isHidden => hoverView is { Visible: false };

    public bool IsHoverButtonPerformed() => hoverView is { IsCreated: true };

    public virtual void UpdateHoverButton()
    {
    }

    public virtual void ShowHoverView()
    {
        if (!FieldComponent.Exists() || MapElement is not { } element || !element.IsCompleted() || Session.IsAccessLimited)
            return;
        if (hoverView == null)
            SetHoverView();
        else
            hoverView.Update();
        if (hoverView is not { Visible: false })
            return;
        if (BackgroundMode.IsEnabled)
            backgroundMode = true;
        // What gives way to the player's choice comes back with the end of that.
        else if (!backgroundMode)
            hoverView.Show();
    }

    public void HideTemporarily()
    {
        EnsureHoverView();
        if (hoverView is not { Visible: true })
            return;
        hoverView.Hide();
        backgroundMode = true;
    }

    /// <summary>Until the kind of building shows it again.</summary>
    public void HideHoverView()
    {
        EnsureHoverView();
        if (hoverView is { Visible: true })
            hoverView.Hide();
        backgroundMode = false;
    }

    /// <summary>Makes the floating view and keeps it as <see cref="hoverView"/>.</summary>
    protected abstract void SetHoverView();

    protected override void UpdateComponent()
    {
        if (BackgroundMode.IsEnabled)
            return;
        if (IsSelected() || FieldComponent!.SelectedMapElements.Exists(
            static view => view.selectedState == SelectedElementState.Moved || view.MapElement!.RequiresPurchase()))
            HideTemporarily();
        else if (backgroundMode)
        {
            hoverView?.Show();
            backgroundMode = false;
        }
    }

    /// <summary>A finished element has a view of its own by now, which sees to its bubble itself.</summary>
    protected override void OnCompletedBuildOrUpgrade()
    {
        if (SceneObject.Exists())
            UpdateHoverButton();
    }

    /// <summary>The floating view went with the building when that was switched off.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (hoverView is { Visible: true, IsCreated: true })
            hoverView.Show();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (IsHoverButtonPerformed())
            hoverView!.Close();
        hoverView = null;
    }

    private void EnsureHoverView()
    {
        if (hoverView is not { RootObject: { } root } || !root.Exists())
            SetHoverView();
    }
}
