/*
 * Declares the setup of the wall groups and their adjustment for a removed wall.
 */
namespace Tovari;

public partial class Field
{
    public void InitializeWallGroups() => throw new NotImplementedException();

    public void AdjustWallGroups(Wall removedWall) => throw new NotImplementedException();
}
