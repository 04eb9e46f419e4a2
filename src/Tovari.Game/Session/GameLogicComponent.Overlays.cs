using Tovari.Engine;

namespace Tovari;

/// <summary>What is drawn over and under the field without objects of its own.</summary>
public partial class GameLogicComponent
{
    private PlaceTileRenderer? placeTileRenderer;
    private FloatingTextLabel? floatingTextLabel;

    public GLRenderManager GLRenderManager => SceneObject.GetOrAddComponent<GLRenderManager>();

    public PlaceTileRenderer PlaceTileRenderer => placeTileRenderer ??= new PlaceTileRenderer(GLRenderManager);

    public FloatingTextLabel FloatingTextLabel => floatingTextLabel ??= new FloatingTextLabel(GLRenderManager);

    public void ClearPlaceTiles() => placeTileRenderer?.Clear();

    /// <summary>They go with the field from which they rise.</summary>
    internal void ClearFloatingTexts() => floatingTextLabel?.Clear();
}
