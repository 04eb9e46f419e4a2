/*
 * Builds one page for each ability sheet of a card and fills every page with a grid of ability
 * icons. GenerateElements adds a page from the template, registers it with the base class and
 * passes that sheet's abilities to the page component, which creates one icon per cell. The page
 * components stay in a list, so UpdateVisible can redraw the icons without building the pages
 * again. ShowSheet starts its coroutine on the content object, which must therefore exist by then.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a card's sheets of abilities, one per page.</summary>
public class CardAbilitySheetScrollSubview(CardAbilityUIView view, SceneObject? parent) : GUIScrollSubviewPerPage(view, parent)
{
    private readonly List<CardAbilitySheetScrollItemComponent> sheets = [];

    /// <summary>Scrolls to a sheet as soon as the list can scroll.</summary>
    public void ShowSheet(int index)
    {
        ContentObject!.GetComponent<UISortedGrid>()!.StartCoroutine(Center());

        IEnumerator Center()
        {
            // Yields before the first test, so the jump comes one frame later at the earliest,
            // even if centering is already possible.
            do
                yield return null;
            while (!CanForceCenter());
            ForceCenter(index, 0);
        }
    }

    public void UpdateVisible() => sheets.ForEach(static sheet => sheet.CompList.ForEach(static icon => icon.UpdateView()));

    protected override void GenerateElements()
    {
        var ability = view.OwnerCard.CardAbility;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.CARD_ABILITY_SHEET_SCROLL_ITEM);
        for (var i = 0; i < ability.SheetCount; i++)
        {
            var page = View.AddChild(ContentObject, template);
            var element = page.GetComponent<VKUIDragPanelContentComponent>()!;
            element.Index = i;
            AddChild(element);
            var sheet = page.GetComponent<CardAbilitySheetScrollItemComponent>()!;
            // Page indexes start at 0 but sheet numbers at 1: with three sheets, i runs from 0 to
            // 2 and asks for the abilities of sheets 1 to 3.
            sheet.Initialize(view, ability.GetOwnerCardAbilityParamaterTypeList(i + 1));
            sheets.Add(sheet);
        }
        // A single sheet needs no scrolling.
        if (ability.SheetCount < 2 && ContentObject!.Transform.Parent?.SceneObject.GetComponent<ScrollView>() is { } scrollView)
            scrollView.Enabled = false;
    }
}

/// <summary>One sheet: nine cells, or sixteen if there are more than nine abilities. A cell without an ability stays empty.</summary>
public class CardAbilitySheetScrollItemComponent : Component
{
    private const int SMALL_SHEET_CELL_COUNT = 9;
    private const int LARGE_SHEET_CELL_COUNT = 16;

    [TemplateField] private Grid grid9;
    [TemplateField] private SceneObject background9;
    [TemplateField] private Grid grid16;
    [TemplateField] private SceneObject background16;

    /// <summary>The icons of all cells, also of empty ones.</summary>
    public List<CardAbilityIconComponent> CompList { get; } = [];

    public void Initialize(CardAbilityUIView view, List<CardAbilityParamaterType> cardAbilityParamaterTypeList)
    {
        // Nine abilities still fit the small grid; a tenth switches the whole page to the sixteen
        // cells.
        var isSmall = cardAbilityParamaterTypeList.Count <= SMALL_SHEET_CELL_COUNT;
        background9.SetActive(isSmall);
        background16.SetActive(!isSmall);
        for (var cell = 0; cell < (isSmall ? SMALL_SHEET_CELL_COUNT : LARGE_SHEET_CELL_COUNT); cell++)
        {
            var icon = CardAbilityIconComponent.Create(isSmall ? grid9 : grid16);
            // The cell is matched with SheetPosIndex, not with the order of the list. Find returns
            // null if no ability has this position, which leaves the icon empty.
            icon.Initialize(view.OwnerCard, cardAbilityParamaterTypeList.Find(type => type.SheetPosIndex == cell), isCreateInSheet: false, view);
            CompList.Add(icon);
        }
    }
}
