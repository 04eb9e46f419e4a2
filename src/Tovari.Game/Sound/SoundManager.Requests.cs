using System.Diagnostics.CodeAnalysis;
using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>
/// Plays the sound for an event, such as an attack. Events without a sound in the tables are silent, except in <see cref="PlayCommonSE"/>, which
/// throws an exception.
/// </summary>
public static partial class SoundManager
{
    public static void PlayCommonSE(SEClips clip)
    {
        if (clip == SEClips.NoSound || !IsCreated)
            return;
        if (!Catalogue.CommonSounds.TryGetValue(clip, out var info))
            throw new KeyNotFoundException("Keynot found se clip: " + clip);
        State.EffectManager!.PlayOneShotOrLoop(info, null, null, null);
    }

    /// <param name="cancelOwner">The element that can cancel the sound during its delay, for example when it is destroyed; null for none.</param>
    public static void PlayUnitSE(CardType? cardType, UnitSEType type, FieldElement? cancelOwner)
    {
        if (!TryGetUnitSE(cardType, type, out var infos))
            return;
        foreach (var info in infos)
            PlayAsEffectOrVoice(info, cancelOwner);
    }

    public static void PlayGeneralSE(GeneralType? generalType, GeneralSEType type)
    {
        foreach (var info in FindGeneralSE(generalType, type))
            PlayAsEffectOrVoice(info, null);
    }

    /// <param name="pitchOwner">While this element is sped up, its sound can be higher and start earlier.</param>
    public static void PlayBranchSE(CardBranch branch, BranchSEType type, FieldElement? cancelOwner, FieldElement? pitchOwner) =>
        Play(Catalogue.Branches.GetValueOrDefault((branch, type)), cancelOwner, pitchOwner);

    public static void PlayBuildingSE(MapElement elem, BuildingSEType type) =>
        Play(Catalogue.Buildings.GetValueOrDefault((GetMapElementPrefabName(elem), type)), elem);

    public static void StopLoop(MapElement elem)
    {
        if (Catalogue.Buildings.TryGetValue((GetMapElementPrefabName(elem), BuildingSEType.Loop), out var infos))
            State.EffectManager?.StopLoop(infos[^1]);
    }

    public static void PlaySpellSE(SpellType spellType, SpellSEType type) => Play(Catalogue.Spells.GetValueOrDefault((spellType.Id, type)));

    /// <summary>Mutes or unmutes the loops of buildings. They are muted while a battle or replay is paused.</summary>
    public static void SetLoopsMuted(bool isMuted)
    {
        if (IsCreated)
            GetAudioSourceSet(AudioSourceType.BASE_LOOP_SE, AudioSourceMultiType.PRIMARY)!.SetMuteState(isMuted);
    }

    /// <param name="multipleType">The variant to play. If it doesn't exist, the first one is played.</param>
    public static void PlaySkillSE(string id, SkillSEType type, SoundMultipleType multipleType)
    {
        if (!Catalogue.Skills.TryGetValue((id, type), out var infos))
            return;
        var selectedType = infos.Exists(info => info.MultipleType == multipleType) ? multipleType : SoundMultipleType.FIRST;
        Play(infos.FindAll(info => info.MultipleType == selectedType));
    }

    public static void PlayScenarioSE(string label, AudioClip? audioClip)
    {
        if (FindScenarioSE(label) is { } info)
            State.EffectManager?.PlayOneShotOrLoop(info, null, null, audioClip);
    }

    public static void PlayScenarioVoice(string label, AudioClip? audioClip)
    {
        if (FindScenarioSE(label) is { } info)
            State.VoiceManager?.PlayOneShotOrLoop(info, null, null, audioClip);
    }

    /// <summary>Plays the voice file with the name of the label, at the volume in the label's table row.</summary>
    public static void PlayScenarioVoice(string label)
    {
        if (FindScenarioSE(label) is { } info && TryGetAudioClip("Sounds/Voice/" + label, false) is { } clip)
            State.VoiceManager?.PlayOneShotOrLoop(info, null, null, clip);
    }

    /// <summary>
    /// Plays a sound of approaching reinforcements. Returns the audio source, with which the caller can stop the sound; null if there is no such
    /// sound.
    /// </summary>
    public static AudioSourceWrapper? PlayReinforcementSE(ReinforcementSEType type)
    {
        if (GetSEInfo(type) is not { } info)
        {
            DebugLog.LogWarning("Tried to play unexpected SEType : " + type);
            return null;
        }
        var source = GetMainAudioSource(info.AudioSourceType, AudioSourceMultiType.PRIMARY);
        if (GetSoundManagerComponent(info.AudioSourceType) is not OneShotSoundManagerComponent manager)
        {
            DebugLog.LogWarning($"Play ReinforcementSEType Failed ... {info.Name}, sourceType={info.AudioSourceType}, source={source?.SceneObject.Name ?? "null"}");
            return null;
        }
        manager.PlayOneShotOrLoop(info, null, null, null);
        return source;
    }

    /// <summary>Stops the sound's audio source, plays the sound on it, and returns the source; null if there is no such sound.</summary>
    public static AudioSourceWrapper? StopAndPlay(GeneralType generalType, GeneralSEType type) => StopAndPlay(FindGeneralSE(generalType, type));

    /// <inheritdoc cref="StopAndPlay(GeneralType, GeneralSEType)"/>
    public static AudioSourceWrapper? StopAndPlay(CardType cardType, UnitSEType type)
    {
        if (TryGetUnitSE(cardType, type, out var infos))
            return StopAndPlay(infos);
        DebugLog.LogWarning($"{type} not found [cardTypeID:{cardType.Id}]");
        return null;
    }

    /// <summary>Cancels the delayed sounds of an element.</summary>
    public static void CancelSE(FieldElement elem)
    {
        State.EffectManager?.CancelSE(elem);
        if (elem is Unit)
            State.VoiceManager?.CancelSE(elem);
    }

    public static void CancelSEAll()
    {
        State.EffectManager?.CancelSEAll();
        State.VoiceManager?.CancelSEAll();
    }

    public static void PlaySummonSE(CardType cardType) => PlayBranchSE(cardType.Branch, BranchSEType.SummonUnit, null, null);

    public static void PlayDamagedUnit(Unit owner)
    {
        PlayBranchSE(owner.Card.Type.Branch, BranchSEType.DamagedUnit, null, null);
        PlayCommonSE(SEClips.DamagedUnit);
    }

    public static void PlayDestroyUnit(Unit owner)
    {
        PlayBranchSE(owner.Card.Type.Branch, BranchSEType.DestroyUnit, null, null);
        PlayCommonSE(SEClips.DestroyUnit);
    }

    public static void PlayAttackUnit(Unit owner)
    {
        PlayBranchSE(owner.Card.Type.Branch, BranchSEType.Attack, owner, owner);
        PlayUnitSE(owner.Card.Type, UnitSEType.Attack, owner);
    }

    public static void PlayShellLaunch(Unit owner)
    {
        PlayBranchSE(owner.Card.Type.Branch, BranchSEType.ShellLaunch, owner, owner);
        PlayUnitSE(owner.Card.Type, UnitSEType.ShellLaunch, owner);
    }

    public static void PlayStatusPosion(FieldElement? owner)
    {
        if (owner is Unit unit)
            PlayBranchSE(unit.Card.Type.Branch, BranchSEType.StatusPoison, null, null);
    }

    public static SEInfo? GetSEInfo(ReinforcementSEType type) => Catalogue.Reinforcements.GetValueOrDefault(type);

    public static bool TryGetUnitSE(CardType? cardType, UnitSEType type, [NotNullWhen(true)] out List<SEInfo>? seInfoList)
    {
        seInfoList = cardType == null ? null : Catalogue.Units.GetValueOrDefault((cardType.Id, type));
        return seInfoList != null;
    }

    public static bool IsContainsUnitSE(CardType? cardType, UnitSEType type) => TryGetUnitSE(cardType, type, out _);

    public static bool IsContainsGeneralSE(GeneralType? generalType, GeneralSEType type)
        => generalType != null && Catalogue.Generals.ContainsKey((generalType.Id, type));

    public static bool IsContainsSkillSE(string id, SkillSEType type) => Catalogue.Skills.ContainsKey((id, type));

    public static bool IsContainsBranchSE(CardBranch branch, BranchSEType type) => Catalogue.Branches.ContainsKey((branch, type));

    /// <summary>Returns the name that an element has in the table of building sounds.</summary>
    public static string GetMapElementPrefabName(MapElement elem) => elem switch
    {
        Obstacle obstacle => obstacle.ObstacleType.ToString(),
        TeslaTrap or TeslaTower => nameof(VKBuildingType.TeslaTrap),
        Ballista { Mode: BallistaMode.Fire } => "Fire" + nameof(VKBuildingType.Ballista),
        Fountain => $"{nameof(VKBuildingType.Fountain)}Level{elem.GetModelLevel()}",
        _ => elem.GetPrefabBaseName(),
    };

    private static void Play(List<SEInfo>? infos, FieldElement? cancelOwner = null, FieldElement? pitchOwner = null)
    {
        if (infos == null)
            return;
        foreach (var info in infos)
            State.EffectManager?.PlayOneShotOrLoop(info, cancelOwner, pitchOwner, null);
    }

    /// <summary>Plays a sound as an effect or as a voice, depending on its type, because the player can mute the two separately.</summary>
    private static void PlayAsEffectOrVoice(SEInfo info, FieldElement? cancelOwner)
    {
        if (GetSoundManagerComponent(info.AudioSourceType) is OneShotSoundManagerComponent manager)
            manager.PlayOneShotOrLoop(info, cancelOwner, null, null);
        else
            DebugLog.LogWarning("PlaySE Failed .. " + info.Name);
    }

    private static AudioSourceWrapper? StopAndPlay(List<SEInfo> infos)
    {
        if (infos is not [var info, ..])
            return null;
        if (GetSoundManagerComponent(info.AudioSourceType) is OneShotSoundManagerComponent manager)
            manager.ForceStopAndPlay(info, null);
        else
            DebugLog.LogWarning("PlayInternal Failed ... " + info.Name);
        return GetMainAudioSource(info.AudioSourceType, AudioSourceMultiType.PRIMARY);
    }

    private static List<SEInfo> FindGeneralSE(GeneralType? generalType, GeneralSEType type)
    {
        if (generalType != null && Catalogue.Generals.TryGetValue((generalType.Id, type), out var infos))
        {
            DebugLog.LogWarning($"PlaySE Success .. General[{generalType.PictureSymbol}] SEType:{type}");
            return infos;
        }
        DebugLog.LogWarning($"PlaySE Failed ... General[{generalType?.Id}][{generalType?.PictureSymbol}] SEType:{type}");
        return [];
    }

    private static SEInfo? FindScenarioSE(string label) => Find(Catalogue.ScenarioSounds, label, "Not exists SE label: ");
}
