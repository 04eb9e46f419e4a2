namespace Tovari;

public partial class Field
{
    /// <summary>Registers the shared path finders that a card's units need.</summary>
    public virtual void AddGridPathFinder(Card card, int range, int minRange, CardFavorite favorite) => throw new NotImplementedException();

    /// <summary>Releases what the same values registered.</summary>
    public virtual void TryRemovePathFinder(Card card, int range, int minRange, CardFavorite favorite) => throw new NotImplementedException();
}
