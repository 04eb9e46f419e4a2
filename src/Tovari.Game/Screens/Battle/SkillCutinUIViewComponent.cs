/*
 * Connects the battle's skill events to cut-ins. OnStart subscribes to the skills and the
 * general's ability, and each event that needs a cut-in starts the ShowSkillCutin coroutine, which
 * pauses the battle, lets Show build the visuals, waits, ends the pause and raises the event.
 * Sounds that could compete are queued in three priority controllers, which FastUpdate runs. Each
 * pause begun must be ended exactly once, either by the coroutine or, if the component is
 * destroyed first, by OnDestroy.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a cut-in when a skill is used for the first time or the general uses an ability, and pauses the battle meanwhile. Then raises
/// <see cref="BattlePlayer.EndCutinObservers"/>, for which effects and gauges wait. Without a cut-in, raises this event immediately.
/// </summary>
public class SkillCutinUIViewComponent : UpdatableMonoBehaviour
{
    private const string Folder = "Effects/UI/SkillCutin/";
    private const string NormalCutinName = "skill_cutin_normal";

    /// <summary>Higher than the priorities of the cards' sounds, which are 0 and below.</summary>
    private const int GeneralSoundPriority = 99;

    /// <summary>
    /// There is one controller per kind of sound, so a start sound, a voice and a voice effect
    /// compete only with their own kind and can be heard together.
    /// </summary>
    private readonly PriorityActionController skillSeController = new();
    private readonly PriorityActionController voiceController = new();
    private readonly PriorityActionController seController = new();
    /// <summary>
    /// Non-null only while the event handlers are attached. OnDestroyField relies on this to detach
    /// them once.
    /// </summary>
    private Field? field;
    /// <summary>
    /// Number of pauses that this component has begun and not yet ended.
    /// </summary>
    private int runningCutins;

    /// <summary>The card bar, on which the cut-ins of passive skills appear.</summary>
    public BattleElementsSubview? BattleElementSubview { get; set; }

    /// <summary>
    /// An id containing a slash, backslash or dot gets the normal cut-in, so the path always points
    /// directly into Folder. For example, "a/b" gives "Effects/UI/SkillCutin/skill_cutin_normal".
    /// </summary>
    public static string GetSkillEffectPath(SkillType type)
        => type.InvokeEffectId.AsSpan().ContainsAny("/\\.") ? Folder + NormalCutinName : Folder + type.InvokeEffectId;

    public override void FastUpdate()
    {
        skillSeController.TryAction();
        voiceController.TryAction();
        seController.TryAction();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (GameEnvironment.GetFieldComponent() is not { Field.BattlePlayer: { } battlePlayer } view)
            return;
        field = view.Field;
        battlePlayer.Skills.ForEach(skill => skill.ExecutedObservers += OnShowSkillCutin);
        battlePlayer.ExecuteGeneralAbilityObsevers += OnShowGeneralAbilityCutin;
        field.DestroyObservers += OnDestroyField;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        OnDestroyField();
        // Coroutines that are still waiting won't get to end their pauses after the destruction,
        // so the battle would stay paused without this loop.
        for (; runningCutins > 0; runningCutins--)
            BattlePause.End();
    }

    private void OnDestroyField()
    {
        // Runs when the field or this component is destroyed, whichever comes first. The second
        // call finds null and returns.
        if (field == null)
            return;
        field.DestroyObservers -= OnDestroyField;
        if (field.BattlePlayer is { } battlePlayer)
        {
            battlePlayer.Skills.ForEach(skill => skill.ExecutedObservers -= OnShowSkillCutin);
            battlePlayer.ExecuteGeneralAbilityObsevers -= OnShowGeneralAbilityCutin;
        }
        field = null;
    }

    private void OnShowSkillCutin(Skill skill)
    {
        // The negated index ranks the cards' sounds by their place in the team: the first card
        // gets 0, the third -2.
        if (skill.IsFirstUse)
            StartCoroutine(ShowSkillCutin(skill.Type, skill.Card, null, -skill.BattlePlayer.Team.CardList.IndexOf(skill.Card)));
        else
            skill.BattlePlayer.EndCutinObservers.Execute();
    }

    private void OnShowGeneralAbilityCutin(GeneralType generalType, GeneralCallSkillParamaters paramaters)
        => StartCoroutine(ShowSkillCutin(paramaters.GetSkillType(), null, generalType, GeneralSoundPriority));

    private IEnumerator ShowSkillCutin(SkillType type, Card? card, GeneralType? general, int soundPriority)
    {
        // Kept in a local variable, because field may have become null by the time the wait ends.
        var battlePlayer = field!.BattlePlayer!;
        var isSilent = type.SkillKind == SkillKind.NormalPlan && GameEnvironment.GetGameLogicComponent()!.IsReplayMode;
        // Passive skills show no cut-in in replays, and nothing does once the battle is over. The
        // event is still raised, since its listeners would otherwise keep waiting.
        if (battlePlayer.BattleStatus.IsBattleOver || isSilent)
        {
            battlePlayer.EndCutinObservers.Execute();
            yield break;
        }
        runningCutins++;
        var speed = BattlePause.Begin().ToFloat();
        // The length is given in frames at the fixed rate and shrinks with the battle speed: twice
        // FIXED_FPS frames last 2 seconds at speed 1 and 1 second at speed 2.
        var seconds = type.InvokeEffectFrame / (float)Scheduler.FIXED_FPS / speed;
        // Without an effect id nothing is shown, but the pause and the final event still take
        // place.
        if (type.InvokeEffectId.Length > 0)
            Show(type, card, general, soundPriority, speed, seconds);
        if (seconds > 0)
            yield return new WaitRealSeconds(seconds);
        // The count drops together with the pause, so that OnDestroy can't end the same pause
        // again. The event comes last, so that its listeners run after this cut-in has released
        // its pause.
        runningCutins--;
        BattlePause.End();
        battlePlayer.EndCutinObservers.Execute();
    }

    private void Show(SkillType type, Card? card, GeneralType? general, int soundPriority, float speed, float seconds)
    {
        var isActiveSkill = type.SkillKind == SkillKind.SecretPlan;
        var (cutin, hasOwnEffect) = LoadCutin(type, GetParent(type, card));
        // Only prefabs with a character_image child show a portrait. Without a card, general must
        // be set, because the portrait then comes from it.
        if (cutin.FindInChildren("character_image", includeInactive: true)?.GetComponent<TextureWidget>() is { } picture)
        {
            ITextureData data = card != null
                ? UnitTextureManager.Instance.GetUnitTextureDataCache(card.Type)
                : GeneralTextureManager.Instance.GetTextureDataSetCache(general!).MainTextureData;
            data.SetUITextures(picture);
        }
        AdaptLogicSpeed(cutin, speed);
        var setting = cutin.GetOrAddComponent<SkillCutinSettingComponent>();
        // A prefab's own time is for normal speed and must be divided: 3 seconds become 1.5 at
        // speed 2. The fallback, seconds, has already been divided by the caller.
        var deleteTime = setting.deleteTime > 0 ? setting.deleteTime / speed : seconds;
        UIFXUtils.SetDeleteTimer(cutin, deleteTime, useFxPool: false);
        // The sound is only queued here. It is played from FastUpdate if the controller chooses
        // it.
        if (hasOwnEffect && SoundManager.IsContainsSkillSE(type.InvokeEffectId, SkillSEType.Start))
            skillSeController.TryAdd(soundPriority, () => SoundManager.PlaySkillSE(type.InvokeEffectId, SkillSEType.Start, SoundMultipleType.FIRST));
        // Passive skills end here: the skill name, the common sound and the voices are for active
        // skills only.
        if (!isActiveSkill)
            return;
        var name = UIFXUtils.CreateFX(Folder + "skill_cutin_skillname.prefab", 0);
        SafeUIUtils.SetTextLabel(name, "skill_text", type.Name);
        AdaptLogicSpeed(name, speed);
        UIFXUtils.SetDeleteTimer(name, deleteTime, useFxPool: false);
        SoundManager.PlayCommonSE(general != null ? SEClips.BattleCutinGeneral
            : type.InvokeEffectId == NormalCutinName ? SEClips.BattleCutinNormal : SEClips.BattleCutinSSR);
        // At other speeds, the voices wouldn't fit the length of the cut-in.
        if (speed == 1)
            AddVoices(type, card, general, soundPriority);
    }

    private void AddVoices(SkillType type, Card? card, GeneralType? general, int soundPriority)
    {
        if (card != null)
        {
            AddVoice(voiceController, UnitSEType.Skill);
            AddVoice(seController, UnitSEType.SkillSE);
        }
        // Generals have no sounds for abilities other than calling reinforcements.
        else if (type.SkillLogicType == SkillLogicType.SummonUnit)
        {
            AddGeneralVoice(voiceController, GeneralSEType.AbilityReinforce);
            AddGeneralVoice(seController, GeneralSEType.AbilityReinforceSE);
        }

        // Only existing sounds are added, because an empty action could displace the sound of another card.
        void AddVoice(PriorityActionController controller, UnitSEType sound)
        {
            // The action runs later, so the check is made now, before the sound can take a place
            // in the controller.
            if (SoundManager.TryGetUnitSE(card.Type, sound, out _))
                controller.TryAdd(soundPriority, () => SoundManager.PlayUnitSE(card.Type, sound, null));
        }

        void AddGeneralVoice(PriorityActionController controller, GeneralSEType sound)
        {
            if (SoundManager.IsContainsGeneralSE(general, sound))
                controller.TryAdd(soundPriority, () => SoundManager.PlayGeneralSE(general, sound));
        }
    }

    private static (SceneObject Cutin, bool IsSkillSpecific) LoadCutin(SkillType type, Transform parent)
    {
        var path = GetSkillEffectPath(type);
        // A missing prefab is allowed and leads to the normal cut-in. The returned flag then tells
        // Show not to queue the skill's start sound.
        var ownPrefab = Resources2.LoadPrefab(path, allowNull: true);
        if (ownPrefab == null)
            LogService.LogWarning(path + " が見つからないので通常のカットインを読み込みます");
        var cutin = Resources2.Instantiate2(ownPrefab ?? Resources2.LoadPrefab(Folder + NormalCutinName, allowNull: false)!, parent);
        cutin.SetLayerRecursively(parent.SceneObject.Layer);
        return (cutin, ownPrefab != null);
    }

    /// <summary>Returns the parent of the cut-in: the card for passive skills, otherwise the whole screen.</summary>
    private Transform GetParent(SkillType type, Card? card)
    {
        // The search yields null if the card bar isn't set or doesn't contain the card, and the
        // cut-in of a passive skill then also goes to the whole screen.
        var cardComponent = type.SkillKind == SkillKind.NormalPlan && card != null
            ? BattleElementSubview?.ElemComps.OfType<BattleCardComponent>().FirstOrDefault(element => element.Card == card)
            : null;
        return cardComponent?.Transform ?? GameEnvironment.GetUITargetTransform()!;
    }

    private static void AdaptLogicSpeed(SceneObject cutin, float speed)
        => cutin.GetComponentsInChildren<Animator>(includeInactive: true).ForEach(animator => animator.Speed = speed);
}

/// <summary>Sets how many seconds a cut-in is visible at normal speed. With 0, it is visible as long as it pauses the battle.</summary>
public class SkillCutinSettingComponent : Component
{
    [TemplateField] public float deleteTime;
}
