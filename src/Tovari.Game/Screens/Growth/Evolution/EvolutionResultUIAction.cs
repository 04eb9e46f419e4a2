/*
 * Presents the result of an evolution in a full-screen view. EndEvolution runs the command that
 * completes the evolution and then performs the action, which creates the view and starts the
 * effect component with it. OnCreated fills the sides "Before" and "After" from the card's current
 * type and its predecessor, so the card must have evolved by then. When the view is destroyed, it
 * releases its card pictures and checks for news of opened stages.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card before and after its evolution, which is already complete.</summary>
public class EvolutionResultUIAction : GUISharedViewAction<EvolutionResultUIView>
{
    public EvolutionResultUIAction(Card elem)
    {
        View.TemplatePathList.Add(GUITemplatePaths.EVOLUTION_RESULT);
        View.Card = elem;
    }

    /// <summary>Completes an evolution whose time is up, and shows the card.</summary>
    public static void EndEvolution(EvolutionLaboratory laboratory, SceneObject? sender)
    {
        // Takes the card before the command runs, so that the result doesn't depend on what the
        // command leaves in the laboratory.
        var card = laboratory.EvolutionCard!;
        GameEnvironment.GetGameLogicComponent()!.ExecutePlayerCommand(new EndEvolutionCommand { Building = laboratory });
        new EvolutionResultUIAction(card).Perform(sender);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.RootObject!.GetComponentInChildren<EvolutionUIEffectUIViewComponent>()?.Initialize(View, View.Card!.Type);
    }
}

public class EvolutionResultUIView : GUIFullScreenStackableView
{
    /// <summary>
    /// Filled by SetElementProperties for card types and destroyed in OnDestroyed. Spell textures
    /// are loaded as resources and aren't added.
    /// </summary>
    private readonly List<UnitTextureData> pictures = [];

    public EvolutionResultUIView() => WindowTitle = UIStrings.Get("EVOLUTION_COMPLETED");

    /// <summary>The evolved card.</summary>
    public Card? Card { get; set; }

    /// <summary>Shows a spell instead of a card.</summary>
    public void UpdatePropertiesBySpell(Spell spell)
    {
        SetElementProperties("Before", spell.SpellType.PrevEvolutionType!);
        SetElementProperties("After", spell.SpellType);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Without a card both sides stay unfilled until UpdatePropertiesBySpell is called.
        if (Card != null)
            UpdatePropertiesByCard(Card);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        pictures.ForEach(static picture => picture.Destroy());
        NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
        // The check for side stories needs a card type, so it is left out for a spell.
        if (Card != null)
            NewOpenedStageNews.Instance.CheckSideStagePopupAndImmediateExecution(Card.Type);
    }

    private void UpdatePropertiesByCard(Card card)
    {
        SetElementProperties("Before", card.Type.PrevCardType()!);
        SetElementProperties("After", card.Type);
    }

    /// <summary>
    /// The side is the prefix of the widget names: "Before" addresses "BeforeCharaTexture",
    /// "BeforeCardNameLabel" and "BeforeCardStarLabel".
    /// </summary>
    private void SetElementProperties(string side, CardType type)
    {
        var picture = UnitTextureManager.Instance.GetUnitTextureData(type);
        pictures.Add(picture);
        UpdateProperties(
        [
            Picture(side + "CharaTexture", picture),
            Text(side + "CardNameLabel", type.Name),
            Text(side + "CardStarLabel", type.RarityStar()),
        ]);
    }

    private void SetElementProperties(string side, SpellType type) => UpdateProperties(
    [
        Picture(side + "CharaTexture", Resources2.Load<Texture>(UIUtils.ToTexturePath(type), allowNull: false)),
        Text(side + "CardNameLabel", $"{UIUtils.ToStringExt(type.SpellLogicType)} レベル{type.Level}"),
        new GUIViewInfo
        {
            Name = side + "CardStarLabel",
            Text = UIUtils.GetDisplaySpellEvolutionLevelLabel(type),
            Font = Resources2.Load<Font>(UIUtils.GetBitmapFontPath(BitmapFonts.VKFONT_EVOLUTION), allowNull: false),
        },
    ]);
}
