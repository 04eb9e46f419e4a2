using Tovari.Engine;

namespace Tovari;

/// <summary>A part of a view with any number of similar items.</summary>
public abstract partial class GUISubview(GUIViewNGUI view, SceneObject? contentObject)
{
    protected string elementTemplatePath = "";

    public Player Player { get; } = GameEnvironment.GetCurrentPlayer()!;

    public GUIViewNGUI View { get; } = view;

    public SceneObject? ContentObject { get; } = contentObject;

    protected abstract void GenerateElements();
}

/// <summary>A part of a view whose items are arranged by a <see cref="TableLayout"/>.</summary>
public abstract class GUITableSubviewPerPage(GUIViewNGUI view, SceneObject? contentObject) : GUISubview(view, contentObject)
{
    private TableLayout? table;

    public void Create()
    {
        table = ContentObject?.GetComponent<TableLayout>();
        GenerateElements();
    }

    /// <summary>Arranges the items again.</summary>
    public void ResetPosition()
    {
        if (table.Exists())
            table.Reposition();
    }
}
