using Tovari.Engine;

namespace Tovari;

/// <summary>Describes a skill while the player holds its card or button. After a short tap, the text stays long enough to be read.</summary>
public class BattleElementDescriptionComponent : Component
{
    private const string Paper = "FFF5E6FF";
    private const float ReadingTime = 2;

    /// <summary>Delay before the text appears, in seconds. Without it, the text would flash up whenever the player drags or flicks a card.</summary>
    private const float HoldTime = 0.2f;

    private float shownFor;
    private bool isLetGo;

    [TemplateField] private SpriteWidget? skillPowerIcon;
    [TemplateField] private Label? skillPowerLabel;
    [TemplateField] private Label? caption;
    [TemplateField] private Label description;

    /// <summary>Shows which targets the card's platoon attacks first.</summary>
    [TemplateField] private Label? favorite;

    private Widget Plate => SceneObject.GetComponent<Widget>()!;

    public void Show(Card card)
    {
        if (card.Type.SkillType() is not { } skill)
            return;
        Show(skill, card.GetSkillLevel(), "");
        if (favorite.Exists())
            favorite.Text = "狙い：" + UIUtils.GetFavoriteTargetString(card.Type.Favorite);
    }

    /// <param name="remainingTime">Time until the ability can be used again; null if it can be used now.</param>
    public void Show(GeneralAbility ability, TimeSpan? remainingTime)
    {
        if (ability.Type.Paramaters is GeneralCallSkillParamaters skill)
            Show(skill.GetSkillType(), skill.Level, remainingTime is { } time ? UIUtils.RemainingTime(time, TimeLabelStyle.Standard, true, false) + "後に発動可能" : "");
    }

    public void Hide() => SceneObject.SetActive(false);

    /// <summary>Called when the player lifts the finger. The text disappears once it has been visible for <see cref="ReadingTime"/>.</summary>
    public void LetGo()
    {
        isLetGo = true;
        Refresh();
    }

    protected override void OnCreate() => Hide();

    protected override void OnUpdate()
    {
        shownFor += Time.UnscaledDelta;
        Refresh();
        if (isLetGo && shownFor >= ReadingTime)
            Hide();
    }

    private void Refresh() => Plate.Alpha = isLetGo || shownFor >= HoldTime ? 1 : 0;

    private void Show(SkillType type, int level, string remainingTime)
    {
        if (skillPowerIcon.Exists())
            skillPowerIcon.SpriteName = UIUtils.ToSkillPowerIcon(type, false);
        if (skillPowerLabel.Exists())
            skillPowerLabel.Text = type.GetCostString();
        var flavor = UIUtils.GetFlavor(type, level, Paper, Paper);
        if (caption.Exists())
            caption.Text = type.Name;
        else
            flavor = $"{type.Name}：{flavor}";
        if (favorite.Exists())
            favorite.Text = "";
        description.Text = remainingTime.Length > 0 ? $"{flavor}\n[FFFFFFFF]{remainingTime}[-]" : flavor;
        // If another description is visible, the new one replaces it without the delay.
        var isSeen = SceneObject.ActiveSelf && Plate.Alpha > 0;
        (shownFor, isLetGo) = (isSeen ? HoldTime : 0, false);
        Refresh();
        SceneObject.SetActive(true);
    }
}
