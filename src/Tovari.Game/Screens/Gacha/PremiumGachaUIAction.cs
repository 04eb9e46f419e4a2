using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the screen that draws cards. Only a server has any.</summary>
public class PremiumGachaUIAction : GUIController
{
    /// <param name="baseId">The gacha that shows first.</param>
    /// <param name="bannerNumber">Its picture that the player has touched; −1 for none.</param>
    public PremiumGachaUIAction(int baseId, int bannerNumber)
    {
    }

    protected override void OnPerform(SceneObject? sender) => throw new NotImplementedException();
}
