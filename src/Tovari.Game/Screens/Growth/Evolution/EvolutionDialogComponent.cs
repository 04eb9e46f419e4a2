using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card before and after its evolution, and one of three menus below.</summary>
public class EvolutionDialogComponent : Component
{
    [TemplateField] private SceneObject waitingMenu;
    [TemplateField] private SceneObject unreleasedMenu;
    [TemplateField] private SceneObject runningMenu;
    [TemplateField] private SceneObject beforeCard;
    [TemplateField] private SceneObject afterCard;

    private EvolutionCardViewComponent? beforeCardComp;
    private EvolutionCardViewComponent? afterCardComp;

    public enum Menu
    {
        /// <summary>The evolution hasn't begun. Shows its price and the button that starts it.</summary>
        Waiting,

        /// <summary>A quest must be completed before the evolution.</summary>
        Unreleased,
        Running,
    }

    public Menu Current { get; private set; }

    public void Initialize() => (beforeCardComp, afterCardComp) = (AddCardInfo(beforeCard), AddCardInfo(afterCard));

    public void UpdateBaseCard(Card card)
    {
        var info = new EvolutionCardInfo(card);
        beforeCardComp!.Initialize(info);
        afterCardComp!.Initialize(new EvolutionCardInfo(card.SimulateEvolution()) { BaseInfo = info });
    }

    public void Show(Menu menu)
    {
        Current = menu;
        waitingMenu.SetActive(menu == Menu.Waiting);
        unreleasedMenu.SetActive(menu == Menu.Unreleased);
        runningMenu.SetActive(menu == Menu.Running);
    }

    private static EvolutionCardViewComponent AddCardInfo(SceneObject place)
    {
        var info = SafeUIUtils.InstantiateWithAspectRatio(GUITemplatePaths.EVOLUTION_CARD_INFO, place.Transform);
        info.SetLayerRecursively(place.Layer);
        return info.GetComponent<EvolutionCardViewComponent>()!;
    }
}
