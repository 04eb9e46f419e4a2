/*
 * Presents one new card at a time. SetNewCard fills the widgets and resets the sound state, and
 * each click goes through Transition, which starts the sounds once and sets the animator's
 * Transition flag. NewCardStateMachine clears that flag again whenever a state is entered, and
 * deactivates the object when the machine exits, after which IsActive makes further clicks do
 * nothing. The component owns the unit texture data and destroys it before the next card is shown
 * and in OnDestroy.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows the picture, name and rarity of a new card until the player clicks.</summary>
public class NewCardStateUIViewComponent : Component
{
    [TemplateField] private Animator animator;
    [TemplateField] private TextureWidget? cardTexture;
    [TemplateField] private Label nickNameLabel;
    [TemplateField] private Label cardNameLabel;
    [TemplateField] private Label cardRarityLabel;

    /// <summary>Contains the light effects: one for SSR, one for SR, and one for all lower rarities.</summary>
    [TemplateField] private SceneObject lightEffectObject;

    private UnitTextureData? unitTextureData;
    private CardType? newCardType;
    private AudioSourceWrapper? audioSourceWrapper;
    private bool isSoundPlayed;

    public void SetNewCard(CardType type)
    {
        DestroyUnitTexture();
        // A voice still playing from the previous card is stopped, so that it doesn't run into the
        // next one. If it has already ended, other sound effects are left alone.
        if (audioSourceWrapper is { IsPlaying: true })
        {
            audioSourceWrapper.Stop(0, null);
            SoundManager.CancelSEAll();
        }
        audioSourceWrapper = null;
        (newCardType, isSoundPlayed) = (type, false);
        unitTextureData = UnitTextureManager.Instance.GetUnitTextureData(type);
        unitTextureData.SetUITextures(cardTexture!);
        (cardNameLabel.Text, nickNameLabel.Text, cardRarityLabel.Text) = (type.NameShort, type.NickName, type.RarityStar());
        var light = type.Rarity switch { CardRarity.SSR => "SSR", CardRarity.SR => "SR", _ => "NR" };
        foreach (var child in lightEffectObject.Transform.Children)
            child.SceneObject.SetActive(child.SceneObject.Name == light);
    }

    /// <summary>
    /// Called when the player clicks. Closes the card if it has appeared completely. An earlier click only starts the sounds, unless they have
    /// already started.
    /// </summary>
    public void Transition()
    {
        if (!IsActive())
            return;
        PlayNewCardSounds();
        animator.SetBool("Transition", true);
    }

    public bool IsActive() => SceneObject.ActiveSelf;

    public void PlayNewCardSounds()
    {
        // isSoundPlayed is set before the first sound and reset only by SetNewCard, so repeated
        // clicks on the same card can't restart the sounds.
        if (newCardType == null || isSoundPlayed)
            return;
        isSoundPlayed = true;
        var (flare, appear) = newCardType.Rarity switch
        {
            CardRarity.R => (SEClips.BattleResult_Flare_R, SEClips.BattleResult_CardAppear_R),
            CardRarity.SR => (SEClips.BattleResult_Flare_SR, SEClips.BattleResult_CardAppear_SR),
            CardRarity.SSR => (SEClips.BattleResult_Flare_SSR, SEClips.BattleResult_CardAppear_SSR),
            _ => (SEClips.BattleResult_Flare_N, SEClips.BattleResult_CardAppear_N),
        };
        SoundManager.PlayCommonSE(flare);
        SoundManager.PlayCommonSE(appear);
        audioSourceWrapper = SoundManager.StopAndPlay(newCardType, UnitSEType.Get);
    }

    public void DestroyUnitTexture()
    {
        // Repeated calls are harmless, because the data becomes null after its destruction. The
        // widget is emptied too, so that it doesn't keep referring to the destroyed texture.
        unitTextureData?.Destroy();
        unitTextureData = null;
        if (cardTexture.Exists())
            (cardTexture.Texture, cardTexture.Material) = (null, null);
    }

    protected override void OnDestroy() => DestroyUnitTexture();
}

public class NewCardStateMachine : StateBehaviour
{
    public override void OnMachineEnter(Animator animator) => animator.SetBool("Transition", false);

    /// <summary>
    /// Clearing the flag on entry keeps a click made during one state from also triggering a
    /// transition out of the next.
    /// </summary>
    public override void OnStateEnter(Animator animator, AnimatorState state) => animator.SetBool("Transition", false);

    public override void OnMachineExit(Animator animator) => animator.SceneObject.SetActive(false);
}
