using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A card of the team in the bar. It is raised while its platoon can be deployed or its skill is ready.</summary>
public class BattleCardComponent : BattleElementComponent
{
    /// <summary>Distance by which a raised card is moved up.</summary>
    public const float MOVE_OFFSET = 23;

    private const float MOVE_ARROW_OFFSET = -11.5f;
    private const float MOVE_DURATION = 0.2f;

    [TemplateField] private SquareCardComponent squareCardComponent;
    [TemplateField] private Label unitCountLabel;
    [TemplateField] private HpGaugeUIViewComponent hpGaugeComponent;
    [TemplateField] private SpriteWidget deathMaskSprite;
    [TemplateField] private SceneObject? selectedArrow;

    /// <summary>The part of the card that is raised, while the element itself keeps its position in the grid; null for the whole element.</summary>
    [TemplateField] public SceneObject? body;

    private BattlePlayer? battlePlayer;
    private SkillGaugeComponent? skillGaugeComponent;
    private UnitDragDropCardComponent? dragDropComponent;
    private bool canUse = true;

    // Local positions of the card and its arrow while the card isn't raised. Stored when the card is first raised.
    private Vector3? loweredPosition;
    private Vector3 loweredArrowPosition;

    public Card Card { get; private set; } = null!;

    public Skill? Skill => battlePlayer?.GetSkill(Card);

    /// <summary>Whether the card is raised.</summary>
    public bool IsUpped { get; private set; }

    public override void Initialize(IBattleElement elem, BattlePlayer battlePlayer, BattleElementDescriptionComponent? descriptionComponent)
    {
        Element = elem;
        Card = (Card)elem;
        this.battlePlayer = battlePlayer;
        battlePlayer.SummonCountChangeObservers += OnChangeSummonCount;
        battlePlayer.Field.HQPlacedObservers += OnPutHQ;

        squareCardComponent.SetCard(Card, "");
        unitCountLabel.Text = "兵数 " + Card.Type.UnitTotalCount;
        hpGaugeComponent.Initialize(battlePlayer.Field, Card);
        hpGaugeComponent.AllUnitDeadObservers += OnAllUnitDead;
        unitCountLabel.SceneObject.SetActive(false);
        hpGaugeComponent.SceneObject.SetActive(false);
        deathMaskSprite.SceneObject.SetActive(false);

        skillGaugeComponent = SceneObject.GetOrAddComponent<SkillGaugeComponent>();
        skillGaugeComponent.Initialize(battlePlayer, Card, descriptionComponent, true);
        skillGaugeComponent.IsEnoughPowerChangedObservers += Move;
        dragDropComponent = SceneObject.GetOrAddComponent<UnitDragDropCardComponent>();
        dragDropComponent.Initialize(this);
    }

    public override void OnAssault()
    {
        dragDropComponent!.OnAssault();
        Off();
    }

    public override void On(bool playSound)
    {
        base.On(playSound);
        if (playSound)
            SoundManager.PlayUnitSE(Card.Type, UnitSEType.SummonVoice, null);
    }

    public void SetSelected(bool isSelected)
    {
        if (isSelected)
            Select();
        else
            Off();
    }

    public override void SetSelectedArrow(bool isActive) => selectedArrow?.SetActive(UseArrow && isActive);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (battlePlayer == null)
            return;
        battlePlayer.SummonCountChangeObservers -= OnChangeSummonCount;
        battlePlayer.Field.HQPlacedObservers -= OnPutHQ;
        battlePlayer = null;
    }

    private void OnPutHQ(MapElement hq)
    {
        battlePlayer!.Field.HQPlacedObservers -= OnPutHQ;
        unitCountLabel.SceneObject.SetActive(true);
        skillGaugeComponent!.OnPutHQ();
        Move(true);
    }

    private void OnChangeSummonCount(Card card)
    {
        if (card != Card || battlePlayer!.CanSummon(card) is var can && can == canUse)
            return;
        canUse = can;
        unitCountLabel.SceneObject.SetActive(can);
        hpGaugeComponent.SceneObject.SetActive(!can);
        Move(can);
    }

    private void OnAllUnitDead()
    {
        skillGaugeComponent!.IsEnoughPowerChangedObservers -= Move;
        Move(false);
        skillGaugeComponent.OnAllUnitDead();
        deathMaskSprite.SceneObject.SetActive(true);
    }

    private void Move(bool isUp)
    {
        if (isUp == IsUpped)
            return;
        IsUpped = isUp;
        var movedObject = body ?? SceneObject;
        loweredPosition ??= movedObject.Transform.LocalPosition;
        TweenPosition.Begin(movedObject, MOVE_DURATION, loweredPosition.Value + new Vector3(0, isUp ? MOVE_OFFSET : 0, 0));
        // The widget receives the touches. It also grows downwards, so it needs twice the offset for its upper edge to follow the card.
        SceneObject.GetComponent<Widget>()!.Size += new Vector2(0, (isUp ? 2 : -2) * MOVE_OFFSET);
        if (!selectedArrow.Exists())
            return;
        if (loweredArrowPosition == default)
            loweredArrowPosition = selectedArrow.Transform.LocalPosition;
        TweenPosition.Begin(selectedArrow, MOVE_DURATION, loweredArrowPosition + new Vector3(0, isUp ? MOVE_ARROW_OFFSET : 0, 0));
    }
}
