/*
 * Links taps and sounds to the view of an evolution's result. Initialize must run before a tap can
 * have an effect, as it stores the view and registers the handler. The voice has two triggers,
 * PlayEvolutionVoice itself and a skip, and isPlayedVoice limits it to one playback.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Plays the sounds of the animation. A tap skips the animation or, after its end, closes the view.</summary>
public class EvolutionUIEffectUIViewComponent : Component
{
    [TemplateField] private VKUIBaseButtonComponent fullScreenButton;
    [TemplateField] private Animator anim;

    private EvolutionResultUIView? view;
    private CardType? evolutionCard;
    private bool isPlayedVoice;

    public void Initialize(EvolutionResultUIView view, CardType evolutionCard)
    {
        (this.view, this.evolutionCard) = (view, evolutionCard);
        fullScreenButton.ClickEvent += ClickEvent;
    }

    public void PlayAuraSound() => SoundManager.PlayCommonSE(SEClips.EvolutionReady);

    public void PlayFlushSound() => SoundManager.PlayCommonSE(SEClips.EvolutionFlush);

    public void PlayResultSound() => SoundManager.PlayCommonSE(SEClips.EvolutionResult);

    public void PlayEvolutionVoice()
    {
        if (isPlayedVoice || evolutionCard == null)
            return;
        isPlayedVoice = true;
        SoundManager.PlayUnitSE(evolutionCard, UnitSEType.Up, null);
    }

    private void ClickEvent(VKUIElementComponent sender)
    {
        // The time is measured in lengths of the current state: at 0.5 a tap skips, from 1 on it
        // closes the view.
        if (anim.CurrentState.NormalizedTime >= 1)
        {
            view!.Close();
            return;
        }
        anim.SetTrigger("Skip");
        PlayEvolutionVoice();
    }
}
