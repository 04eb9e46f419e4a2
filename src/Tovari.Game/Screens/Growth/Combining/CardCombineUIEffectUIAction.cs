/*
 * Presents the result of a combination on a full screen. The constructor fills in the figures for
 * the old and the new level, and performing the action creates the view and hands the old level
 * and experience to the component that animates the bar. These old values are passed separately
 * because the card itself already holds the new ones.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows what a card has gained by using up others. The gains have already been applied.</summary>
public class CardCombineUIEffectUIAction : GUISharedViewAction<CardCombineUIEffectUIView>
{
    private readonly Card card;
    private readonly int displayLevel;
    private readonly int oldExp;

    /// <param name="card">The card with its new experience.</param>
    /// <param name="displayLevel">The card's old level.</param>
    public CardCombineUIEffectUIAction(Card card, int displayLevel, int nextLevel, int OldExp)
    {
        (this.card, this.displayLevel, oldExp) = (card, displayLevel, OldExp);
        View.UpdateView(card, displayLevel, nextLevel);
        OnClick("OkButton", SkipOrLeave);
    }

    private CardCombineUIEffectUIViewComponent Effect => View.RootObject!.GetComponentInChildren<CardCombineUIEffectUIViewComponent>()!;

    protected override void OnPerform(SceneObject? sender)
    {
        // Must come first, because Effect searches under the view's root object.
        View.Create();
        Effect.SetCard(card, displayLevel, oldExp);
    }

    /// <summary>
    /// The first tap during the animation only skips it, as Skip then returns true. Once the bar
    /// has finished, Skip returns false and the tap closes the view.
    /// </summary>
    private void SkipOrLeave()
    {
        if (!Effect.Skip())
            View.Back();
    }
}

public class CardCombineUIEffectUIView : GUIFullScreenStackableView
{
    private UnitTextureData? unitTextureData;

    public CardCombineUIEffectUIView() => TemplatePathList.Add(GUITemplatePaths.EFFECT_CARD_COMBINE_RESULT);

    public void UpdateView(Card card, int displayLevel, int nextLevel)
    {
        var (type, hasAbility) = (card.Type, card.Type.HasAbilityValueDescription());
        unitTextureData = UnitTextureManager.Instance.GetUnitTextureData(type);
        // The values for the next level start hidden, because the effect component reveals the new
        // values only after the bar has finished, and only if a level was gained.
        Properties.AddRange([
            Picture("chara", unitTextureData),
            Text("NameLabel", type.Name),
            Text("LevelLabel", displayLevel.ToString()),
            Text("NextLevelLabel", nextLevel.ToString(), isVisible: false),
            Text("HpLabel", UIUtils.ToAmount(card.Hp(Player, null, displayLevel))),
            Text("NextHpLabel", UIUtils.ToAmount(card.Hp(Player, null, nextLevel)), isVisible: false),
            Text("DiffHpLabel", GrowthTexts.FormatHpGain(card, displayLevel, nextLevel)),
            Text("SpecialParamLabel", GrowthTexts.FormatAbilityValue(card, displayLevel), hasAbility),
            Text("NextSpecialParamLabel", GrowthTexts.FormatAbilityValue(card, nextLevel), isVisible: false),
            Text("DiffSpecialParamLabel", GrowthTexts.FormatAbilityGain(card, displayLevel, nextLevel)),
            Text("SkillLabel", type.AbilityValueDescription, hasAbility),
        ]);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The view owns this texture data from its constructor until here; clearing the field
        // keeps a repeated call from destroying it twice.
        unitTextureData?.Destroy();
        unitTextureData = null;
    }
}
