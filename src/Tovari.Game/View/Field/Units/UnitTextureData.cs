/*
 * Loads a card's picture and its alpha mask in the constructor, puts them on a widget in
 * SetUITextures and releases them in Destroy. If the picture is missing, both it and the mask come
 * from the sample, so that they match. After Destroy the fields are null, so SetUITextures must
 * not be used any more.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The large picture of a card. The owner must destroy it.</summary>
public sealed class UnitTextureData : ITextureData
{
    private const string ShaderName = "Sprites/SeparateAlpha Mip Bias Color";

    private readonly string moodPathPrefix;
    private Texture? mainTexture;
    private Texture? alphaMaskTexture;

    public UnitTextureData(CardType cardType)
    {
        moodPathPrefix = PictureNames.ToTexturePath(cardType);
        mainTexture = Resources2.Load<Texture>(UIUtils.ToMainImagePath(cardType), allowNull: true);
        if (mainTexture == null)
        {
            DebugLog.LogWarning($"[id:{cardType.Id}, name:{cardType.Name}] カード画像のロードに失敗したためサンプル画像をロード");
            mainTexture = Resources2.Load<Texture>("UI/UIResource/UIImages/sample_card_main.png", allowNull: false);
            alphaMaskTexture = Resources2.Load<Texture>("UI/UIResource/UIImages/sample_card_mask.png", allowNull: false);
        }
        else
            alphaMaskTexture = Resources2.Load<Texture>(UIUtils.ToAlphaMaskImagePath(cardType), allowNull: true);
        // A card may have a picture but no mask. AlphaMaskMaterial then stays null, and
        // SetUITextures leaves the widget's material as it is.
        if (alphaMaskTexture == null)
            return;
        AlphaMaskMaterial = new Material(ShaderName);
        AlphaMaskMaterial.SetTexture("_AlphaTex", alphaMaskTexture);
    }

    public Texture? MainTexture => mainTexture;

    public Material? AlphaMaskMaterial { get; private set; }

    public void SetUITextures(TextureWidget widget)
    {
        widget.Texture = mainTexture;
        if (AlphaMaskMaterial != null)
            widget.Material = AlphaMaskMaterial;
        MoodComponent.ShowAll(widget, moodPathPrefix);
    }

    /// <summary>
    /// The fields are cleared after the release, so a second call finds nothing to release.
    /// </summary>
    public void Destroy()
    {
        if (mainTexture != null)
            Resources2.Release(mainTexture);
        if (alphaMaskTexture != null)
            Resources2.Release(alphaMaskTexture);
        (mainTexture, alphaMaskTexture, AlphaMaskMaterial) = (null, null, null);
    }
}
