using Tovari.Engine;

namespace Tovari;

/// <summary>Shows how a card has gained by others. All is done by then, so nothing is lost when the player leaves in the middle.</summary>
public class CardCombineUIEffectUIAction : GUISharedViewAction<CardCombineUIEffectUIView>
{
    private readonly Card card;
    private readonly int displayLevel;
    private readonly int oldExp;

    /// <param name="card">After it has gained.</param>
    /// <param name="displayLevel">Its level before.</param>
    public CardCombineUIEffectUIAction(Card card, int displayLevel, int nextLevel, int OldExp)
    {
        (this.card, this.displayLevel, oldExp) = (card, displayLevel, OldExp);
        View.UpdateView(card, displayLevel, nextLevel);
        OnClick("OkButton", SkipOrLeave);
    }

    private CardCombineUIEffectUIViewComponent Effect => View.RootObject!.GetComponentInChildren<CardCombineUIEffectUIViewComponent>()!;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        Effect.SetCard(card, displayLevel, oldExp);
    }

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
        Properties.Add(new GUIViewInfo { Name = "chara", UnitTextureData = unitTextureData });
        Show("NameLabel", type.Name);
        Show("LevelLabel", displayLevel.ToString());
        Show("NextLevelLabel", nextLevel.ToString(), false);
        Show("HpLabel", UIUtils.ToAmount(card.Hp(Player, null, displayLevel)));
        Show("NextHpLabel", UIUtils.ToAmount(card.Hp(Player, null, nextLevel)), false);
        Show("DiffHpLabel", GrowthTexts.HpGain(card, displayLevel, nextLevel));
        Show("SpecialParamLabel", GrowthTexts.Ability(card, displayLevel), hasAbility);
        Show("NextSpecialParamLabel", GrowthTexts.Ability(card, nextLevel), false);
        Show("DiffSpecialParamLabel", GrowthTexts.AbilityGain(card, displayLevel, nextLevel));
        Show("SkillLabel", type.AbilityValueDescription, hasAbility);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        unitTextureData?.Destroy();
        unitTextureData = null;
    }

    private void Show(string name, string? text, bool? visible = null)
        => Properties.Add(new GUIViewInfo { Name = name, Text = text, Visible = visible });
}
