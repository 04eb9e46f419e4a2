/*
 * Declares the ways to fill a square: from a card box element, a card type, a battle reward or as
 * void, plus the label's colour. Each of these methods throws NotImplementedException, so callers
 * get an exception.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A square that shows a card, an item or a resource.</summary>
public partial class SquareCardComponent : Component
{
    public void SetCardBoxElement(ICardBoxElement elem, Team? team, string labelText, bool isCheckProtected, bool isNew, string nullpath) =>
        throw new NotImplementedException();

    public void SetCard(CardType cardType, string labelText, bool isNew, string nullpath) => throw new NotImplementedException();

    public void SetBattleReward(IBattleRewardElement? elem) => throw new NotImplementedException();

    public void SetAllVoid(string nullCardPath) => throw new NotImplementedException();

    public void SetLabelColor(Color color) => throw new NotImplementedException();
}
