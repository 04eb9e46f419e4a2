using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card's ability as an icon: a diamond on the sheet of abilities, a square in the window for unlocking.</summary>
public class CardAbilityIconComponent : Component
{
    private const string UNLOCK_STATE = "AbilityUnlock";

    /// <summary>Time in which the overlay that shows a new ability fades out.</summary>
    private const float FadeSeconds = 0.2f;

    [TemplateField] private SpriteWidget mainIcon;
    [TemplateField] private SpriteWidget lockIcon;

    /// <summary>The kind of enemy against which the ability works.</summary>
    [TemplateField] private SpriteWidget branchIcon;
    [TemplateField] private SpriteWidget background;
    [TemplateField] private Animator effectAnimator;
    [TemplateField] private SceneObject rotateOffset;
    [TemplateField] private Label valueLabel;

    private Card ownerCard = null!;
    private CardAbilityUIView? view;
    private bool isCreateInSheet;

    /// <summary>Null for an empty cell of the sheet.</summary>
    public CardAbilityParamaterType? AbilityType { get; private set; }

    public static CardAbilityIconComponent Create(Grid grid)
    {
        var icon = Create(grid.Transform);
        grid.Reposition();
        return icon;
    }

    /// <param name="isCreateInSheet">Despite its name, false for an icon on the sheet. True for an icon that always looks unlocked.</param>
    /// <param name="view">The screen that shows the icon; null for an icon that can't be tapped.</param>
    public void Initialize(Card ownerCard, CardAbilityParamaterType? abilityType, bool isCreateInSheet, CardAbilityUIView? view)
    {
        (this.ownerCard, AbilityType, this.isCreateInSheet, this.view) = (ownerCard, abilityType, isCreateInSheet, view);
        UpdateView();
        var button = SceneObject.GetComponent<VKUIButtonComponent>()!;
        if (view != null && abilityType != null)
            button.ClickEvent += _ => new CardAbilityUnlockUIAction(view, this).Perform();
        else
            SceneObject.GetComponent<BoxCollider>()!.Enabled = false;
        if (!isCreateInSheet)
            RotateToDiamond();
    }

    public void UpdateView()
    {
        var type = AbilityType;
        foreach (var widget in (ReadOnlySpan<Widget>)[mainIcon, background, valueLabel])
            widget.SceneObject.SetActive(type != null);
        branchIcon.SceneObject.SetActive(type is { EnemyCategory: not AbilityEnemyCategory.None });
        lockIcon.SceneObject.SetActive(false);
        if (type == null)
            return;
        mainIcon.SpriteName = UIUtils.ToCardAbilityIconName(type.LogicType);
        background.SpriteName = UIUtils.ToCardAbilityIconBackgroundName(type.LogicType, ownerCard.Type.Branch);
        if (branchIcon.SceneObject.ActiveSelf)
            branchIcon.SpriteName = UIUtils.ToEnemyCategoryIconSpriteName(type.EnemyCategory);
        valueLabel.Text = type.IconDescription;
        var isUnlocked = isCreateInSheet || ownerCard.CardAbility.IsUnlockedCardAbility(type.Id);
        SetColor(isUnlocked ? UIUtils.ENABLED_COLOR : UIUtils.LOCKED_COLOR);
        if (!isUnlocked)
            ShowLock(ownerCard.CardAbility.CheckUnlockCardAbility(Player.Instance!, type.Id) == CardAbilityUnlockStatus.OK);
    }

    /// <summary>Shows the new ability in front of its sheet. A tap ends the animation. The card already has the ability.</summary>
    public void PlayAnimation()
    {
        var container = view!.RootObject!.FindInChildren("UnlockShow", includeInactive: true)!;
        container.SetActive(true);
        var copy = Create(container.Transform);
        copy.Initialize(ownerCard, AbilityType, isCreateInSheet: true, null);
        copy.RotateToDiamond();
        copy.Transform.Position = Transform.Position;
        copy.effectAnimator.Enabled = true;
        copy.effectAnimator.Play(UNLOCK_STATE);
        view.UpdateProperties(
        [
            Text("UnlockNameLabel", AbilityType!.Name),
            Text("UnlockValueLabel", CardAbilityUnlockUIView.Describe(ownerCard.Type, AbilityType)),
        ]);
        var isSkipped = false;
        var skipButton = container.GetComponentInChildren<VKUIButtonComponent>()!;
        skipButton.ClickEvent += Skip;
        copy.StartCoroutine(Show());

        void Skip(VKUIElementComponent _) => isSkipped = true;

        IEnumerator Show()
        {
            while (!isSkipped && copy.effectAnimator.CurrentState.NormalizedTime < 1)
                yield return null;
            view!.UpdateView();
            var fade = TweenAlpha.Begin(container, FadeSeconds, 0);
            while (!isSkipped && fade.IsEnabledInScene)
                yield return null;
            skipButton.ClickEvent -= Skip;
            container.SetActive(false);
            (fade.Enabled, fade.Value) = (false, 1);
            Scene.Destroy(copy.SceneObject);
        }
    }

    private static CardAbilityIconComponent Create(Transform parent)
    {
        var icon = SafeUIUtils.InstantiateWithAspectRatio(GUITemplatePaths.CARD_ABILITY_ICON, parent);
        icon.SetLayerRecursively(parent.SceneObject.Layer);
        return icon.GetComponent<CardAbilityIconComponent>()!;
    }

    private void RotateToDiamond() => rotateOffset.Transform.LocalEulerAngles = new(0, 0, 45);

    private void ShowLock(bool isUnlockable)
    {
        lockIcon.SceneObject.SetActive(true);
        lockIcon.Color = isUnlockable ? UIUtils.ENABLED_COLOR : UIUtils.LOCKED_COLOR;
    }

    /// <summary>Colours the icon but not its text, which must be readable before the ability is unlocked.</summary>
    private void SetColor(Color pictures)
    {
        foreach (var sprite in (ReadOnlySpan<SpriteWidget>)[background, mainIcon, branchIcon])
            sprite.Color = pictures;
    }
}
