using Tovari.Engine;

namespace Tovari;

/// <summary>Tiles and numbers that are drawn on the field without scene objects.</summary>
public partial class GameLogicComponent
{
    private PlaceTileRenderer? placeTileRenderer;
    private FloatingTextLabel? floatingTextLabel;

    public GLRenderManager GLRenderManager => SceneObject.GetOrAddComponent<GLRenderManager>();

    public PlaceTileRenderer PlaceTileRenderer => placeTileRenderer ??= new PlaceTileRenderer(GLRenderManager);

    public FloatingTextLabel FloatingTextLabel => floatingTextLabel ??= new FloatingTextLabel(GLRenderManager);

    public void ClearPlaceTiles() => placeTileRenderer?.Clear();

    /// <summary>Called when the field that the texts belong to is destroyed.</summary>
    internal void ClearFloatingTexts() => floatingTextLabel?.Clear();
}
