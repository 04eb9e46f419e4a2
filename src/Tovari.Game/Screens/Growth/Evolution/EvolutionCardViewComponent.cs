using Tovari.Engine;

namespace Tovari;

public class EvolutionCardViewComponent : EvolutionBaseInfoComponent<EvolutionCardInfo>
{
    private static readonly Color changedParamColor = UIUtils.WARNING_COLOR_2;

    [TemplateField]
    private Label hpValueLabel = null!;

    [TemplateField]
    private Label abilityTitleLabel = null!;

    [TemplateField]
    private Label abilityValueLabel = null!;

    [TemplateField]
    private Label initialManaValueLabel = null!;

    [TemplateField]
    private Label unitCountLabel = null!;

    /// <summary>A new stage begins weaker than the old one ended, but leads further.</summary>
    [TemplateField]
    private Label grownLabel = null!;

    [TemplateField]
    private SquareCardComponent squareCardComponent = null!;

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
        Show(hpValueLabel, now.Hp.ToString(), before.Hp.ToString());
        Show(initialManaValueLabel, now.InitialMana.ToString(), before.InitialMana.ToString());
        Show(unitCountLabel, now.UnitCount.ToString(), before.UnitCount.ToString());
        abilityTitleLabel.Text = now.CardType.AbilityValueDescription;
        abilityValueLabel.Enabled = now.CardType.HasAbilityValueDescription();
        if (abilityValueLabel.Enabled)
            Show(abilityValueLabel, GetAbility(now), GetAbility(before));
        grownLabel.Text = now == before ? "" : $"レベル{now.MaxLevel}で　体力{now.GrownHp}　{now.CardType.AbilityValueDescription}{now.GrownAbility}";
    }

    private static string GetAbility(EvolutionCardInfo info) => UIUtils.ToAbilityValueString(info.CardType, info.Level, Player.Instance);

    private static void Show(Label label, string value, string before) => SetUILabelTextByAfterEvolCard(label, value, value != before);

    private static void SetUILabelTextByAfterEvolCard(Label label, string value, bool isRed)
    {
        label.Text = isRed ? UIUtils.SetLabelColor(value, changedParamColor) : value;
        if (isRed)
            label.OutlineColor = Color.White;
    }

    /// <summary>An evolved card begins with its first level again.</summary>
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
