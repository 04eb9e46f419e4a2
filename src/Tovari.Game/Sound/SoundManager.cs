using Tovari.Engine;

namespace Tovari;

public enum SEClips
{
    Touch = 0,
    Ok = 1,
    Cancel = 2,
    StartBuilding = 5,
    EndBuilding = 6,
    BuildMove = 10,
    BuildMoveCancel = 11,
    BuildMoveEnd = 12,
    HQMove = 14,
    SortieUnit = 17,
    Gem_Get = 51,
    NoSound = 10000,
}

public enum BuildingSEType
{
    Show,
    Attack,
    Impact,
    Loop,
    Touch,
    Get,
    Rob,
    Damage,
    Annul,
}

public enum BranchSEType
{
    Revival_first = 18,
    Revival_second = 19,
}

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
        player.Source.PlayOneShot(sound);
    }

    /// <summary>Nothing where the tables have no sound for the kind of building.</summary>
    public static void PlayBuildingSE(MapElement element, BuildingSEType type)
    {
        if (type == BuildingSEType.Touch)
            PlayCommonSE(SEClips.Touch);
    }

    public static void PlayBranchSE(CardBranch branch, BranchSEType type, FieldElement? cancelOwner, FieldElement? pitchOwner)
    {
    }

    public static void PlayCrashMapelement(MapElement element)
    {
    }

    public static void PlaySummonSE(CardType cardType)
    {
    }

    public static void PlayDestroyUnit(Unit unit)
    {
    }

    public static void PlayAttackUnit(Unit unit)
    {
    }

    public static void PlayShellLaunch(Unit unit)
    {
    }

    public static void CancelSE(FieldElement element)
    {
    }

    private class Player
    {
        public AudioSource? Source { get; set; }

        public SoundSetting? Setting { get; set; }
    }
}
