using Tovari.Engine;

namespace Tovari;

/// <summary>The animation in which the general calls for the assault. The battle is paused until the animation calls <see cref="EndFX"/>.</summary>
public class BattleStartFXComponent : Component
{
    [TemplateField] private TextureWidget? generalTexture;
    [TemplateField] private float preBgmFadeOutTime = 1;

    private bool isPlayGayaSE;
    private bool isPlaying;
    private GeneralType? generalType;

    public void StartFX(BattlePlayer battlePlayer, GeneralType generalType)
    {
        isPlayGayaSE = battlePlayer.TotalSummonedCount > 0;
        this.generalType = generalType;
        if (generalTexture.Exists())
            GeneralTextureManager.Instance.GetTextureDataSetCache(generalType).MainTextureData.SetUITextures(generalTexture);
        SceneObject.SetActive(true);
        isPlaying = true;
        TouchSystem.Lock(this);
        BattlePause.Begin();
    }

    public void StartFadeOutBGM()
    {
        foreach (var type in (ReadOnlySpan<AudioSourceType>)[AudioSourceType.BASE_BGM, AudioSourceType.BASE_AMBIENCE])
        {
            SoundManager.GetAudioSourceSet(type, AudioSourceMultiType.PRIMARY)?.Stop(preBgmFadeOutTime);
            SoundManager.GetAudioSourceSet(type, AudioSourceMultiType.SECONDARY)?.Stop(preBgmFadeOutTime);
        }
    }

    public void PlayAssaultVoice() => SoundManager.PlayGeneralSE(generalType!, GeneralSEType.Assault);

    public void PlayBattleBGM() => SoundManager.PlayBGM(SoundManager.BattleMusic, SoundScene.BATTLE);

    /// <summary>Plays the sound for the start of the assault, unless no platoon has been placed yet.</summary>
    public void PlayGayaSE()
    {
        if (isPlayGayaSE)
            SoundManager.PlayCommonSE(SEClips.BattleStartGaya);
    }

    public void EndFX()
    {
        EndPause();
        SceneObject.SetActive(false);
    }

    // The screen may close during the animation. Without this call, the player's input would stay blocked.
    protected override void OnDestroy() => EndPause();

    private void EndPause()
    {
        if (!isPlaying)
            return;
        isPlaying = false;
        TouchSystem.Unlock(this);
        BattlePause.End();
    }
}
