namespace Tovari;

/// <summary>What the card box can list: cards, items, resources and rewards.</summary>
public interface ICardBoxElement;
