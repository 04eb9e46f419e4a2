using System.Collections;
using Tovari.Engine;
using Velmora;

namespace Tovari;

public class GeneralUnlockComponent : Component, IGeneralUnlockEventHandler
{
    private static readonly WaitSeconds wait = new(1);

    [TemplateField] private Animator animator;
    [TemplateField] private TextureWidget charaTexture;

    /// <summary>The same picture as charaTexture, in front of it. Transparent in the current template.</summary>
    [TemplateField] private TextureWidget charaSubTexture;

    /// <summary>Parent of the name plate. A general's own plate, if there is one, replaces the standard one.</summary>
    [TemplateField] private SceneObject charaNameObject;

    private GeneralUnlockUIView? view;

    public void Initialize(GeneralUnlockUIView view)
    {
        this.view = view;
        var picture = GeneralTextureManager.Instance.GetTextureDataSetCache(view.GeneralType).MainTextureData;
        picture.SetUITextures(charaTexture);
        picture.SetUITextures(charaSubTexture);
        var plate = string.Format(GUITemplatePaths.GENERAL_UNLOCK_NAME, view.GeneralType.PictureSymbol);
        if (Resources2.LoadPrefab(plate, allowNull: true) is not { } template)
            return;
        foreach (var plain in charaNameObject.Transform.Children)
            plain.SceneObject.SetActive(false);
        view.AddChild(charaNameObject, template);
    }

    public void PlayGetSwipSE() => SoundManager.PlayCommonSE(SEClips.GeneralGetSwip);

    public void PlayGetAppearSE() => SoundManager.PlayCommonSE(SEClips.GeneralGetAppear);

    public void PlayGetFlareSE() => SoundManager.PlayCommonSE(SEClips.GeneralGetFlare);

    /// <summary>Plays the general's voice. The view fades out after the voice has ended.</summary>
    public void PlayUnlockSE()
    {
        if (view != null)
            StartCoroutine(FadeOut(SoundManager.StopAndPlay(view.GeneralType, GeneralSEType.Unlock)));
    }

    public void OnStateMachineExit() => view!.CloseOnce();

    private IEnumerator FadeOut(AudioSourceWrapper? voice)
    {
        while (voice is { IsPlaying: true })
            yield return null;
        yield return wait;
        animator.SetTrigger("fadeout");
    }
}
