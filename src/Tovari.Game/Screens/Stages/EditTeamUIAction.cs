using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one of the player's teams and lets him change it.</summary>
public class EditTeamUIAction : GUIController
{
    public EditTeamUIAction(bool isTutorialMode, int teamIndex) => throw new NotImplementedException();

    protected override void OnPerform(SceneObject? sender) => throw new NotImplementedException();
}
