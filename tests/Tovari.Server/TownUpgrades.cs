namespace Tovari.Server;

/// <summary>Starts upgrades in a town, so that it looks like that of an active player.</summary>
public static class TownUpgrades
{
    /// <param name="step">1 for all buildings, 2 for every second one.</param>
    public static void Start(Field field, int step)
    {
        for (var i = 0; i < field.MapElements.Count; i += step)
        {
            if (field.MapElements[i] is var element && element.IsCompleted() && element.GetUpgradeMaster() != null)
                element.StartUpgrade();
        }
    }
}
