using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Describes a skill while the player holds its card or button. During the assault, a short tap shows the text long enough to be read.
/// </summary>
public class BattleElementDescriptionComponent : Component
{
    private const string TextColor = "FFF5E6FF";

    /// <summary>Time for which a short tap shows the text, in seconds.</summary>
    private const float MinDisplayTime = 2;

    /// <summary>Delay before the text appears, in seconds. Without it, the text would flash up whenever the player drags or flicks a card.</summary>
    private const float AppearDelay = 0.2f;

    private float timeSinceShow;
    private bool isReleased;

    [TemplateField] private SpriteWidget? skillPowerIcon;
    [TemplateField] private Label? skillPowerLabel;
    [TemplateField] private Label? caption;
    [TemplateField] private Label description;

    /// <summary>Shows which targets the card's platoon attacks first.</summary>
    [TemplateField] private Label? favorite;

    private Widget Background => SceneObject.GetComponent<Widget>()!;

    public void Show(Card card)
    {
        if (card.Type.SkillType() is not { } skill)
            return;
        Show(skill, card.GetSkillLevel(), "");
        if (favorite.Exists())
            favorite.Text = "狙い：" + UIUtils.GetFavoriteTargetString(card.Type.Favorite);
    }

    /// <param name="remainingTime">Time until the ability has recharged after its last use; null if it is already recharged.</param>
    public void Show(GeneralAbility ability, TimeSpan? remainingTime)
    {
        if (ability.Type.Paramaters is GeneralCallSkillParamaters skill)
            Show(skill.GetSkillType(), skill.Level, remainingTime is { } time ? UIUtils.RemainingTime(time) + "後に発動可能" : "");
    }

    public void Hide() => SceneObject.SetActive(false);

    /// <summary>
    /// Called when the player releases the card or button during the assault. The text disappears once it has been visible for about
    /// <see cref="MinDisplayTime"/>.
    /// </summary>
    public void OnReleased()
    {
        isReleased = true;
        UpdateAlpha();
    }

    protected override void OnCreate() => Hide();

    protected override void OnUpdate()
    {
        timeSinceShow += Time.RealDelta;
        UpdateAlpha();
        if (isReleased && timeSinceShow >= MinDisplayTime)
            Hide();
    }

    /// <summary>Makes the text visible after the delay, or immediately when the player releases the card or button.</summary>
    private void UpdateAlpha() => Background.Alpha = isReleased || timeSinceShow >= AppearDelay ? 1 : 0;

    private void Show(SkillType type, int level, string remainingTime)
    {
        if (skillPowerIcon.Exists())
            skillPowerIcon.SpriteName = UIUtils.ToSkillPowerIcon(type, false);
        if (skillPowerLabel.Exists())
            skillPowerLabel.Text = type.GetCostString();
        var flavor = UIUtils.GetFlavor(type, level, TextColor, TextColor);
        if (caption.Exists())
            caption.Text = type.Name;
        else
            flavor = $"{type.Name}：{flavor}";
        if (favorite.Exists())
            favorite.Text = "";
        description.Text = remainingTime.Length > 0 ? $"{flavor}\n[FFFFFFFF]{remainingTime}[-]" : flavor;
        // If another description is visible, the new one replaces it without the delay.
        var isVisible = SceneObject.ActiveSelf && Background.Alpha > 0;
        (timeSinceShow, isReleased) = (isVisible ? AppearDelay : 0, false);
        UpdateAlpha();
        SceneObject.SetActive(true);
    }
}
