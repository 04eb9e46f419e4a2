using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows another facial expression, such as "glad", over the picture in the parent object. The overlay contains only the differences and
/// must be as large as that picture. A person without such an overlay stays unchanged.
/// </summary>
public class MoodComponent : Component
{
    public string Mood { get; set; } = "glad";

    private TextureWidget? face;
    private TextureWidget? picture;

    /// <param name="person">Path of the person's picture without extension.</param>
    public static void ShowAll(TextureWidget picture, string person)
        => picture.SceneObject.GetComponentsInChildren<MoodComponent>(includeInactive: true).ForEach(mood => mood.Show(picture, person));

    protected override void OnUpdate()
    {
        // Copies only the colour, because child objects inherit the opacity of the picture.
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
