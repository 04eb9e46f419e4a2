using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the effect that shows the rarity of a card among the rewards. The animation calls the methods for sounds and text.</summary>
public class DropCardUIViewComponent : Component
{
    private Animator? textAnimator;
    private Animator? dropCardAnimator;
    private VKUIElementComponentNGUI? skipButton;
    private CardType? type;

    /// <summary>
    /// Sets the card whose rarity is shown. Must be called before the animation calls <see cref="PlayGetSE"/> and <see cref="StartTextAnimation"/>.
    /// </summary>
    public void SetTextAnimation(CardType type)
    {
        RemoveSkipHandler();
        this.type = type;
        textAnimator = SceneObject.FindInChildren("Text_Animation", includeInactive: true)?.GetComponent<Animator>();
        dropCardAnimator = SceneObject.GetComponent<Animator>();
        skipButton = SceneObject.FindInChildren("SkipButton", includeInactive: true)?.GetComponentInChildren<VKUIElementComponentNGUI>(includeInactive: true);
        if (skipButton != null)
            skipButton.ClickEvent += OnClickSkipButton;
    }

    public void StartTextAnimation()
    {
        if (type == null || textAnimator == null)
            return;
        textAnimator.SetInt("Rarity", (int)type.Rarity);
        textAnimator.SetTrigger("Start");
    }

    public void PlayStartSE() => SoundManager.PlayCommonSE(SEClips.DropCard_Start);

    public void PlayFlushSE() => SoundManager.PlayCommonSE(SEClips.DropCard_Flush);

    public void PlayGetSE()
    {
        SEClips? sound = type?.Rarity switch
        {
            CardRarity.C or CardRarity.UC => SEClips.DropCard_Get_N,
            CardRarity.R => SEClips.DropCard_Get_R,
            CardRarity.SR => SEClips.DropCard_Get_SR,
            CardRarity.SSR => SEClips.DropCard_Get_SRP,
            _ => null,
        };
        if (sound is { } clip)
            SoundManager.PlayCommonSE(clip);
    }

    protected override void OnDestroy() => RemoveSkipHandler();

    private void OnClickSkipButton(VKUIElementComponent sender)
    {
        RemoveSkipHandler();
        dropCardAnimator?.SetTrigger("Skip");
    }

    private void RemoveSkipHandler()
    {
        if (skipButton != null)
            skipButton.ClickEvent -= OnClickSkipButton;
        skipButton = null;
    }
}
