using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The view of a building with a floating view above it, such as a button to collect its stock. At home, the floating view is hidden while the
/// building is selected or any element is being moved or placed.
/// </summary>
public abstract class MapElementHoverButtonComponent : MapElementComponent
{
    protected GUIHoverView? hoverView;

    /// <summary>Whether the floating view is hidden only temporarily.</summary>
    private bool backgroundMode;

    public bool isHidden => hoverView is { Visible: false };

    /// <summary>Returns whether the floating view exists, even if it is hidden.</summary>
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
        // UpdateComponent would hide the view only in the next frame.
        if (MustHideHoverView())
        {
            HideTemporarily();
            backgroundMode = true;
        }
        if (hoverView is not { Visible: false })
            return;
        if (BackgroundMode.IsEnabled)
            backgroundMode = true;
        // UpdateComponent shows a temporarily hidden view again.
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

    /// <summary>Hides the floating view until <see cref="ShowHoverView"/> is called.</summary>
    public void HideHoverView()
    {
        EnsureHoverView();
        if (hoverView is { Visible: true })
            hoverView.Hide();
        backgroundMode = false;
    }

    /// <summary>Creates the floating view and stores it in <see cref="hoverView"/>.</summary>
    protected abstract void SetHoverView();

    protected override void UpdateComponent()
    {
        if (BackgroundMode.IsEnabled)
            return;
        if (MustHideHoverView())
            HideTemporarily();
        else if (backgroundMode)
        {
            hoverView?.Show();
            backgroundMode = false;
        }
    }

    /// <summary>Updates the button, unless a new view has replaced this one.</summary>
    protected override void OnCompletedBuildOrUpgrade()
    {
        if (SceneObject.Exists())
            UpdateHoverButton();
    }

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

    private bool MustHideHoverView() => IsSelected() || FieldComponent!.SelectedMapElements.Exists(
        static view => view.selectedState == SelectedElementState.Moved || view.MapElement!.RequiresPurchase());

    private void EnsureHoverView()
    {
        if (hoverView is not { RootObject: { } root } || !root.Exists())
            SetHoverView();
    }
}
