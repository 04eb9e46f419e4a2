using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Gives the person in the picture above it another face, such as "glad". It holds only what differs, so it must be as large
/// as that picture. Who has no such face keeps his own.
/// </summary>
public class MoodComponent : Component
{
    public string Mood { get; set; } = "glad";

    private TextureWidget? face;
    private TextureWidget? picture;

    /// <param name="person">The picture's path without its ending.</param>
    public static void ShowAll(TextureWidget picture, string person)
        => picture.SceneObject.GetComponentsInChildren<MoodComponent>(includeInactive: true).ForEach(mood => mood.Show(picture, person));

    protected override void OnUpdate()
    {
        // It fades with the picture by itself.
        if (face.Exists() && picture.Exists())
            face.Color = picture.Color.WithAlpha(1);
    }

    protected override void OnDestroy() => Release();

    private void Show(TextureWidget picture, string person)
    {
        Release();
        this.picture = picture;
        face = SceneObject.GetComponent<TextureWidget>()!;
        face.Texture = Resources2.Load<Texture>($"{person}_{Mood}", allowNull: true);
        face.Enabled = face.Texture != null;
    }

    private void Release()
    {
        if (face.Exists() && face.Texture is { } texture)
            Resources2.Release(texture);
    }
}
