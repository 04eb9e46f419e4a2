using Tovari.Engine;

namespace Tovari;

/// <summary>The display over another player's base, which only a server has.</summary>
public class VisitMainUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender) => throw new NotImplementedException();
}
