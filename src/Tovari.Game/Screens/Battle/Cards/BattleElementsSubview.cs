using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The bar with the cards of the team and the spells that the player has in stock. Manages the selection and, if the player's settings allow it,
/// deploys the selected card where he taps the field.
/// </summary>
public class BattleElementsSubview : GUIScrollSubviewPerPage
{
    private readonly List<BattleElementComponent> elemComps = [];
    private readonly BattleElementDescriptionComponent? descriptionComponent;
    private readonly BattlePlayer? battlePlayer;
    private readonly bool allowTapSummon;
    private int selectedIndex = -1;
    private bool isEnabled;
    private bool postAssault;

    /// <summary>Whether a drag was ignored since the last release. If so, further drags don't raise <see cref="OnIgnoredClick"/>.</summary>
    private bool isDragIgnored;

    public BattleElementsSubview(GUIViewNGUI view, SceneObject? parent, BattleElementDescriptionComponent? descriptionComponent) : base(view, parent)
    {
        this.descriptionComponent = descriptionComponent;
        battlePlayer = GameEnvironment.GetFieldComponent()?.Field.BattlePlayer;
        allowTapSummon = view.Player.Settings.AllowTapSummon;
    }

    /// <summary>Raised when the player clicks or drags an element before he has placed the headquarters.</summary>
    public event Action? OnIgnoredClick;

    public IReadOnlyList<BattleElementComponent> ElemComps => elemComps;

    /// <summary>Makes the elements usable, once the headquarters have been placed.</summary>
    public void SetEnable()
    {
        isEnabled = true;
        OnIgnoredClick = null;
    }

    /// <summary>
    /// Shows or hides the description of a held card during the preparation. During the assault, <see cref="SkillGaugeComponent"/> shows the
    /// descriptions.
    /// </summary>
    public void UpdateDescription(int index, bool isHeld)
    {
        if (!descriptionComponent.Exists() || GameEnvironment.GetGameLogicComponent() is { IsBattleMode: true })
            return;
        if (isHeld && elemComps[index] is BattleCardComponent { Card: var card })
            descriptionComponent.Show(card);
        else
            descriptionComponent.Hide();
    }

    public void OnPutHQ()
    {
        if (!allowTapSummon)
            return;
        SelectNextElement();
        TouchSystem.AddEndTouchObserver(TouchPriority.High, OnEndTouch, 0);
    }

    public void OnAssault()
    {
        TouchSystem.RemoveEndTouchObserver(OnEndTouch, 0);
        if (allowTapSummon)
            Deselect();
        postAssault = true;
        foreach (var element in elemComps)
        {
            element.UseArrow = false;
            element.OnAssault();
        }
    }

    public void OnClose()
    {
        TouchSystem.RemoveEndTouchObserver(OnEndTouch, 0);
        OnIgnoredClick = null;
    }

    /// <param name="playSound">Ignored: selecting a card always plays its voice.</param>
    public void TryUpdateSelectElement(int index, bool playSound)
    {
        if (CanSelect(index) && elemComps[index] is not BattleCardComponent { IsUpped: false })
            elemComps[index].Select();
    }

    /// <summary>
    /// Selects the next card that can be deployed, or none if there is no other. Does nothing during the assault, when only spells can be selected.
    /// </summary>
    public void SelectNextElement()
    {
        if (postAssault)
            return;
        for (var step = 1; step <= elemComps.Count; step++)
        {
            var index = (selectedIndex + step) % elemComps.Count;
            if (index == selectedIndex)
                break;
            if (elemComps[index] is not BattleCardComponent { IsUpped: true })
                continue;
            TryUpdateSelectElement(index, false);
            return;
        }
        Deselect();
    }

    public bool IsOnBar(Vector2 pixel)
        => elemComps.Exists(element => DeploymentTouch.IsOver(element.SceneObject.GetComponentInChildren<Widget>(), pixel));

    /// <summary>Deploys the selected card where the field was tapped.</summary>
    public void PressCurrent(TouchWrapper touch)
    {
        // A touch on the bar isn't meant for the field behind it.
        if (selectedIndex == -1 || !DeploymentTouch.IsTap(touch) || IsOnBar(touch.position) || elemComps[selectedIndex] is not BattleCardComponent card)
            return;
        if (!card.SceneObject.GetComponent<UnitDragDropCardComponent>()!.TryPutUnit(touch, true))
            new NotificationLabelUIAction("その位置には配置できません。", UIUtils.WARNING_COLOR).Perform(ContentObject);
        TouchSystem.Invalidate(touch.fingerId);
    }

    protected override void GenerateElements()
    {
        if (battlePlayer == null)
            return;
        var player = View.Player;
        foreach (var card in player.SelectedTeam.CardList)
            GenerateElement(card, GUITemplatePaths.CARD_SELECT_ITEM);
        foreach (var spell in player.Spells.Where(static spell => spell.IsEnabledBattle))
            GenerateElement(spell, GUITemplatePaths.MAGIC_SELECT_ITEM);
    }

    protected override void OnDrag(VKUIElementComponent element)
    {
        if (isEnabled)
            base.OnDrag(element);
        else if (!isDragIgnored)
            OnIgnoredClick?.Invoke();
        isDragIgnored = !isEnabled;
    }

    private void GenerateElement(IBattleElement elem, string template)
    {
        var elementObject = View.AddChild(ContentObject, Resources2.LoadPrefab(template, allowNull: false)!);
        elementObject.Name = elem.ToString() ?? "";
        var element = elementObject.GetComponent<BattleElementComponent>()!;
        var index = elemComps.Count;
        elemComps.Add(element);
        if (elementObject.GetComponent<VKUIDragPanelContentComponent>() is { } content)
        {
            content.Index = index;
            content.DragEvent += OnDrag;
            content.ClickEvent += OnClicked;
            content.MouseDownEvent += OnSelectOn;
            content.MouseUpEvent += OnSelectOff;
            AddChild(content);
        }
        element.UseArrow = allowTapSummon;
        element.Initialize(elem, battlePlayer!, descriptionComponent);
        element.Off();
        element.OnSelected += OnVirtualClick;
        if (elementObject.GetComponent<UnitDragDropCardComponent>() is { } deployment)
            (deployment.BattleElementsSubview, deployment.BattleElementsIndex) = (this, index);
    }

    private void OnClicked(VKUIElementComponent element)
    {
        if (isEnabled)
            TryUpdateSelectElement(element.Index, false);
        else
            OnIgnoredClick?.Invoke();
    }

    /// <summary>Called when an element raises <see cref="BattleElementComponent.OnSelected"/>. Selects it instead of the previous one.</summary>
    private void OnVirtualClick(int index)
    {
        if (!isEnabled)
            OnIgnoredClick?.Invoke();
        else if (CanSelect(index))
        {
            if (selectedIndex != -1)
                elemComps[selectedIndex].Off();
            elemComps[index].On(true);
            selectedIndex = index;
        }
    }

    /// <summary>Returns whether an element can be selected and isn't selected yet. During the assault, only spells can be selected.</summary>
    private bool CanSelect(int index)
        => !(index == selectedIndex && elemComps[index].Selected) && (!postAssault || elemComps[index] is BattleSpellComponent);

    private void Deselect()
    {
        if (selectedIndex != -1)
            elemComps[selectedIndex].Off();
        selectedIndex = -1;
    }

    private void OnSelectOn(VKUIElementComponent element)
    {
        UpdateDescription(element.Index, true);
        HighlightUnits(element.Index, true);
    }

    private void OnSelectOff(VKUIElementComponent element)
    {
        isDragIgnored = false;
        UpdateDescription(element.Index, false);
        HighlightUnits(element.Index, false);
    }

    private void HighlightUnits(int index, bool isActive)
    {
        if (!isEnabled || elemComps[index] is not BattleCardComponent { Card: var card })
            return;
        foreach (var unit in battlePlayer!.Field.Units[BattleSide.Attacker].All)
        {
            if (unit.Card == card)
                unit.SelectEffectObservers?.Execute(isActive);
        }
    }

    private void OnEndTouch(TouchWrapper touch) => PressCurrent(touch);
}
