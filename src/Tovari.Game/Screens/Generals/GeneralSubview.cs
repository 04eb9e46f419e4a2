/*
 * Fills the list of generals and keeps its items in step with the player's data. GeneralSubview
 * creates one item per listed type; each item draws itself as locked or unlocked, and a tap writes
 * its general into the owner view. The items share the owner's SelectedGeneralComp, through which
 * a newly selected item clears the mark of the previous one. The unlock animation starts from
 * outside through PlayUnlockAnimator and ends when the animator leaves its state machine or the
 * item is disabled.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the generals that the player has or can unlock, in the order of the master data.</summary>
public class GeneralSubview : Component
{
    private readonly HashSet<GeneralScrollItemComponent> itemComponentSet = [];

    [TemplateField] private ScrollView scrollView;

    /// <summary>Returns the released generals that the player has or can unlock.</summary>
    public static List<GeneralType> GetListedTypes()
    {
        // Reads the time once, so that all types are judged against the same moment.
        var now = TimeService.GetCurrentServerTime();
        return Master<GeneralType>.GetList().FindAll(type => type.IsObtainable && type.GetIsReleased(now));
    }

    public void Initialize(GeneralUIView view)
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.GENERAL_SCROLL_ITEM);
        var grid = scrollView.SceneObject.GetComponentInChildren<UISortedGrid>()!;
        foreach (var type in GetListedTypes())
        {
            var item = view.AddChild(grid.SceneObject, template).GetComponent<GeneralScrollItemComponent>()!;
            item.Initialize(type, view);
            itemComponentSet.Add(item);
        }
        // Lays out the items before the list scrolls to the selected one, whose position depends
        // on it.
        grid.Reposition();
        scrollView.ResetPosition();
        view.RefreshCaches();
        // The item whose type matches view.General has stored itself here during Initialize. If no
        // listed type matches, this is null and the list stays at its start.
        if (view.SelectedGeneralComp is { } selected)
            scrollView.Reveal(selected.SceneObject);
    }

    /// <summary>
    /// Redraws all items, not just a changed one: paying for one general can change the price
    /// colour of the others that are still locked.
    /// </summary>
    public void UpdateView()
    {
        foreach (var item in itemComponentSet)
            item.UpdateView();
    }
}

public interface IGeneralScrollItemEventHandler
{
    void OnStateMachineExit();
}

/// <summary>Notifies the list item that its unlock animation has ended.</summary>
public class GeneralScrollItemStateMachine : StateBehaviour
{
    public override void OnMachineExit(Animator animator) => animator.Send<IGeneralScrollItemEventHandler>(static item => item.OnStateMachineExit());
}

/// <summary>A general in the list. Shows the price if he is locked.</summary>
public class GeneralScrollItemComponent : Component, IGeneralScrollItemEventHandler
{
    [TemplateField] private TextureWidget mainTexture;
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label levelLabel;
    [TemplateField] private SpriteWidget lockIcon;
    [TemplateField] private SceneObject price;
    [TemplateField] private Label resourceLabel;
    [TemplateField] private SpriteWidget selectedSprite;
    [TemplateField] private Animator animator;
    [TemplateField] private SceneObject unlockEffect;

    private GeneralType generalType = null!;
    /// <summary>
    /// Null for an item without an owner, which gets no click handler here and is never marked as
    /// selected.
    /// </summary>
    private GeneralScrollItemOwnerView? view;

    public void Initialize(GeneralType generalType, GeneralScrollItemOwnerView? view)
    {
        (this.generalType, this.view) = (generalType, view);
        nameLabel.Text = generalType.Name;
        // Leaves the animator off until PlayUnlockAnimator. OnDisable takes an enabled animator as
        // a running animation.
        StopAnimation();
        if (view != null)
        {
            SceneObject.GetComponentInChildren<VKUIButtonComponent>()!.ClickEvent += _ =>
            {
                // Ignores a tap on the item that is already selected, as nothing would change.
                if (!selectedSprite.SceneObject.ActiveSelf)
                    SetSelected();
            };
        }
        UpdateView();
        GeneralTextureManager.Instance.GetTextureDataSetCache(generalType).SquareTextureData.SetUITextures(mainTexture);
    }

    public void UpdateView()
    {
        if (Player.Instance!.IsUnlockedGeneral(generalType.Id))
        {
            SetLockVisible(false);
            levelLabel.Text = $"レベル {Player.Instance.GetGeneral(generalType.Id, true).Level}";
            mainTexture.Color = UIUtils.ENABLED_COLOR;
        }
        else
        {
            SetLockVisible(true);
            resourceLabel.Text = UIUtils.ToAmount(generalType.UnlockCost);
            resourceLabel.Color = GeneralPrice.GetColor(generalType.UnlockCost);
            mainTexture.Color = UIUtils.LOCKED_COLOR;
        }
        // Without a view, the left side is null and the comparison false, so the block below can
        // rely on view.
        var isSelected = view?.General.TypeId == generalType.Id;
        if (isSelected)
        {
            // Clears the old mark before this item takes its place. If this item was already the
            // selected one, its own mark goes off here and comes back on at the end of the method.
            view!.SelectedGeneralComp?.selectedSprite.SceneObject.SetActive(false);
            view.SelectedGeneralComp = this;
        }
        selectedSprite.SceneObject.SetActive(isSelected);
    }

    /// <summary>
    /// Needs a view. The general is set first because both updates read it: the owner redraws its
    /// details, then this item moves the mark to itself.
    /// </summary>
    public void SetSelected()
    {
        view!.General = Player.Instance!.GetGeneral(generalType.Id, true);
        view.UpdateView();
        UpdateView();
    }

    /// <summary>Plays the unlock animation. It doesn't block input, so the player can continue immediately.</summary>
    public void PlayUnlockAnimator()
    {
        animator.Enabled = true;
        // The general is already unlocked in the player's data, but the lock and price are shown
        // again for the animation. OnStateMachineExit hides them at its end.
        SetLockVisible(true);
    }

    public void PlayGeneralUnlockSE() => SoundManager.PlayCommonSE(SEClips.GeneralUnlock);

    /// <summary>
    /// Only makes the level label visible; its text must have been set by an earlier UpdateView.
    /// </summary>
    public void OnStateMachineExit()
    {
        StopAnimation();
        SetLockVisible(false);
    }

    /// <summary>Ends the unlock animation when the list is hidden.</summary>
    protected override void OnDisable()
    {
        // The check for a running animation matters: without it, hiding the list would remove the
        // lock from generals who are still locked.
        if (animator.Exists() && animator.Enabled)
            OnStateMachineExit();
    }

    private void StopAnimation()
    {
        unlockEffect.SetActive(false);
        animator.Enabled = false;
    }

    private void SetLockVisible(bool isShown)
    {
        lockIcon.SceneObject.SetActive(isShown);
        price.SetActive(isShown);
        levelLabel.SceneObject.SetActive(!isShown);
    }
}
