/*
 * Opens a window with the player's cards and reports the chosen one to the caller. The action's
 * constructor sets Barrack and Chosen on the view, which must happen before OnPerform creates it,
 * as the list needs them. CardList then builds one row for each card. A click on a row or on the
 * empty button goes through Chosen, which passes on the id and then leads back.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the player choose who guards a building. Cards that can't are listed last, and take no touch.</summary>
public class BarrackCardUIAction : GUISharedViewAction<BarrackCardUIView>
{
    /// <param name="choose">Gets the card's id, or −1 for nobody.</param>
    public BarrackCardUIAction(IBarrack barrack, Action<long> choose)
    {
        View.Barrack = barrack;
        View.Chosen = id =>
        {
            choose(id);
            View.Back();
        };
        // HasCard is read once, here, so the button doesn't follow a later change of the guard.
        Properties.Add(new GUIControllerInfo { Name = "EmptyButton", Enabled = barrack.HasCard, ClickEvent = _ => View.Chosen(-1) });
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class BarrackCardUIView : GUIStackableView
{
    private const string Folder = "UI/Prefabs/Statics/MainScene/Panels/Build/Building/Barrack/";

    public BarrackCardUIView()
    {
        WindowTitle = UIUtils.GetUIString("CHARACTER_SELECTION")!;
        TemplatePathList.Add(Folder + "BarrackCardList");
    }

    public IBarrack? Barrack { get; set; }

    /// <summary>
    /// The empty default means that a click has something to call even if no action has set its
    /// own.
    /// </summary>
    public Action<long> Chosen { get; set; } = static _ => { };

    protected override void OnCreated()
    {
        base.OnCreated();
        new CardList(this).Create();
    }

    private class CardList(BarrackCardUIView view) : GUICameraScrollListSubview(view, ScrollType.VERTICAL, false, Folder + "BarrackCardScroll")
    {
        protected override void GenerateElements()
        {
            var (barrack, template) = (view.Barrack!, Resources2.LoadPrefab(CardRow.TemplatePath, allowNull: false)!);
            var manager = new BarrackManager(barrack);
            // False sorts before true, so descending order puts the cards that may be chosen
            // first; within each group the strongest leads.
            foreach (var card in Player!.Cards.OrderByDescending(barrack.CanChangeCard).ThenByDescending(static card => card.Strength))
            {
                var it = CreateScrollElement(ObjectList.Count, "Card", template);
                var element = it.GetComponent<VKUIDragPanelContentComponent>()!;
                CardRow.Show(element, card, $"{manager.GetUnitCount(card)}体", barrack.CanChangeCard(card));
                element.IsChecked = card == barrack.Card;
                // Each turn of the loop has its own card, so each row reports its own id.
                element.ClickEvent += _ => view.Chosen(card.Id);
                AddChild(it, false);
            }
        }
    }
}
