/*
 * Uncovers one reward through an animator and reports when that is done. An Initialize overload
 * stores the reward, then StartAnimation or Skip sets an animator flag. GetCardStateMachine resets
 * the flags as states are entered, and on reaching the finished state sends OnFinished back, which
 * sets IsFinised. From then on, StartAnimation, PlaySound and Skip do nothing until the slot is
 * initialized again.
 */
using Tovari.Engine;

namespace Tovari;

public interface IGetCardEventHandler
{
    void OnFinished();
}

/// <summary>A reward on a result screen. It stays covered until its animation starts.</summary>
public class SquareRewardUIViewComponent : Component, IGetCardEventHandler
{
    [TemplateField] private Animator animator;

    /// <summary>Parent of the reward's picture.</summary>
    [TemplateField] private SceneObject? cardIconObject;
    [TemplateField] private Label? reasonLabel;

    private SquareCardComponent? squareCardComponent;

    public SceneObject? CardIconObject => cardIconObject;

    /// <summary>Short text that explains what the reward was earned for.</summary>
    public string Reason
    {
        set
        {
            if (reasonLabel.Exists())
                reasonLabel.Text = value;
        }
    }

    public bool IsFinised { get; private set; }

    public bool IsNewReward { get; private set; }

    public bool IsBonus { get; private set; }

    /// <summary>The reward, or null for an empty slot.</summary>
    public object? RewardElement { get; private set; }

    /// <summary>
    /// An empty slot is never waiting and counts as finished from the start, so code that waits for
    /// all slots isn't held up by it.
    /// </summary>
    private bool IsWaiting => RewardElement != null && !IsFinised;

    /// <summary>
    /// Only cards can be new, and an empty slot is neither new nor a bonus: a resource passed with
    /// newFlag true still gets IsNewReward false.
    /// </summary>
    public void Initialize(IBattleRewardElement? elem, SquareCardComponent? squareCardComponent, bool newFlag, bool isBonus)
    {
        (IsNewReward, IsBonus) = (newFlag && elem is Card, isBonus && elem != null);
        squareCardComponent?.SetBattleReward(elem);
        SetElement(elem, squareCardComponent);
    }

    /// <summary>Initializes the slot for a reward whose picture the caller has already set.</summary>
    public void Initialize(ICardBoxElement elem, SquareCardComponent? squareCardComponent) => SetElement(elem, squareCardComponent);

    public void StartAnimation()
    {
        if (!IsWaiting)
            return;
        // The marks stay hidden until here, so that they don't give away a reward that is still
        // covered.
        ShowMarks(IsNewReward, IsBonus);
        animator.SetBool("Transition", true);
    }

    /// <summary>Called by the animation clip that uncovers the reward.</summary>
    public void PlaySound()
    {
        // A new SSR card plays BattleResult_CardSwipe_SSR, while a card already owned or a
        // resource plays BattleResult_GetCard.
        if (IsWaiting)
            SoundManager.PlayCommonSE(IsNewReward && RewardElement is Card card ? GetSwipeSound(card.Type.Rarity) : SEClips.BattleResult_GetCard);
    }

    public void Skip()
    {
        if (IsWaiting)
            animator.SetBool("Skip", true);
    }

    public void OnFinished() => IsFinised = true;

    private static SEClips GetSwipeSound(CardRarity rarity) => rarity switch
    {
        CardRarity.R => SEClips.BattleResult_CardSwipe_R,
        CardRarity.SR => SEClips.BattleResult_CardSwipe_SR,
        CardRarity.SSR => SEClips.BattleResult_CardSwipe_SSR,
        _ => SEClips.BattleResult_CardSwipe_N,
    };

    private void SetElement(object? elem, SquareCardComponent? square)
    {
        (RewardElement, squareCardComponent, IsFinised) = (elem, square, elem == null);
        SceneObject.SetActive(elem != null);
        ShowMarks(false, false);
    }

    private void ShowMarks(bool isNew, bool isBonus)
    {
        squareCardComponent?.NewRibbonSprite?.SceneObject.SetActive(isNew);
        squareCardComponent?.BonusLabel?.SceneObject.SetActive(isBonus);
    }
}

public class GetCardStateMachine : StateBehaviour
{
    public override void OnMachineEnter(Animator animator)
    {
        animator.SetBool("Transition", false);
        animator.SetBool("Skip", false);
    }

    public override void OnStateEnter(Animator animator, AnimatorState state)
    {
        animator.SetBool("Transition", false);
        // Unlike Transition, Skip stays set through the states before the finished one, so a
        // single call is enough to carry the animator through them.
        if (!state.HasName("BattleResult_GetCard_Finished"))
            return;
        animator.SetBool("Skip", false);
        animator.Send<IGetCardEventHandler>(static it => it.OnFinished());
    }
}
