using Tovari.Engine;

namespace Tovari;

/// <summary>An action with the view that it opens. If the class of the view is pooled, all its actions share one view.</summary>
public abstract class GUISharedViewController<T> : GUIController where T : GUIView, new()
{
    protected GUISharedViewController()
    {
        View = GUIView.PooledViews.FirstOrDefault(static view => view.GetType() == typeof(T)) as T ?? new T();
        if (View is IPooledGUIView)
            GUIView.RegisterPooledView(View);
    }

    public T View { get; protected set; }

    public bool IsPerformed { get; private set; }

    public ClearableList<GUIInfo> Properties => View.Properties;

    public override void Perform(SceneObject? sender = null)
    {
        if (View is IPooledGUIView && IsPerformed)
        {
            if (!View.Visible)
                View.Restore();
            OnPerform(sender);
            return;
        }
        IsPerformed = true;
        OnPerform(View is GUIFixedView ? null : sender);
    }

    public void UpdateProperties(IEnumerable<GUIInfo> records, bool ignoreEnableProperty = false)
        => View.UpdateProperties(records, ignoreEnableProperty);

    public virtual void Close()
    {
        if (View.IsCreated)
            View.Close();
    }

    /// <summary>Closes and destroys the view, even if it is pooled.</summary>
    public void Destroy()
    {
        if (View is IPooledGUIView pooled)
            pooled.IgnorePoolFlag = true;
        Close();
    }

    public void Show()
    {
        if (View.IsCreated)
            View.Show();
    }

    public void Hide()
    {
        if (View.IsCreated)
            View.Hide();
    }

    /// <summary>Adds a click handler to a button in the view. Must be called before the view is created.</summary>
    protected void OnClick(string name, Action click) => Properties.Add(Button(name, click));

    /// <param name="click">The handler. It receives the button's object, which it can pass to another action as the sender.</param>
    /// <inheritdoc cref="OnClick(string, Action)"/>
    protected void OnClick(string name, Action<SceneObject> click)
        => Properties.Add(new GUIControllerInfo { Name = name, ClickEvent = button => click(button.SceneObject) });
}
