using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the general whom the player's team follows.</summary>
public class TeamGeneralComponent : Component
{
    private GeneralTextureData? picture;

    protected override void OnStart()
    {
        picture = new GeneralTextureData(GeneralTextureType.Thumbnail, Player.Instance!.CurrentTeamGeneral().Type);
        picture.SetUITextures(SceneObject.GetComponent<TextureWidget>()!);
    }

    protected override void OnDestroy() => picture?.Destroy();
}
