/*
 * Fills the widgets of one slot from an ElementInfo in one of three states: filled, empty or
 * locked. Initialize picks the state, switches the containers to match and returns early unless
 * there is a usable spell; only then are the texts, the time gauge and the remove button set. It
 * may run repeatedly on the same instance, so a slot can change from one state to another. Widgets
 * that the template doesn't provide are skipped, which lets templates with different contents
 * share this code.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a spell, an empty slot, or the laboratory level that a locked spell requires.</summary>
public class MagicScrollItemComponent : Component
{
    [TemplateField] private Label? nameLabel;
    [TemplateField] private Label? countLabel;
    [TemplateField] private Label? costLabel;
    [TemplateField] private Label? createTimeLabel;
    [TemplateField] private Label? flavorLabel;
    [TemplateField] private SpriteWidget? magicSprite;
    [TemplateField] private SpriteWidget? frameSprite;
    [TemplateField] private SpriteWidget? emptyMagicSprite;
    // Shows the laboratory level that a locked spell requires.
    [TemplateField] private Label? emptyBorderLabel;
    [TemplateField] private VKUIButtonComponent? removeButton;
    [TemplateField] private SceneObject? emptyContents;
    [TemplateField] private SceneObject? emptyContents_Info;
    [TemplateField] private SceneObject? fullContents;
    [TemplateField] private SceneObject? timeGaugeComponent;

    /// <summary>
    /// Replaced whenever Initialize fills the slot. OnClickRemoveButton reads it at the time of the
    /// click, so the latest action is the one that runs.
    /// </summary>
    private Action? buttonAction;
    private ProgressBar? timeProgressBar;
    private Label? timeLabel;

    public VKUIElementComponentNGUI Element => SceneObject.GetComponent<VKUIElementComponentNGUI>()!;

    public void Initialize(ElementInfo? spellInfo, MagicLaboratory labo, bool needCount, bool needButton, bool needTime, Action buttonAction)
    {
        // Without a spell, both flags are false: emptyContents is shown and the level hint is
        // hidden. A locked spell activates emptyContents as well as emptyContents_Info.
        var isLocked = spellInfo != null && !labo.IsCreatable(spellInfo.SpellType.SpellLogicType);
        var isFilled = spellInfo != null && !isLocked;
        SetActive(fullContents, isFilled);
        SetActive(emptyContents, !isFilled);
        SetActive(emptyContents_Info, isLocked);
        if (isLocked)
        {
            SetSprite(emptyMagicSprite, UIUtils.ToFaceSpriteName(spellInfo!.SpellType));
            // The displayed level is one higher than the returned value, so 2 is shown as レベル3.
            // The lookup uses the first evolution stage, whatever stage the slot holds.
            SetText(emptyBorderLabel, $"レベル{MagicLaboratory.GetUnlockLaboratoryLevel(spellInfo.SpellType.FirstEvolutionType) + 1}");
        }
        if (!isFilled)
            return;
        this.buttonAction = buttonAction;
        ShowSpell(spellInfo!.SpellType);
        if (needTime)
            ShowTimeGauge(spellInfo.RemainingTime, spellInfo.TotalTime);
        else
            HideTimeGauge();
        SetActive(countLabel?.SceneObject, needCount);
        SetText(countLabel, UIUtils.ToAmount(spellInfo.Amount));
        SetRemoveButtonVisible(needButton);
    }

    public void ShowTimeGauge(TimeSpan current, TimeSpan max)
    {
        if (!timeGaugeComponent.Exists())
            return;
        SetActive(timeGaugeComponent, true);
        // Looked up on first use and then kept, because the gauge is updated again and again while
        // a spell is in production. Inactive children are included in the search.
        timeProgressBar ??= timeGaugeComponent.GetComponentInNamedChild<ProgressBar>("TimeProgressBar", includeInactive: true);
        timeLabel ??= timeGaugeComponent.GetComponentInNamedChild<Label>("TimeLabel", includeInactive: true);
        // A total of zero, the default in ElementInfo, can't be divided by, so the bar then keeps
        // its value. Otherwise the bar fills up as time passes: with 30 of 120 seconds remaining,
        // it is set to 1 - 0.25 = 0.75.
        if (timeProgressBar.Exists() && max > TimeSpan.Zero)
            timeProgressBar.Value = (float)(1 - current / max);
        SetText(timeLabel, UIUtils.RemainingTime(current));
    }

    public void HideTimeGauge() => SetActive(timeGaugeComponent, false);

    public void OnClickRemoveButton(VKUIElementComponent sender) => buttonAction?.Invoke();

    private void ShowSpell(SpellType type)
    {
        SetSprite(magicSprite, UIUtils.ToFaceSpriteName(type));
        SetSprite(frameSprite, UIUtils.ToSquareFrameName(type));
        SetText(nameLabel, UIUtils.ToStringExt(type.SpellLogicType));
        SetText(costLabel, UIUtils.ResourceTypeToFontType(type.CreateResourceType) + UIUtils.ToAmount(type.CreateCost));
        SetText(createTimeLabel, UIUtils.RemainingTime(type.CreateTime, includeSeconds: false));
        SetText(flavorLabel, type.FirstEvolutionType.Flavor);
        UIUtils.UpdateEvolutionLevelSprites(SceneObject, type.Level);
    }

    private void SetRemoveButtonVisible(bool isNeeded)
    {
        if (!removeButton.Exists())
            return;
        // Removing the handler first keeps it subscribed at most once, however often Initialize
        // runs. Otherwise one click would invoke the action several times. Removing a handler that
        // isn't subscribed does nothing.
        removeButton.ClickEvent -= OnClickRemoveButton;
        if (isNeeded)
            removeButton.ClickEvent += OnClickRemoveButton;
        SetActive(removeButton.SceneObject, isNeeded);
    }

    private static void SetActive(SceneObject? sceneObject, bool isActive)
    {
        // Leaves an object alone that is already in the wanted state, so repeated updates don't
        // activate it again.
        if (sceneObject.Exists() && sceneObject.ActiveSelf != isActive)
            sceneObject.SetActive(isActive);
    }

    private static void SetText(Label? label, string text)
    {
        if (label.Exists())
            label.Text = text;
    }

    private static void SetSprite(SpriteWidget? sprite, string name)
    {
        if (sprite.Exists())
            sprite.SpriteName = name;
    }

    /// <summary>The content of a slot.</summary>
    /// <param name="RemainingTime">Remaining production time. Like <paramref name="TotalTime"/>, only set for the spell being produced.</param>
    public sealed record ElementInfo(SpellType SpellType, int Amount = 0, TimeSpan RemainingTime = default, TimeSpan TotalTime = default);
}
