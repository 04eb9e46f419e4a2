using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the sounds of the game.</summary>
public static partial class SoundManager
{
    /// <summary>What the player switched off, from his file at first.</summary>
    public static SoundSetting GetSoundSetting() => World.Current.State<Player>().Setting ??= GameLogicComponent.LoadSoundSetting();

    public static void SetSoundSetting(SoundSetting setting) => World.Current.State<Player>().Setting = setting;

    public static void PlayCommonSE(SEClips clip)
    {
        if (clip == SEClips.NoSound || GetSoundSetting().IsMuted(SoundType.SE) || Resources2.Load<AudioClip>("LocalData/Sounds/SE/tap", allowNull: true) is not { } sound)
            return;
        var player = World.Current.State<Player>();
        if (!player.Source.Exists())
            player.Source = new SceneObject("Sounds") { SurvivesReload = true }.AddComponent<AudioSource>();
        // One sound stands for those of the interface; what has none of its own yet stays silent.
        if (clip <= SEClips.Cancel)
            player.Source.PlayOneShot(sound);
    }

    private class Player
    {
        public AudioSource? Source { get; set; }

        public SoundSetting? Setting { get; set; }
    }
}
