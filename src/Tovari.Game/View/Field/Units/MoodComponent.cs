using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows another facial expression, such as "glad", over the picture in the parent object. The overlay contains only the differences and
/// must be as large as that picture. A person without such an overlay stays unchanged.
/// </summary>
public class MoodComponent : Component
{
    public string Mood { get; set; } = "glad";

    private TextureWidget? overlay;
    private TextureWidget? picture;

    /// <param name="moodPathPrefix">Path of the overlays without the mood at the end, for example "UI/Textures/Speakers/Erna".</param>
    public static void ShowAll(TextureWidget picture, string moodPathPrefix)
        => picture.SceneObject.GetComponentsInChildren<MoodComponent>(includeInactive: true).ForEach(mood => mood.Show(picture, moodPathPrefix));

    protected override void OnUpdate()
    {
        // Copies only the colour, because child objects inherit the opacity of the picture.
        if (overlay.Exists() && picture.Exists())
            overlay.Color = picture.Color.WithAlpha(1);
    }

    protected override void OnDestroy() => Release();

    private void Show(TextureWidget picture, string moodPathPrefix)
    {
        Release();
        this.picture = picture;
        overlay = SceneObject.GetComponent<TextureWidget>()!;
        overlay.Texture = Resources2.Load<Texture>($"{moodPathPrefix}_{Mood}", allowNull: true);
        overlay.Enabled = overlay.Texture != null;
    }

    private void Release()
    {
        if (overlay.Exists() && overlay.Texture is { } texture)
            Resources2.Release(texture);
    }
}
