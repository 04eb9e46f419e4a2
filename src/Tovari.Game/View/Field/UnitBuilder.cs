/*
 * A component whose Initialize and CreateBuildModeUnit both throw NotImplementedException, so a
 * call to either ends in that exception.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Gives units their views.</summary>
public partial class UnitBuilder : Component
{
    public void Initialize() => throw new NotImplementedException();

    public void CreateBuildModeUnit(VectorFixedPoint2 fixedPos, Card card, MapElement? summonedFrom, bool isHome) => throw new NotImplementedException();
}
