using Tovari.Engine;

namespace Tovari;

/// <summary>What is drawn over and under the field without objects of its own.</summary>
public partial class GameLogicComponent
{
    private PlaceTileRenderer? placeTileRenderer;

    public GLRenderManager GLRenderManager => SceneObject.GetOrAddComponent<GLRenderManager>();

    public PlaceTileRenderer PlaceTileRenderer => placeTileRenderer ??= new PlaceTileRenderer(GLRenderManager);
}
