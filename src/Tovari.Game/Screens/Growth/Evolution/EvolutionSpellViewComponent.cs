/*
 * Shows a spell's picture, level, cost and one or two parameters, and highlights the values that
 * differ from those of the spell in BaseInfo. OnInitialize sets the picture and the level, which
 * don't depend on the comparison. UpdateView writes the texts, and OnUpdate repeats it only while
 * there is a BaseInfo to compare with.
 */
using Tovari.Engine;

namespace Tovari;

public class EvolutionSpellViewComponent : EvolutionBaseInfoComponent<EvolutionSpellInfo>
{
    private static readonly Color CHANGED_COLOR = EngineUtils.COLOR_GREEN;

    [TemplateField] private Label costLabel;
    [TemplateField] private Label costAmountLabel;
    [TemplateField] private Label valueLabel;
    [TemplateField] private Label valueAmountLabel;
    [TemplateField] private Label subValueLabel;
    [TemplateField] private Label subValueAmountLabel;
    [TemplateField] private SquareCardComponent squareCardComponent;

    protected override void OnInitialize()
    {
        squareCardComponent.SetSpell(info!.SpellType, "", "");
        UIUtils.UpdateEvolutionLevelSprites(SceneObject, info.SpellType.Level);
    }

    protected override void UpdateView()
    {
        // Without BaseInfo the spell is compared with itself, so each value stays white.
        var (now, before) = (info!.SpellType, (BaseInfo ?? info).SpellType);
        costLabel.Text = UIStrings.Get("BATTLE_COST");
        costAmountLabel.Text = HighlightChange(now.CreateCost, before.CreateCost);
        valueLabel.Text = UIUtils.GetSpellParameterName(now.SpellLogicType);
        valueAmountLabel.Text = HighlightChange(now.DisplayParam, before.DisplayParam) + now.DisplayParamUnits;
        subValueLabel.Enabled = subValueAmountLabel.Enabled = now.HasSubParam;
        // The labels of the second parameter are disabled by now, so their texts needn't be set.
        if (!now.HasSubParam)
            return;
        subValueLabel.Text = UIUtils.GetSpellSubParameterName(now.SpellLogicType);
        subValueAmountLabel.Text = HighlightChange(now.DisplaySubParam, before.DisplaySubParam) + now.DisplaySubParamUnits;
    }

    /// <summary>Updates the text every frame, because the colour of changed values pulses.</summary>
    protected override void OnUpdate()
    {
        if (BaseInfo != null)
            UpdateView();
    }

    /// <summary>
    /// Compares for inequality only, so a decrease is highlighted too: 25 after 30 pulses like 30
    /// after 25, while 25 after 25 is white.
    /// </summary>
    private static string HighlightChange(int value, int before)
        => UIUtils.SetLabelColor(UIUtils.ToAmount(value), value == before ? Color.White : UIUtils.InterpolateColor(CHANGED_COLOR));
}

public class EvolutionSpellInfo(SpellType spellType) : EvolutionBaseInfo
{
    public SpellType SpellType { get; } = spellType;
}
