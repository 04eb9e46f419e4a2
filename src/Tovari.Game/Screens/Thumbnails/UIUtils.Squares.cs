/*
 * Fills rows and grids with card squares built from prefab templates. AddTemplate does the
 * groundwork: the card, blank and lock helpers go through it, then fill in the SquareCardComponent
 * found below the new object. ArrangeInRow and Clear work on the grid that holds such squares.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Adds squares with cards and rewards to rows and grids.</summary>
public static partial class UIUtils
{
    public static SceneObject AddTemplate(Component parent, string templatePath)
    {
        // The instance takes over the parent's layer, children included, before it is attached to
        // the parent.
        var instance = Resources2.LoadAndInstantiatePrefab(templatePath);
        instance.SetLayerRecursively(parent.SceneObject.Layer);
        return instance.SetParent(parent.SceneObject);
    }

    public static SceneObject AddCardBoxElement(Component parent, ICardBoxElement? elem) => AddCardBoxElement(parent, elem, "", Color.White);

    public static SceneObject AddCardBoxElement(Component parent, ICardBoxElement? elem, string label, Color labelColor)
    {
        // The template follows from the element, here in its variant for places other than the
        // battle result. The colour comes last, once the overload below has set the label.
        var squareObject = AddCardBoxElement(parent, elem, GetTemplatePath(elem, isBattleResult: false), label);
        squareObject.GetComponentInChildren<SquareCardComponent>()!.SetLabelColor(labelColor);
        return squareObject;
    }

    public static SceneObject AddCardBoxElement(Component parent, ICardBoxElement? elem, string templatePath, string label)
    {
        var squareObject = AddTemplate(parent, templatePath);
        squareObject.GetComponentInChildren<SquareCardComponent>()!.SetCardBoxElement(elem, null, label, isCheckProtected: false, isNew: false, "");
        return squareObject;
    }

    public static SquareCardComponent AddCardType(Component parent, string templatePath, CardType cardType, string label)
    {
        // The template must carry a SquareCardComponent on itself or below, since the result is
        // used without a null check.
        var square = AddTemplate(parent, templatePath).GetComponentInChildren<SquareCardComponent>()!;
        square.SetCard(cardType, label, isNew: false, "");
        return square;
    }

    public static SquareCardComponent AddCardType(Component parent, string templatePath, CardType cardType, string label, Color labelColor)
    {
        var square = AddCardType(parent, templatePath, cardType, label);
        square.SetLabelColor(labelColor);
        return square;
    }

    /// <summary>
    /// Arranges all elements of a grid in one row. If the grid has fewer columns than elements, the elements shrink, so that the row keeps its
    /// length.
    /// </summary>
    public static void ArrangeInRow(Grid grid)
    {
        var count = grid.GetChildren().Count;
        // With 4 columns, 5 elements and cells 100 wide, the scale is 0.8 and the grid moves left
        // by 0.2 * 100 / 2 = 10. Five cells of 80 then fill the same 400 as four of 100. Setting
        // Columns to 5 keeps them in one row and stops a second call from shrinking them again.
        if (count > grid.Columns)
        {
            var scale = (float)grid.Columns / count;
            // Keep the left edge in place: the grid's position is the middle of its first cell.
            grid.Transform.LocalPosition -= new Vector3((1 - scale) * grid.CellWidth / 2, 0, 0);
            grid.Transform.LocalScale *= scale;
            grid.Columns = count;
        }
        grid.Reposition();
    }

    public static void AddCardBoxBlank(Component parent) => AddTemplate(parent, GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_BLANK);

    public static void AddCardBoxLock(Component parent) => AddTemplate(parent, GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_LOCK);

    public static void Clear(Grid grid)
    {
        // Loops over a copy, because detaching a child changes the list of children. Detaching
        // also takes it out of the grid before Reposition, whenever the object itself is
        // destroyed.
        foreach (var child in grid.Transform.Children.ToArray())
        {
            child.SetParent(null);
            Scene.Destroy(child.SceneObject);
        }
        grid.Reposition();
    }
}
