namespace Tovari.Server;

/// <summary>Towns in which much is being improved, as those of eager players are.</summary>
public static class TownWorks
{
    /// <param name="distance">1 for all buildings, 2 for every second one.</param>
    public static void Begin(Field field, int distance)
    {
        for (var i = 0; i < field.MapElements.Count; i += distance)
        {
            if (field.MapElements[i] is var element && element.IsCompleted() && element.GetUpgradeMaster() != null)
                element.StartUpgrade();
        }
    }
}
