using Tovari.Engine;

namespace Tovari;

/// <summary>The panel next to the cards while the player selects several of them to use up. Shows what the base card gains, and the price.</summary>
public class CombineMaterialInfoMenuSubview : CardBoxInfoMenuSubview, CardBoxInfoMenuSubview.IBaseCard
{
    [TemplateField] private SquareCardComponent card;
    [TemplateField] private ProgressBar experienceBar;
    [TemplateField] private ProgressBar nextExperienceBar;
    [TemplateField] private Label levelLabel;
    [TemplateField] private Label maxLevelLabel;

    /// <summary>The expected level if it equals the current one. A higher level is shown in changeLevelLabel instead.</summary>
    [TemplateField] private Label nextLevelLabel;
    [TemplateField] private Label changeLevelLabel;
    [TemplateField] private Label obtainedExpLabel;
    [TemplateField] private Label requiredLabel;

    public Card? BaseCard { get; set; }

    public override void Initialize(List<Card> selectedCards)
    {
        card.SetCard(BaseCard, "");
        experienceBar.Value = new CombineForecast(BaseCard!, []).Rate;
        (levelLabel.Text, maxLevelLabel.Text) = (BaseCard!.Level.ToString(), "/" + BaseCard.CurrentMaxLevel);
        UpdateSubview(selectedCards);
    }

    public override void UpdateSubview(List<Card> selectedCards)
    {
        var forecast = new CombineForecast(BaseCard!, selectedCards);
        nextExperienceBar.Value = forecast.Rate;
        nextLevelLabel.SceneObject.SetActive(forecast.Level == BaseCard!.Level);
        changeLevelLabel.SceneObject.SetActive(forecast.Level != BaseCard.Level);
        nextLevelLabel.Text = changeLevelLabel.Text = forecast.Level.ToString();
        obtainedExpLabel.Text = UIUtils.ToAmount(forecast.Exp);
        requiredLabel.Text = UIUtils.GetResourceAmountStringForBitMap(ResourceType.Milk, forecast.MilkCost);
    }
}
