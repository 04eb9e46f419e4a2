/*
 * The constructor picks the image and mask paths by picture type, loads both and builds a material
 * only if a mask was loaded. SetUITextures then hands the results to a widget, and Destroy
 * releases the loaded textures.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One picture of a general.</summary>
public class GeneralTextureData : ITextureData
{
    private const string SamplePathPrefix = "UI/UIResource/UIImages/sample_";
    private const string ShaderName = "Sprites/SeparateAlpha Mip Bias Color";

    private readonly string moodPathPrefix;
    private Texture? alphaMaskTexture;

    public GeneralTextureData(GeneralTextureType textureType, GeneralType type)
    {
        moodPathPrefix = "UI/Textures/Speakers/" + type.Chara;
        var (path, mask) = textureType switch
        {
            GeneralTextureType.Main => (UIUtils.ToMainImagePath(type), UIUtils.ToMainAlphaMaskImagePath(type)),
            GeneralTextureType.Thumbnail => (UIUtils.ToThumbnailImagePath(type), UIUtils.ToThumbnailAlphaMaskImagePath(type)),
            _ => (UIUtils.ToSquareImagePath(type), null),
        };
        // A missing image is allowed here and gives null, which leads to the sample picture below.
        Texture = Resources2.Load<Texture>(path, allowNull: true);
        if (Texture == null)
        {
            LogService.LogWarning($"[id:{type.Id}, name:{type.Name}] 総大将画像のロードに失敗したためサンプル画像をロード");
            var name = textureType switch
            {
                GeneralTextureType.Main => "main",
                GeneralTextureType.Thumbnail => "thumb",
                _ => "square",
            };
            // The sample is the last resort, so it is loaded with allowNull off.
            Texture = Resources2.Load<Texture>($"{SamplePathPrefix}general_{name}.png", allowNull: false);
            mask = $"{SamplePathPrefix}genreal_{name}_mask.png";
        }
        if (mask != null)
            alphaMaskTexture = Resources2.Load<Texture>(mask, allowNull: true);
        // Without a mask AlphaMaskMaterial stays null, and SetUITextures passes that null on to
        // the widget.
        if (alphaMaskTexture == null)
            return;
        AlphaMaskMaterial = new Material(ShaderName);
        AlphaMaskMaterial.SetTexture("_AlphaTex", alphaMaskTexture);
    }

    public Texture? Texture { get; private set; }

    /// <summary>Null for pictures without a separate mask.</summary>
    public Material? AlphaMaskMaterial { get; private set; }

    public void SetUITextures(TextureWidget widget)
    {
        widget.Texture = Texture;
        widget.Material = AlphaMaskMaterial;
        MoodComponent.ShowAll(widget, moodPathPrefix);
    }

    /// <summary>
    /// Clearing the references means that a second call releases nothing, and that SetUITextures
    /// would afterwards set a null texture and material.
    /// </summary>
    public void Destroy()
    {
        foreach (var texture in (ReadOnlySpan<Texture?>)[Texture, alphaMaskTexture])
        {
            if (texture != null)
                Resources2.Release(texture);
        }
        (Texture, alphaMaskTexture, AlphaMaskMaterial) = (null, null, null);
    }
}
