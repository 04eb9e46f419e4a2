using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card and its battle values.</summary>
public class EvolutionCardViewComponent : EvolutionBaseInfoComponent<EvolutionCardInfo>
{
    private const string TextColor = "4a3548";
    private const string HighlightTag = $"[{UIUtils.WARNING_COLOR_STRING_2}]";

    private static readonly Color changedParamColor = UIUtils.WARNING_COLOR_2;

    [TemplateField] private Label hpValueLabel;
    [TemplateField] private Label abilityTitleLabel;
    [TemplateField] private Label abilityValueLabel;
    [TemplateField] private Label initialManaValueLabel;
    [TemplateField] private Label unitCountLabel;

    /// <summary>The evolved card's values at its highest level. Empty on the side that shows the card before the evolution.</summary>
    [TemplateField] private Label grownLabel;
    [TemplateField] private Label skillLabel;
    [TemplateField] private SquareCardComponent squareCardComponent;

    protected override void OnInitialize()
    {
        squareCardComponent.SetCard(info!.CardType, "");
        squareCardComponent.SetRarityLabel(info.CardType);
        UIUtils.UpdateEvolutionLevelSprites(SceneObject, info.EvolutionLevel);
    }

    protected override void UpdateView()
    {
        var (now, before) = (info!, BaseInfo ?? info!);
        ShowLevel(now, before);
        Show(hpValueLabel, UIUtils.ToAmount(now.Hp), UIUtils.ToAmount(before.Hp));
        Show(initialManaValueLabel, now.InitialMana.ToString(), before.InitialMana.ToString());
        Show(unitCountLabel, now.UnitCount.ToString(), before.UnitCount.ToString());
        var ability = now.CardType.AbilityValueDescription;
        abilityTitleLabel.Text = ability;
        abilityValueLabel.Enabled = now.CardType.HasAbilityValueDescription();
        if (abilityValueLabel.Enabled)
            Show(abilityValueLabel, FormatAbilityValue(now, now.Level), FormatAbilityValue(before, before.Level));
        grownLabel.Text = now == before
            ? ""
            : $"レベル{now.MaxLevel}で　体力{UIUtils.ToAmount(now.MaxLevelHp)}" + (abilityValueLabel.Enabled ? $"　{ability}{FormatAbilityValue(now, now.MaxLevel)}" : "");
        skillLabel.Text = GetSkill(now, before);
    }

    private static string FormatAbilityValue(EvolutionCardInfo info, int level) => UIUtils.ToAbilityAmount(info.CardType, info.GetAbilityValue(level));

    /// <summary>Returns the description of the skill. Only values that the evolution changes are highlighted.</summary>
    private static string GetSkill(EvolutionCardInfo now, EvolutionCardInfo before)
    {
        // Every part after the first one begins with a value.
        string[] parts = Split(now), old = Split(before);
        for (var i = 1; i < parts.Length; i++)
            parts[i] = (i < old.Length && parts[i] == old[i] ? $"[{TextColor}]" : HighlightTag) + parts[i];
        return string.Concat(parts);

        static string[] Split(EvolutionCardInfo info) => info.CardType.SkillType() is { } skill
            ? UIUtils.GetFlavor(skill, info.SkillLevel, UIUtils.WARNING_COLOR_STRING_2, TextColor).Split(HighlightTag)
            : [];
    }

    private static void Show(Label label, string value, string before) => SetUILabelTextByAfterEvolCard(label, value, value != before);

    private static void SetUILabelTextByAfterEvolCard(Label label, string value, bool isRed)
    {
        label.Text = isRed ? UIUtils.SetLabelColor(value, changedParamColor) : value;
        if (isRed)
            label.OutlineColor = Color.White;
    }

    /// <summary>Shows the level. For the evolved card, highlights it, and also the highest level if that has changed.</summary>
    private void ShowLevel(EvolutionCardInfo now, EvolutionCardInfo before)
    {
        var caption = squareCardComponent.Label!;
        caption.SceneObject.SetActive(true);
        if (now == before)
        {
            caption.Text = "レベル" + (now.Level < now.MaxLevel ? $"{now.Level}/{now.MaxLevel}" : "最大");
            return;
        }
        var highest = now.MaxLevel.ToString();
        if (now.MaxLevel != before.MaxLevel)
        {
            highest = UIUtils.SetLabelColor(highest, changedParamColor);
            caption.OutlineColor = Color.White;
        }
        caption.Text = $"レベル{UIUtils.SetLabelColor(now.Level, changedParamColor)}/{highest}";
    }
}

public class EvolutionCardInfo(Card card) : EvolutionBaseInfo
{
    public CardType CardType { get; } = card.Type;

    public int Level { get; } = card.Level;

    public int MaxLevel { get; } = card.CurrentMaxLevel;

    public int Hp { get; } = card.Hp(Player.Instance!, null);

    /// <summary>Hit points at the highest level.</summary>
    public int MaxLevelHp { get; } = card.Hp(Player.Instance!, null, card.CurrentMaxLevel);

    /// <summary>Returns the ability's value at a level, including the bonuses that the player's generals give to all teams.</summary>
    public int GetAbilityValue(int level) => card.AbilityValue(Player.Instance, null, level);

    public int SkillLevel { get; } = card.GetSkillLevel();

    public int EvolutionLevel { get; } = card.Type.EvolutionLevel();

    /// <summary>The card's cost in a team.</summary>
    public int InitialMana { get; } = card.Size(Player.Instance!, null);

    public int UnitCount { get; } = card.Type.UnitTotalCount;
}
