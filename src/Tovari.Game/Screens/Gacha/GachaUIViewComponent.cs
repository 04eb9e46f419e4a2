using System.Collections;
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Receives the events of the gacha animation. Cards are counted from 0.</summary>
public interface IGachaUIViewEventHandler
{
    void OnShowCard(int count);

    void OnZoominCard(int count);

    void OnStateExit();
}

/// <summary>The scene in which a door opens and the drawn cards appear. Its animation triggers each step.</summary>
public class GachaUIViewComponent : Component, IGachaUIViewEventHandler
{
    private const float waitSecondsAfterVoicePlay = 3;

    [TemplateField] private TextureWidget? cardTexture;
    [TemplateField] private Label cardNameLabel;
    [TemplateField] private Label nickNameLabel;
    [TemplateField] private Label cardStarLabel;

    /// <summary>Lights on the closed door, for the highest rarity drawn. The lights behind the door are in <see cref="wallScreenLine"/>.</summary>
    [TemplateField] private SceneObject horse;
    [TemplateField] private SceneObject wallScreenLine;

    /// <summary>Lights for the rarity of the visible card. The rings are in <see cref="getEffect"/>.</summary>
    [TemplateField] private SceneObject lightEffect;
    [TemplateField] private SceneObject getEffect;

    /// <summary>The next card, face down, with lights for its rarity.</summary>
    [TemplateField] private SceneObject cavalry;
    [TemplateField] private Animator animator;
    [TemplateField] private VKUIBaseButtonComponent tapButton;

    private PremiumGachaEffectUIView? view;
    private UnitTextureData? unitTextureData;
    private CardType? currentCardType;
    private AudioSourceWrapper? audioSourceWrapper;
    private Coroutine? voiceRoutine;

    public void Initialize(PremiumGachaEffectUIView view)
    {
        if (this.view != null)
            return;
        this.view = view;
        var highest = view.CardTypeList.Select(static type => type.Rarity).DefaultIfEmpty().Max();
        SetActiveChildrenEachRarity(highest, horse);
        SetActiveChildrenEachRarity(highest, wallScreenLine);
        animator.SetInt(GachaStateMachine.CardCountParameter, Math.Max(1, view.CardTypeList.Count));
        tapButton.ClickEvent += ClickEvent;
    }

    /// <summary>
    /// Activates the light for a rarity among the parent's children, and deactivates the others. All rarities below R have the same light.
    /// </summary>
    public void SetActiveChildrenEachRarity(CardRarity rarity, SceneObject parent)
    {
        var light = rarity switch { CardRarity.SSR => "SSR", CardRarity.SR => "SR", CardRarity.R => "R", _ => "N" };
        foreach (var child in parent.Transform.Children.Where(static child => child.SceneObject.Name is "N" or "R" or "SR" or "SSR"))
            child.SceneObject.SetActive(child.SceneObject.Name == light);
    }

    public void OnZoominCard(int count)
    {
        animator.SetBool("VoicePlayCompleted", false);
        if (voiceRoutine != null)
            StopCoroutine(voiceRoutine);
        audioSourceWrapper?.Stop(0, null);
        (voiceRoutine, audioSourceWrapper) = (null, null);
        if (FindCard(count) is not { } card)
            return;
        currentCardType = card;
        SetActiveChildrenEachRarity(card.Rarity, cavalry);
    }

    public void OnShowCard(int count)
    {
        if (FindCard(count) is not { } card)
            return;
        currentCardType = card;
        SetCardInformation(card);
        SetActiveChildrenEachRarity(card.Rarity, lightEffect);
        SetActiveChildrenEachRarity(card.Rarity, getEffect);
    }

    public void OnStateExit()
    {
        DestroyUnitTexture();
        view?.Back();
    }

    public void SetCardInformation(CardType type)
    {
        DestroyUnitTexture();
        unitTextureData = UnitTextureManager.Instance.GetUnitTextureData(type);
        unitTextureData.SetUITextures(cardTexture!);
        (cardNameLabel.Text, nickNameLabel.Text, cardStarLabel.Text) = (type.NameShort, type.NickName, type.RarityStar());
    }

    public void DestroyUnitTexture()
    {
        unitTextureData?.Destroy();
        unitTextureData = null;
        if (cardTexture.Exists())
            (cardTexture.Texture, cardTexture.Material) = (null, null);
    }

    public void PlayVoice() => audioSourceWrapper = currentCardType == null ? null : SoundManager.StopAndPlay(currentCardType, UnitSEType.Get);

    /// <summary>Called by the animation. After the voice and a pause, lets the animation continue.</summary>
    public void MonitorVoicePlay() => voiceRoutine = StartCoroutine(WaitForVoice());

    public void PlaySirrakFlapSound() => SoundManager.PlayCommonSE(SEClips.Gacha_SirrakFlap);

    public void PlaySirrakRoarSound() => SoundManager.PlayCommonSE(SEClips.Gacha_SirrakRoar);

    public void PlayHorseHoofSound() => SoundManager.PlayCommonSE(SEClips.Gacha_HorseHoof);

    public void PlayGateOpenSound() => SoundManager.PlayCommonSE(SEClips.Gacha_GateOpen);

    public void PlayCardAppearSound()
        => PlaySoundByRarity(SEClips.Gacha_CardAppear_N, SEClips.Gacha_CardAppear_R, SEClips.Gacha_CardAppear_SR, SEClips.Gacha_CardAppear_SSR);

    public void PlayCardSwipeSound()
        => PlaySoundByRarity(SEClips.Gacha_CardSwipe_N, SEClips.Gacha_CardSwipe_R, SEClips.Gacha_CardSwipe_SR, SEClips.Gacha_CardSwipe_SSR);

    public void PlayFlareSound()
    {
        if (currentCardType?.Rarity >= CardRarity.SR)
            SoundManager.PlayCommonSE(SEClips.Gacha_Flare);
    }

    protected override void OnDestroy() => DestroyUnitTexture();

    private CardType? FindCard(int index) => view?.CardTypeList.ElementAtOrDefault(index);

    private void PlaySoundByRarity(SEClips common, SEClips rare, SEClips superRare, SEClips rarest)
    {
        if (currentCardType != null)
            SoundManager.PlayCommonSE(currentCardType.Rarity switch { CardRarity.SSR => rarest, CardRarity.SR => superRare, CardRarity.R => rare, _ => common });
    }

    private IEnumerator WaitForVoice()
    {
        while (audioSourceWrapper is { IsPlaying: true })
            yield return null;
        yield return new WaitSeconds(waitSecondsAfterVoicePlay);
        animator.SetBool("VoicePlayCompleted", true);
    }

    /// <summary>Called when the player taps the screen. Skips the rest of the animation's current step.</summary>
    private void ClickEvent(VKUIElementComponent sender)
    {
        animator.SetBool("Skip", true);
        SoundManager.GetMainAudioSource(AudioSourceType.SYSTEM_SE, AudioSourceMultiType.PRIMARY)?.Stop(0, null);
        // The button has no sound of its own, because it would play it before this method is called, which would then stop it.
        SoundManager.PlayCommonSE(SEClips.NextStoryPage);
    }
}

/// <summary>Counts the cards that the animation reveals, and reports each one to the <see cref="IGachaUIViewEventHandler"/>.</summary>
public class GachaStateMachine : StateBehaviour
{
    /// <summary>Name of the animator parameter for the number of cards.</summary>
    public const string CardCountParameter = "Times";

    private static readonly int scene_2_Hash = Animator.GetStateHash("Base Layer.Tovari_Gacha_Scene_2");
    private static readonly int scene_3_1_Hash = Animator.GetStateHash("Base Layer.Tovari_Gacha_Scene_3_1");
    private static readonly int scene_3_2_Hash = Animator.GetStateHash("Base Layer.Tovari_Gacha_Scene_3_2");

    private int count;

    public override void OnMachineEnter(Animator animator)
    {
        animator.SetBool("Exit", false);
        animator.SetBool("Skip", false);
        count = 0;
    }

    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        animator.SetBool("Skip", false);
        if (state.FullNameHash == scene_3_1_Hash)
        {
            animator.Send<IGachaUIViewEventHandler>(scene => scene.OnShowCard(count));
            count++;
            if (count >= animator.GetInt(CardCountParameter))
                animator.SetBool("Exit", true);
        }
        else if (state.FullNameHash == scene_2_Hash || state.FullNameHash == scene_3_2_Hash)
        {
            animator.Send<IGachaUIViewEventHandler>(scene => scene.OnZoominCard(count));
        }
    }

    public override void OnMachineExit(Animator animator) => animator.Send<IGachaUIViewEventHandler>(static scene => scene.OnStateExit());
}
