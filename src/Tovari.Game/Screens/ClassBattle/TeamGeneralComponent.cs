using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the general of the player's team.</summary>
public class TeamGeneralComponent : Component
{
    private GeneralTextureData? picture;
    private GeneralType? displayedType;

    /// <summary>Updates the picture, also when the player returns to the window, because he may have changed his team.</summary>
    protected override void OnEnable()
    {
        var type = Player.Instance!.CurrentTeamGeneral().Type;
        if (type == displayedType)
            return;
        var old = picture;
        (displayedType, picture) = (type, new GeneralTextureData(GeneralTextureType.Thumbnail, type));
        picture.SetUITextures(SceneObject.GetComponent<TextureWidget>()!);
        old?.Destroy();
    }

    protected override void OnDestroy() => picture?.Destroy();
}
