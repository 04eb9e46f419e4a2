/*
 * Accepts requests for music, effects of owners and scene changes, but plays almost nothing: the
 * empty methods return at once and change no state. The two queries answer without looking
 * anything up. Only the callback of PlayBGM and the touch of a building lead to further calls.
 */
namespace Tovari;

/// <summary>Sounds that have no tables yet, and so can't be heard.</summary>
public static partial class SoundManager
{
    /// <summary>
    /// Runs the callback synchronously, before this method returns, so code that waits for the
    /// music to start still continues. A null callback is skipped.
    /// </summary>
    public static void PlayBGM(BGMClips clip, SoundScene scene, Action? onPlayed) => onPlayed?.Invoke();

    public static void PreLoad(BGMClips clip)
    {
    }

    public static void FadeOutBGM(float seconds)
    {
    }

    public static void CheckAndChangeScene(SoundScene scene)
    {
    }

    /// <summary>
    /// False for every pair, so a caller that asks first takes its path for a missing sound.
    /// </summary>
    public static bool IsContainsUnitSE(CardType cardType, UnitSEType type) => false;

    public static bool IsContainsGeneralSE(GeneralType generalType, GeneralSEType type) => false;

    public static void PlayUnitSE(CardType cardType, UnitSEType type)
    {
    }

    public static void PlayGeneralSE(GeneralType generalType, GeneralSEType type)
    {
    }

    public static void PlaySkillSE(string id, SkillSEType type, SoundMultipleType multipleType)
    {
    }

    public static void StopAndPlay(CardType cardType, UnitSEType type)
    {
    }

    public static void PlayBuildingSE(MapElement element, BuildingSEType type)
    {
        // The clip is the same for every building, so element plays no part in the choice.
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

    public static void CancelSEAll()
    {
    }
}
