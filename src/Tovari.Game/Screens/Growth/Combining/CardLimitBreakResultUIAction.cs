/*
 * Shows the outcome of a limit break that has already been applied to the card. The action gives
 * the view the card and its earlier break count, and the view fills its labels from them when it
 * is created. It then initializes the component, which handles taps and closes the view through
 * Back.
 */
using Tovari.Engine;

namespace Tovari;

public class CardLimitBreakResultUIAction : GUISharedViewAction<CardLimitBreakResultUIView>
{
    public CardLimitBreakResultUIAction(Card card, int oldLimitBreakCount) => (View.Card, View.OldLimitBreakCount) = (card, oldLimitBreakCount);
}

public class CardLimitBreakResultUIView : GUIFullScreenStackableView
{
    private UnitTextureData? unitTextureData;

    public CardLimitBreakResultUIView() => TemplatePathList.Add(GUITemplatePaths.LIMIT_BREAK_RESULT);

    public Card? Card { get; set; }

    public int OldLimitBreakCount { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var card = Card!;
        unitTextureData = UnitTextureManager.Instance.GetUnitTextureData(card.Type);
        // The old maximum level is recomputed from the old count, since the card only knows its
        // new state. With an old count of 1 and a new one of 2, the labels start with 1 and 2.
        UpdateProperties(
        [
            Picture("chara", unitTextureData),
            Text("NameLabel", card.Type.Name),
            Text("LevelLabel", $"{card.Level}/{card.GetMaxLevelByLimitBreakCount(OldLimitBreakCount)}"),
            Text("NextLevelLabel", card.Level + "/"),
            Text("DiffLevelLabel", card.CurrentMaxLevel.ToString()),
            Text("LimitBreakLabel", $"{OldLimitBreakCount}/{Card.MAX_COUNT_OF_LIMIT_BREAK}"),
            Text("DiffLimitBreakLabel", card.LimitBreakCount.ToString()),
            Text("NextLimitBreakLabel", "/" + Card.MAX_COUNT_OF_LIMIT_BREAK),
        ]);
        RootObject!.GetComponentInChildren<CardLimitBreakResultComponent>()?.Initialize(this, card.Type);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        unitTextureData?.Destroy();
        unitTextureData = null;
    }
}

/// <summary>Plays the sounds of the animation. A tap skips the animation or, after its end, closes the view.</summary>
public class CardLimitBreakResultComponent : Component
{
    /// <summary>Share of the animation, at its start, that ignores taps. Prevents a double tap on the confirmation from skipping it.</summary>
    private const float MinProgressToSkip = 0.1f;

    [TemplateField] private VKUIBaseButtonComponent closeButtonComponent;
    [TemplateField] private Animator anim;

    private CardLimitBreakResultUIView? view;
    private CardType? cardType;
    private bool isPlayedVoice;

    public void Initialize(CardLimitBreakResultUIView view, CardType cardType)
    {
        (this.view, this.cardType) = (view, cardType);
        // Subscribed only after the view is stored, so the handler can rely on it.
        closeButtonComponent.ClickEvent += ClickEvent;
    }

    public void PlayAuraSound() => SoundManager.PlayCommonSE(SEClips.CombineReady);

    public void PlayFlushSound() => SoundManager.PlayCommonSE(SEClips.CombineFlush);

    public void PlayCardVoice()
    {
        // Without a card type, the flag stays unset, so a call after Initialize can still play the
        // voice.
        if (isPlayedVoice || cardType == null)
            return;
        isPlayedVoice = true;
        SoundManager.PlayUnitSE(cardType, UnitSEType.Up, null);
    }

    private void ClickEvent(VKUIElementComponent sender)
    {
        // At 0.05 a tap does nothing, at 0.5 it skips, and from 1 on it closes the view.
        var time = anim.CurrentState.NormalizedTime;
        if (time >= 1)
            view!.Back();
        else if (time >= MinProgressToSkip)
        {
            anim.SkipToEnd();
            // Played here in case the skip jumps over the voice; the flag in PlayCardVoice
            // prevents a second playback.
            PlayCardVoice();
        }
    }
}
